#include "engine/interface/slider.h"

#include "engine/drawing/canvas.h"
#include "engine/interface/area.h"

void Slider::SetSilently(float value) { m_Value = std::clamp(value, 0.0f, m_Max); }

void Slider::SetValue(float value)
{
    const float old = m_Value;
    SetSilently(value);
    if (m_Value != old)
        m_OnChanged.Raise(m_Value);
}

void Slider::SetMax(float max)
{
    m_Max = std::max(0.0f, max);
    SetSilently(m_Value);
}

void Slider::MoveKnobTo(Vec2 screenPoint)
{
    if (!CanDrag())
        return;
    const float trackLength = Get<Area>()->Size().x - m_KnobSize;
    if (trackLength <= 0)
        return;
    const float distanceFromMiddle = Object().ToLocal(screenPoint).x;
    const float share = distanceFromMiddle / trackLength + 0.5f;    // 0 at the left end of the track, 1 at the right one
    SetValue(share * m_Max);
}

bool Slider::TryUseArrow(Vec2 direction)
{
    constexpr float Step = 0.05f;    // share of the maximum
    SetValue(m_Value + direction.x * Step * m_Max);
    return direction.x != 0;
}

/// Draws the track, its filled part from the left end to the value, and the knob at the value.
void Slider::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const float share = m_Max > 0 ? m_Value / m_Max : 0;
    // The track ends half a knob before the edges, so that the whole knob always stays inside the area.
    const float left = area.Min.x + m_KnobSize / 2;
    const float right = area.Max.x - m_KnobSize / 2;
    const float valueX = Lerp(left, right, share);
    const float middle = area.Center().y;
    const float radius = m_Thickness / 2;
    canvas.Box({{left, middle - radius}, {right, middle + radius}}, radius, m_TrackTint * tint);
    if (valueX > left) {
        const float fillRadius = std::min(radius, (valueX - left) / 2);    // a short part has no room for the full radius
        canvas.Box({{left, middle - radius}, {valueX, middle + radius}}, fillRadius, m_FillTint * tint);
    }
    if (m_KnobSize > 0)
        canvas.Disc({valueX, middle}, m_KnobSize / 2, m_KnobTint * tint);
}
