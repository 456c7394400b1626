#include "engine/drawing/limb.h"

#include "engine/drawing/canvas.h"

namespace {
constexpr float RimLight = 0.42f;      // the rim is the same hue, this much as bright
constexpr float DarkBody = 0.15f;      // whose rim must be the lighter part, or its limbs would melt into one
constexpr float WidestRim = 0.2f;      // part of the limb's width: a round in his hand is more than its rim
constexpr float LitWidth = 0.045f;     // units, of an edge that looks right into the light
constexpr float ThinnestLit = 0.1f;    // units: rounds and beams have no lit edge
constexpr float FlashRim = 1.5f;       // times its width, while the body shows another colour

Color Darker(Color color, float light) { return {color.r * light, color.g * light, color.b * light, color.a}; }

Color RimOf(Color tint, Color ofDarkBodies, Color chosen)
{
    if (std::max({tint.r, tint.g, tint.b}) < DarkBody)
        return ofDarkBodies.WithAlpha(tint.a);
    return chosen.a > 0 ? chosen.WithAlpha(tint.a) : Darker(tint, RimLight);
}

/// What tells during a flash whose body it is.
Color RimInFlash(Color tint, Color flash)
{
    constexpr float alike = 0.55f;    // of the differences of red, green and blue
    const float difference = std::abs(tint.r - flash.r) + std::abs(tint.g - flash.g) + std::abs(tint.b - flash.b);
    return (difference < alike ? Color{} : tint).WithAlpha(tint.a);
}

/// A strip on each side of a line that looks to the light, widest where it does so most.
void DrawLitEdge(Canvas& canvas, std::span<const Vec2> line, float radius, float width, Color color)
{
    constexpr float sharpest = 0.25f;    // of a bend: its inner corner lies at most twice as far from the joint as the edge
    struct Corner {
        Vec2 Left, Right;    // from the joint to the edges there; of length 1 where the line is straight
        float LeftLit, RightLit;
    };
    const Vec2 light = canvas.Light().From;
    const auto leftOf = [&](size_t piece) {
        const Vec2 way = (line[piece + 1] - line[piece]).Normalized();
        return Vec2{-way.y, way.x};
    };
    Corner last{};
    Vec2 before = leftOf(0);
    for (size_t i = 0; i < line.size(); ++i) {
        const Vec2 after = i + 1 < line.size() ? leftOf(i) : before;
        const Vec2 middle = (before + after) / 2;
        const float squared = std::max(middle.LengthSquared(), sharpest);
        const Vec2 outer = middle / std::sqrt(squared), inner = middle / squared;
        const bool bendsLeft = Cross(before, after) > 0;
        const float lit = Dot(outer, light) * width;
        const Corner corner{bendsLeft ? inner : outer, bendsLeft ? -outer : -inner, std::max(lit, 0.0f), std::max(-lit, 0.0f)};
        const auto draw = [&](Vec2 from, float fromLit, Vec2 to, float toLit) {
            if (fromLit + toLit > 0)
                canvas.Quad({line[i - 1] + from * radius, line[i - 1] + from * (radius - fromLit), line[i] + to * (radius - toLit),
                             line[i] + to * radius},
                            color);
        };
        if (i > 0) {
            draw(last.Left, last.LeftLit, corner.Left, corner.LeftLit);
            draw(last.Right, last.RightLit, corner.Right, corner.RightLit);
        }
        last = corner;
        before = after;
    }
}
}

std::span<Vec2> Limb::Line(std::array<Vec2, MostJoints>& points) const
{
    size_t count = 0;
    for (const auto& joint : m_Joints) {
        if (joint.At && count < points.size())
            points[count++] = joint.At->ToWorld(joint.Offset);
    }
    return {points.data(), count};
}

void Limb::DrawShape(Canvas& canvas, float margin, Color color) const
{
    std::array<Vec2, MostJoints> points;
    const auto line = Line(points);
    const float width = (m_Width + margin * 2) * std::abs(Object().Scale().y);
    if (line.size() == 1)
        canvas.Disc(line[0], width / 2, color);
    else
        canvas.Line(line, width, color);
}

void Limb::Draw(Canvas& canvas) const
{
    std::array<Vec2, MostJoints> points;
    const auto line = Line(points);
    const Color fill = Darker(Lerp(Tint(), m_Flash, m_Flash.a) * MotionTint(), m_Shade);
    if (line.empty() || fill.a <= 0)
        return;
    const PlaceLight& light = canvas.Light();
    const Color ownRim = RimOf(Darker(SeenTint(), m_Shade), Darker(light.DarkRim, m_Shade), m_RimTint);
    const Color rimColor = Lerp(ownRim, Darker(RimInFlash(SeenTint(), m_Flash), m_Shade), m_Flash.a);
    const Color litColor = Lerp(fill, Darker(light.Edge.WithAlpha(fill.a), m_Shade), light.Edge.a);
    const float scale = std::abs(Object().Scale().y);
    const float rim = std::min(m_Rim, m_Width * WidestRim) * std::lerp(1.0f, FlashRim, m_Flash.a) * scale;
    const float radius = m_Width * scale / 2 - rim;
    const float lit = light.Edge.a > 0 && m_Rim > 0 && m_Width > ThinnestLit ? LitWidth * scale : 0;
    if (line.size() == 1) {
        canvas.Disc(line[0], radius + rim, rimColor);
        if (lit > 0)
            canvas.Disc(line[0], radius, litColor);
        canvas.Disc(line[0] - light.From * (lit / 2), radius - lit / 2, fill);
        return;
    }
    if (rim > 0)
        canvas.Line(line, (radius + rim) * 2, rimColor);
    canvas.Line(line, radius * 2, fill);
    if (lit > 0)
        DrawLitEdge(canvas, line, radius, lit, litColor);
}
