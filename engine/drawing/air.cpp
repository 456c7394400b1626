#include "engine/drawing/air.h"

#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/sky.h"

void Air::Draw(Canvas& canvas) const
{
    const Affine view = canvas.View();
    const float ground = (view * Vec2{0, m_Sky->m_HorizonHeight}).y, top = ground + canvas.ScreenLength(m_Height);
    canvas.SetView({});
    canvas.Gradient({{0, ground}, {Screen::Width(), top}}, m_Sky->m_Horizon.WithAlpha(m_Strength), m_Sky->m_Horizon.WithAlpha(0));
    m_Sky->DrawLight(canvas, m_Strength);
    canvas.SetView(view);
}
