#include "engine/interface/toggle.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

namespace {
constexpr float SlideSeconds = 0.1f;
}

void Toggle::Set(bool on)
{
    if (std::exchange(m_IsOn, on) != on)
        m_OnChanged.Raise(on);
}

void Toggle::OnPointerUp(const Pointer& pointer)
{
    if (pointer.IsClick)
        Set(!m_IsOn);
}

void Toggle::Refresh()
{
    const auto step = static_cast<float>(Time::RealNow() - m_RefreshedAt) / SlideSeconds;
    m_RefreshedAt = Time::RealNow();
    m_Slide = std::clamp(m_IsOn ? 1.0f : 0.0f, m_Slide - step, m_Slide + step);
}

void Toggle::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const float half = area.Size().y / 2;
    constexpr float rim = 5;
    canvas.Box(area, half, Lerp(m_OffTint, m_OnTint, m_Slide) * tint);
    canvas.Disc({Lerp(area.Min.x + half, area.Max.x - half, m_Slide), area.Center().y}, half - rim, m_KnobTint * tint);
}
