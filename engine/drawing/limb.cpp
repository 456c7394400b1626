#include "engine/drawing/limb.h"

#include "engine/drawing/canvas.h"

#include <array>

namespace {
constexpr float RimLight = 0.42f;    // the rim is the same hue, this much as bright

constexpr float DarkBody = 0.15f;    // whose rim must be the lighter part, or its limbs would melt into one

Color Darker(Color color, float light) { return {color.r * light, color.g * light, color.b * light, color.a}; }

Color RimOf(Color tint, float shade)
{
    const bool isDark = std::max({tint.r, tint.g, tint.b}) < DarkBody;
    return isDark ? Darker(Limb::s_Light.DarkRim, shade).WithAlpha(tint.a) : Darker(tint, RimLight);
}
}

void Limb::Draw(Canvas& canvas) const
{
    std::array<Vec2, 8> points;
    size_t count = 0;
    for (const auto& joint : m_Joints) {
        if (joint.At && count < points.size())
            points[count++] = joint.At->ToWorld(joint.Offset);
    }
    const Color tint = Darker(m_Tint * m_MotionTint, m_Shade);
    const Color fill = Darker(Lerp(m_Tint, m_Flash, m_Flash.a) * m_MotionTint, m_Shade);
    if (count == 0 || fill.a <= 0)
        return;
    const float scale = std::abs(Object().Scale().y);
    const float width = m_Width * scale, rim = m_Rim * scale;
    const float lit = rim > 0 && width > 0.1f * scale ? 0.018f * scale : 0;
    const Color edge = Lerp(fill, Darker(s_Light.Edge.WithAlpha(fill.a), m_Shade), s_Light.Edge.a);
    const Vec2 away = s_Light.From * -lit;
    if (count == 1) {
        canvas.Disc(points[0], width / 2, RimOf(tint, m_Shade));
        if (lit > 0)
            canvas.Disc(points[0], width / 2 - rim, edge);
        canvas.Disc(points[0] + away, width / 2 - rim - lit, fill);
        return;
    }
    const std::span line(points.data(), count);
    if (rim > 0)
        canvas.Line(line, width, RimOf(tint, m_Shade));
    if (lit > 0) {
        canvas.Line(line, width - rim * 2, edge);
        for (size_t i = 0; i < count; ++i)
            points[i] += away;
    }
    canvas.Line(line, width - rim * 2 - lit * 2, fill);
}
