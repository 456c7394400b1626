#include "engine/drawing/limb.h"

#include "engine/drawing/canvas.h"

namespace {
constexpr float RimBrightness = 0.42f;      // multiplies the limb's color
constexpr float DarkLimb = 0.15f;           // limbs whose r, g and b are all lower need a lighter rim, or nobody could tell them apart
constexpr float MaxRimShare = 0.2f;         // maximum width of the rim as a share of the limb's width; for thin things such as cartridges
constexpr float MaxLitWidth = 0.045f;       // units: width of the lit edge where it faces the light directly
constexpr float MinWidthForLight = 0.1f;    // units: thinner limbs, such as cartridges and beams, have no lit edge
constexpr float FlashRimFactor = 1.5f;      // multiplies the width of the rim during a flash

Color WithBrightness(Color color, float factor) { return {color.r * factor, color.g * factor, color.b * factor, color.a}; }

/// `rimOfDarkLimbs` is used for dark limbs, `rimTint` for the others unless it is transparent.
Color RimColorOf(Color limb, Color rimOfDarkLimbs, Color rimTint)
{
    const bool isDark = std::max({limb.r, limb.g, limb.b}) < DarkLimb;
    if (isDark)
        return rimOfDarkLimbs.WithAlpha(limb.a);
    return rimTint.a > 0 ? rimTint.WithAlpha(limb.a) : WithBrightness(limb, RimBrightness);
}

/// Returns the color of the rim during a flash. It shows the limb's own color, so that one still sees which figure it is.
Color FlashRimColorOf(Color limb, Color flash)
{
    constexpr float MinDifference = 0.55f;    // sum of the differences of r, g and b; colors with a smaller one count as alike
    const float difference = std::abs(limb.r - flash.r) + std::abs(limb.g - flash.g) + std::abs(limb.b - flash.b);
    const Color color = difference < MinDifference ? Color{} : limb;    // `Color{}` is white
    return color.WithAlpha(limb.a);
}

/// Draws a strip along the sides of a line that face the light. The more directly a side faces the light, the
/// wider is its strip.
void DrawLitEdge(Canvas& canvas, std::span<const Vec2> line, float radius, float maxWidth, Color color)
{
    // Limits the distance of the inner corner of a sharp bend from its joint, to twice the radius.
    constexpr float MinLengthSquared = 0.25f;
    struct Corner {
        Vec2 Left, Right;               // from a joint to the line's two edges, in radii
        float LeftWidth, RightWidth;    // of the strips there
    };
    const Vec2 toLight = canvas.Light().Direction;
    const auto leftOf = [&](size_t segment) {
        const Vec2 direction = (line[segment + 1] - line[segment]).Normalized();
        return Vec2{-direction.y, direction.x};
    };
    Corner previous{};              // at the joint before the current one
    Vec2 leftBefore = leftOf(0);    // direction to the left of the segment that ends at the current joint
    for (size_t i = 0; i < line.size(); ++i) {
        const Vec2 leftAfter = i + 1 < line.size() ? leftOf(i) : leftBefore;
        // On the inner side of a bend, the edges of both segments meet at 1 / length radii from the joint, where `length` is that of
        // `middle`. The outer side is round, so its edge stays at 1 radius.
        const Vec2 middle = (leftBefore + leftAfter) / 2;
        const float lengthSquared = std::max(middle.LengthSquared(), MinLengthSquared);
        const Vec2 outer = middle / std::sqrt(lengthSquared), inner = middle / lengthSquared;
        const bool bendsLeft = Cross(leftBefore, leftAfter) > 0;
        const float leftWidth = Dot(outer, toLight) * maxWidth;    // negative if the right side faces the light
        const Corner corner{.Left = bendsLeft ? inner : outer,
                            .Right = bendsLeft ? -outer : -inner,
                            .LeftWidth = std::max(leftWidth, 0.0f),
                            .RightWidth = std::max(-leftWidth, 0.0f)};
        // Draws the strip on one side of the segment that ends at the current joint.
        const auto drawStrip = [&](Vec2 from, float fromWidth, Vec2 to, float toWidth) {
            if (fromWidth + toWidth > 0)
                canvas.Quad({line[i - 1] + from * radius, line[i - 1] + from * (radius - fromWidth), line[i] + to * (radius - toWidth),
                             line[i] + to * radius},
                            color);
        };
        if (i > 0) {
            drawStrip(previous.Left, previous.LeftWidth, corner.Left, corner.LeftWidth);
            drawStrip(previous.Right, previous.RightWidth, corner.Right, corner.RightWidth);
        }
        previous = corner;
        leftBefore = leftAfter;
    }
}
}

/// Writes the current positions of the joints into `buffer`, and returns the part of `buffer` that is used. Leaves out joints whose
/// object is gone.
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
    std::array<Vec2, MaxJoints> buffer;              // `FillJointPositions` fills it
    const auto line = FillJointPositions(buffer);    // the part of `buffer` that is used
    const float width = (m_Width + margin * 2) * std::abs(Object().Scale().y);
    if (line.size() == 1)
        canvas.Disc(line[0], width / 2, color);
    else
        canvas.Line(line, width, color);
}

/// Draws the rim, then the limb over it, with a lighter strip on the side that faces the light. With a single joint, each of them is a
/// disc.
void Limb::Draw(Canvas& canvas) const
{
    std::array<Vec2, MaxJoints> buffer;
    const auto line = FillJointPositions(buffer);
    const Color color = WithBrightness(Lerp(Tint(), m_Flash, m_Flash.a) * MotionTint(), m_Brightness);
    if (line.empty() || color.a <= 0)
        return;
    const PlaceLight& light = canvas.Light();
    const Color usualRim = RimColorOf(WithBrightness(FullTint(), m_Brightness), WithBrightness(light.DarkRim, m_Brightness), m_RimTint);
    const Color flashRim = WithBrightness(FlashRimColorOf(FullTint(), m_Flash), m_Brightness);
    const Color rimColor = Lerp(usualRim, flashRim, m_Flash.a);
    // The alpha of `light.Edge` is the strength of the light.
    const Color litColor = Lerp(color, WithBrightness(light.Edge.WithAlpha(color.a), m_Brightness), light.Edge.a);

    const float scale = std::abs(Object().Scale().y);
    const float rimWidth = std::min(m_RimWidth, m_Width * MaxRimShare) * std::lerp(1.0f, FlashRimFactor, m_Flash.a) * scale;
    const float radius = m_Width * scale / 2 - rimWidth;    // without the rim
    const bool hasLitEdge = light.Edge.a > 0 && m_RimWidth > 0 && m_Width > MinWidthForLight;
    const float litWidth = hasLitEdge ? MaxLitWidth * scale : 0;
    if (line.size() == 1) {
        canvas.Disc(line[0], radius + rimWidth, rimColor);
        if (litWidth > 0)
            canvas.Disc(line[0], radius, litColor);    // the next disc covers all of this one except for the lit edge
        canvas.Disc(line[0] - light.Direction * (litWidth / 2), radius - litWidth / 2, color);
        return;
    }
    if (rimWidth > 0)
        canvas.Line(line, (radius + rimWidth) * 2, rimColor);
    canvas.Line(line, radius * 2, color);
    if (litWidth > 0)
        DrawLitEdge(canvas, line, radius, litWidth, litColor);
}
