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

void Slider::Follow(Vec2 point)
{
    if (!CanDrag())
        return;
    const float room = Get<Area>()->Size().x - m_KnobSize;
    if (room > 0)
        SetValue((Object().ToLocal(point).x / room + 0.5f) * m_Max);
}

bool Slider::UseArrow(Vec2 direction)
{
    constexpr float Step = 0.05f;    // of the whole
    SetValue(m_Value + direction.x * Step * m_Max);
    return direction.x != 0;
}

void Slider::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const float part = m_Max > 0 ? m_Value / m_Max : 0;
    const float half = m_Thickness / 2;
    const float from = area.Min.x + m_KnobSize / 2;
    const float to = area.Max.x - m_KnobSize / 2;
    const float at = Lerp(from, to, part);
    const float middle = area.Center().y;
    canvas.Box({{from, middle - half}, {to, middle + half}}, half, m_TrackTint * tint);
    if (at > from)
        canvas.Box({{from, middle - half}, {at, middle + half}}, std::min(half, (at - from) / 2), m_FillTint * tint);
    if (m_KnobSize > 0)
        canvas.Disc({at, middle}, m_KnobSize / 2, m_KnobTint * tint);
}
