#include "engine/drawing/limb.h"

#include "engine/drawing/canvas.h"

namespace {
constexpr float RimBrightness = 0.42f;    // multiplies the limb's color
constexpr float DarkLimb = 0.15f;         // limbs whose r, g and b are all below this get a lighter rim, or nobody could tell them apart
constexpr float MaxRimShare = 0.2f;    // maximum width of the rim as a share of the limb's width, so that thin limbs don't consist of rims
constexpr float UsualLitEdgeWidth = 0.045f;    // units: width of the lit edge where it faces the light directly
constexpr float MinWidthForLight = 0.1f;       // units: thinner limbs, such as cartridges and beams, have no lit edge
constexpr float FlashRimFactor = 1.5f;         // multiplies the width of the rim during a flash

Color WithBrightness(Color color, float factor) { return {color.r * factor, color.g * factor, color.b * factor, color.a}; }

/// Returns `rimOfDarkLimbs` for a dark limb. The rim of any other limb has the color `rimTint` or, if that is transparent, a darker shade
/// of the limb's color.
Color RimColorOf(Color limb, Color rimOfDarkLimbs, Color rimTint)
{
    const bool isDark = std::max({limb.r, limb.g, limb.b}) < DarkLimb;
    if (isDark)
        return rimOfDarkLimbs.WithAlpha(limb.a);
    return rimTint.a > 0 ? rimTint.WithAlpha(limb.a) : WithBrightness(limb, RimBrightness);
}

/// Returns the color of the rim during a flash: the limb's own color, so that players still recognize the figure, or white if the flash has
/// a similar color.
Color FlashRimColorOf(Color limb, Color flash)
{
    constexpr float MinDifference = 0.55f;    // sum of the differences of r, g and b; with a smaller sum, two colors count as alike
    const float difference = std::abs(limb.r - flash.r) + std::abs(limb.g - flash.g) + std::abs(limb.b - flash.b);
    const Color color = difference < MinDifference ? Color{} : limb;    // `Color{}` is white
    return color.WithAlpha(limb.a);
}

/// A point on the edge of a thick line, beside one of its joints.
struct EdgePoint {
    Vec2 Joint;
    Vec2 ToEdge;       // from the joint to this point, as a multiple of the line's radius
    float LitWidth;    // of the lit strip at this point
};
struct EdgePoints {
    EdgePoint Left, Right;
};

/// Returns the points where the edges of a line pass a joint. `leftBefore` and `leftAfter` are at a right angle to the segments before and
/// after the joint, and point to their left.
EdgePoints EdgesAt(Vec2 joint, Vec2 leftBefore, Vec2 leftAfter, Vec2 toLight, float maxLitWidth)
{
    // Distances are in radii of the line (half its width). On the outer side of a bend, the edge is a circle around the joint, at the
    // distance 1. On the inner side, the edges of both segments meet in a corner, at the distance 1 / length of `averageLeft`: the sharper
    // the bend, the shorter is `averageLeft` and the farther away is the corner.
    const Vec2 averageLeft = (leftBefore + leftAfter) / 2;
    constexpr float MinLengthSquared = 0.25f;    // a very sharp bend gets a narrower line instead of a corner far away
    const float lengthSquared = std::max(averageLeft.LengthSquared(), MinLengthSquared);
    const Vec2 outerLeft = averageLeft / std::sqrt(lengthSquared);
    const Vec2 innerLeft = averageLeft / lengthSquared;
    const bool bendsLeft = Cross(leftBefore, leftAfter) > 0;
    const Vec2 toLeftEdge = bendsLeft ? innerLeft : outerLeft;
    const Vec2 toRightEdge = bendsLeft ? -outerLeft : -innerLeft;
    const float litWidth = Dot(outerLeft, toLight) * maxLitWidth;    // positive if the left side faces the light, negative for the right
    return {.Left = {joint, toLeftEdge, std::max(litWidth, 0.0f)}, .Right = {joint, toRightEdge, std::max(-litWidth, 0.0f)}};
}

/// Draws a strip along the sides of a line that face the light. The more directly a side faces the light, the
/// wider its strip is.
void DrawLitEdge(Canvas& canvas, std::span<const Vec2> line, float radius, float maxWidth, Color color)
{
    // Returns the direction to the left of a segment of the line, at a right angle to it.
    const auto leftOf = [&](size_t segment) {
        const Vec2 direction = (line[segment + 1] - line[segment]).Normalized();
        return Vec2{-direction.y, direction.x};
    };
    const auto drawStrip = [&](const EdgePoint& start, const EdgePoint& end) {
        if (start.LitWidth + end.LitWidth > 0)
            canvas.Quad({start.Joint + start.ToEdge * radius, start.Joint + start.ToEdge * (radius - start.LitWidth),
                         end.Joint + end.ToEdge * (radius - end.LitWidth), end.Joint + end.ToEdge * radius},
                        color);
    };
    // The left side of the segment before the joint. The first joint has no segment before it, so the first segment is used there.
    Vec2 leftBefore = leftOf(0);
    EdgePoints previous{};
    for (size_t i = 0; i < line.size(); ++i) {
        const bool isLast = i + 1 == line.size();
        const Vec2 leftAfter = isLast ? leftBefore : leftOf(i);
        const EdgePoints current = EdgesAt(line[i], leftBefore, leftAfter, canvas.Light().Direction, maxWidth);
        if (i > 0) {
            drawStrip(previous.Left, current.Left);
            drawStrip(previous.Right, current.Right);
        }
        previous = current;
        leftBefore = leftAfter;
    }
}
}

/// Writes the current positions of the joints into `buffer`, and returns the part of `buffer` that is used. Leaves out joints whose
/// object was destroyed.
std::span<Vec2> Limb::FillJointPositions(std::array<Vec2, MaxJoints>& buffer) const
{
    size_t count = 0;
    for (const auto& [object, offset] : m_Joints) {
        if (object && count < buffer.size())
            buffer[count++] = object->ToWorld(offset);
    }
    return {buffer.data(), count};
}

/// Draws only the shape of the limb, in one color and wider by `margin` on all sides.
void Limb::DrawShape(Canvas& canvas, float margin, Color color) const
{
    std::array<Vec2, MaxJoints> buffer;    // `line` is the part of it that is used
    const auto line = FillJointPositions(buffer);
    const float width = (m_Width + margin * 2) * std::abs(Object().Scale().y);
    if (line.size() == 1)
        canvas.Disc(line[0], width / 2, color);
    else
        canvas.Line(line, width, color);
}

/// The colors and widths with which a limb is drawn.
struct Limb::Look {
    Color Main;
    Color Rim;        // a dark outline all around
    Color LitEdge;    // a light strip inside the rim, on the side that faces the light
    float Radius;     // without the rim
    float RimWidth;
    float LitEdgeWidth;    // 0: no lit edge

    void DrawDisc(Canvas& canvas, Vec2 center) const;
    void DrawLine(Canvas& canvas, std::span<const Vec2> line) const;
};

void Limb::Draw(Canvas& canvas) const
{
    std::array<Vec2, MaxJoints> buffer;    // `line` is the part of it that is used
    const auto line = FillJointPositions(buffer);
    const Look look = LookIn(canvas.Light());
    if (line.empty() || look.Main.a <= 0)
        return;
    if (line.size() == 1)
        look.DrawDisc(canvas, line[0]);
    else
        look.DrawLine(canvas, line);
}

void Limb::Look::DrawDisc(Canvas& canvas, Vec2 center) const
{
    canvas.Disc(center, Radius + RimWidth, Rim);
    if (LitEdgeWidth > 0)
        canvas.Disc(center, Radius, LitEdge);    // the next disc covers it, except for the edge on the side of the light
    canvas.Disc(center - canvas.Light().Direction * (LitEdgeWidth / 2), Radius - LitEdgeWidth / 2, Main);
}

void Limb::Look::DrawLine(Canvas& canvas, std::span<const Vec2> line) const
{
    if (RimWidth > 0)
        canvas.Line(line, (Radius + RimWidth) * 2, Rim);
    canvas.Line(line, Radius * 2, Main);
    if (LitEdgeWidth > 0)
        DrawLitEdge(canvas, line, Radius, LitEdgeWidth, LitEdge);
}

/// Returns the colors and widths with which the limb is drawn in this light. It has a dark rim all around and, inside the rim, a lit edge
/// on the side that faces the light.
Limb::Look Limb::LookIn(const PlaceLight& light) const
{
    Look look;
    const Color tintWithFlash = Lerp(Tint(), m_Flash, m_Flash.a);
    look.Main = WithBrightness(tintWithFlash * MotionTint(), m_Brightness);    // `MotionTint` is set by the animation that plays
    look.Rim = RimColorIn(light);
    const float lightStrength = light.Edge.a;
    look.LitEdge = Lerp(look.Main, WithBrightness(light.Edge.WithAlpha(look.Main.a), m_Brightness), lightStrength);

    const float scale = std::abs(Object().Scale().y);
    const float flashFactor = std::lerp(1.0f, FlashRimFactor, m_Flash.a);    // the rim is wider during a flash
    look.RimWidth = std::min(m_RimWidth, m_Width * MaxRimShare) * flashFactor * scale;
    look.Radius = m_Width * scale / 2 - look.RimWidth;
    const bool isFlat = m_RimWidth <= 0;    // without a rim, such as a beam
    const bool hasLitEdge = lightStrength > 0 && !isFlat && m_Width > MinWidthForLight;
    look.LitEdgeWidth = hasLitEdge ? UsualLitEdgeWidth * scale : 0;
    return look;
}

/// Returns the color of the rim. During a flash, another color is mixed into the usual one.
Color Limb::RimColorIn(const PlaceLight& light) const
{
    const Color usualRim = RimColorOf(WithBrightness(FullTint(), m_Brightness), WithBrightness(light.DarkRim, m_Brightness), m_RimTint);
    const Color flashRim = WithBrightness(FlashRimColorOf(FullTint(), m_Flash), m_Brightness);
    return Lerp(usualRim, flashRim, m_Flash.a);
}
