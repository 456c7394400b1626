#include "game/battle/dark_vignette.h"

#include "engine/drawing/canvas.h"

#include <algorithm>
#include <vector>

namespace Korvane {
namespace {
constexpr float FadeSeconds = 1.6f;     // from the start until the darkness is complete
constexpr float GradientRadius = 7;     // units; it is clear at the object and fully dark from this distance on
constexpr float HalfSize = 19;          // units from the object to each edge of the darkness; far enough to cover the whole view
constexpr float GridCellSize = 0.5f;    // units; between the corners of a cell, the darkness changes evenly
constexpr Color Darkness = Color::Hex(0x0a0d14, 0.96f);
}

/// Draws a single grid, because a disc with a ring around it would leave gaps where they meet.
void DarkVignette::Draw(Canvas& canvas) const
{
    const float progress = std::clamp(static_cast<float>(Time::Now() - m_StartTime) / FadeSeconds, 0.0f, 1.0f);
    const Vec2 center = Object().Position();
    std::vector<float> columns, rows;
    for (float offset = -HalfSize; offset <= HalfSize; offset += GridCellSize) {
        columns.push_back(center.x + offset);
        rows.push_back(center.y + offset);
    }
    std::vector<Color> colors;
    for (const float y : rows) {
        for (const float x : columns) {
            const float gradient = std::min(Distance(center, {x, y}) / GradientRadius, 1.0f);
            colors.push_back(Darkness.WithAlpha(Darkness.a * progress * gradient));
        }
    }
    canvas.Grid(columns, rows, colors);
}
}
