#include "content/places/air.h"

#include "content/places/sky.h"
#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"

namespace Korvane {
void Air::Draw(Canvas& canvas) const
{
    if (!Detail::Chosen().HasMist)
        return;
    const Affine view = canvas.View();
    const float ground = (view * Vec2{0, m_Sky->m_HorizonHeight}).y, top = ground + canvas.ScreenLength(m_Height);
    canvas.SetView({});
    m_Sky->DrawLight(canvas, m_Strength, {ground - 0.01f, ground, top}, [&](float y) {
        return m_Sky->m_Horizon.WithAlpha(y < ground ? 0 : m_Strength * std::clamp((top - y) / (top - ground), 0.0f, 1.0f));
    });
    canvas.SetView(view);
}
}
