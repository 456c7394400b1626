#include "game/battle/border_glow.h"

#include "engine/drawing/canvas.h"

namespace Korvane {
/// Draws a strip along each of the four edges, which fades out towards the middle. The middle of `area` is always the origin of the view.
void BorderGlow::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const Affine view = canvas.View();
    const Color edgeColor = m_Tint * tint;
    const Vec2 halfSize = area.Size() / 2;
    const Vec2 turnedHalfSize{halfSize.y, halfSize.x};
    constexpr Affine quarterTurn{0, 1, -1, 0};
    Affine rotation;
    // Draws a strip along the lower edge, turns the view by 90 degrees, draws the next one, and so on.
    for (const Vec2 half : {halfSize, turnedHalfSize, halfSize, turnedHalfSize}) {
        const Rect strip{{-half.x, -half.y}, {half.x, m_Depth - half.y}};
        canvas.SetView(view * rotation);
        canvas.Gradient(strip, edgeColor, edgeColor.WithAlpha(0));
        rotation = rotation * quarterTurn;
    }
    canvas.SetView(view);
}
}
