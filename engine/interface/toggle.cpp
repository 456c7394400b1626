/*
 * Flips its state on a click and raises the event at once, while the knob and the track's color
 * follow over the next frames through the position that `Refresh` moves and `Draw` reads.
 */
#include "engine/interface/toggle.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

namespace {
constexpr float SlideSeconds = 0.1f;    // how long the knob needs from one end to the other
}

void Toggle::Set(bool on)
{
    if (m_IsOn == on)
        return;
    m_IsOn = on;
    m_OnChanged.Raise(on);
}

void Toggle::OnPointerUp(const Pointer& pointer)
{
    if (pointer.IsClick)
        Set(!m_IsOn);
}

void Toggle::Refresh()
{
    const float targetPosition = m_IsOn ? 1 : 0;
    // After 0.02 seconds the step is 0.2. After more than 0.1 seconds without a `Refresh` it
    // exceeds 1, so the knob reaches its target at once.
    const auto maxStep = static_cast<float>(Time::RealNow() - m_RefreshedAt) / SlideSeconds;
    m_RefreshedAt = Time::RealNow();
    m_KnobPosition = std::clamp(targetPosition, m_KnobPosition - maxStep, m_KnobPosition + maxStep);
}

void Toggle::Draw(Canvas& canvas, Rect area, Color tint) const
{
    constexpr float RimWidth = 5;
    const float halfHeight = area.Size().y / 2;
    canvas.Box(area, halfHeight, Lerp(m_OffTint, m_OnTint, m_KnobPosition) * tint);
    const float knobX = Lerp(area.Min.x + halfHeight, area.Max.x - halfHeight, m_KnobPosition);
    canvas.Disc({knobX, area.Center().y}, halfHeight - RimWidth, m_KnobTint * tint);
}
