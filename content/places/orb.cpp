#include "content/places/orb.h"

#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"

namespace Korvane {
void Orb::Draw(Canvas& canvas) const
{
    const Affine view = canvas.View();
    const Vec2 position{m_Sky->m_LightPosition.x * Screen::Width(), m_Sky->m_LightPosition.y * Screen::Height};
    canvas.SetView({});    // the position is on the screen, not in the world
    m_Drawing.Draw(canvas, {view.a, 0, 0, view.d, position.x, position.y}, {});
    canvas.SetView(view);
}
}
