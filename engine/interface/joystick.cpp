#include "engine/interface/joystick.h"

#include "engine/drawing/canvas.h"
#include "engine/interface/area.h"

void Joystick::Deflect(Vec2 deflection)
{
    const float length = deflection.Length();
    m_Deflection = length > 1 ? deflection / length : deflection;
}

void Joystick::DeflectTo(Vec2 screenPoint)
{
    const Vec2 size = Get<Area>()->Size();
    const float reach = std::min(size.x, size.y) / 2 * (1 - m_KnobShare);
    if (reach > 0)
        Deflect(Object().ToLocal(screenPoint) / reach);
}

void Joystick::LetGo()
{
    m_OnRelease.Raise(m_Deflection);
    m_Deflection = {};
}

void Joystick::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const float outerRadius = std::min(area.Size().x, area.Size().y) / 2;
    const float knobRadius = outerRadius * m_KnobShare;
    constexpr float RingWidth = 3;
    const float middleOfRing = outerRadius - RingWidth / 2;
    canvas.Disc(area.Center(), middleOfRing, m_FillTint * tint);    // the ring covers the edge of this disc
    canvas.Ring(area.Center(), outerRadius, RingWidth, m_RingTint * tint);
    canvas.Disc(area.Center() + m_Deflection * (outerRadius - knobRadius), knobRadius, m_KnobTint * tint);
}
