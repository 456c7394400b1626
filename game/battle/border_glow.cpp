#include "game/battle/border_glow.h"

#include "engine/drawing/canvas.h"

namespace Korvane {
void BorderGlow::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const Affine view = canvas.View();
    const Color edge = m_Tint * tint;
    const Vec2 half = area.Size() / 2;
    constexpr Affine quarter{0, 1, -1, 0};
    Affine turn;
    for (const Vec2 side : {half, Vec2{half.y, half.x}, half, Vec2{half.y, half.x}}) {
        canvas.SetView(view * turn);
        canvas.Gradient({{-side.x, -side.y}, {side.x, m_Depth - side.y}}, edge, edge.WithAlpha(0));
        turn = turn * quarter;
    }
    canvas.SetView(view);
}
}
