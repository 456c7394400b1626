#include "content/places/mist.h"

#include "content/places/sky.h"
#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"

namespace Korvane {
/// Draws the mist, and over it the glow of the sky's light. The mist is thickest at the ground and ends at `m_Height`.
void Mist::Draw(Canvas& canvas) const
{
    if (!Detail::Chosen().HasMist)
        return;
    const Affine view = canvas.View();
    const float ground = (view * Vec2{0, m_Sky->m_HorizonHeight}).y;
    const float top = ground + canvas.ScreenLength(m_Height);
    const auto mistAt = [&](float y) {
        const float thickness = y < ground ? 0 : m_Strength * std::clamp((top - y) / (top - ground), 0.0f, 1.0f);
        return m_Sky->m_HorizonColor.WithAlpha(thickness);
    };
    // The color changes evenly from one of these heights to the next. The first two are so close that the mist has a sharp lower edge.
    const float justBelowGround = ground - 0.01f;
    const auto colorStops = {justBelowGround, ground, top};
    const float glowStrength = m_Strength;    // thick mist hides the sky behind it, so it must glow itself
    canvas.SetView({});                       // the positions that follow are on the screen, not in the world
    m_Sky->DrawWithGlow(canvas, glowStrength, colorStops, mistAt);
    canvas.SetView(view);
}
}
