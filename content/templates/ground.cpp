// Raised ground with ramps.

#include "engine/drawing/canvas.h"
#include "engine/drawing/visible.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"

namespace Korvane {
namespace {
constexpr float DefaultRampSlope = 0.268f;    // height divided by length; this is 15 degrees, on which characters don't lose speed
constexpr Color OutlineColor = Color::Hex(0x11161d);
constexpr float OutlineWidth = 0.07f;      // units
constexpr float HighlightWidth = 0.1f;     // units
constexpr float HighlightShare = 0.42f;    // share of white in the color of the lit upper edge
constexpr float BuriedDepth = 0.1f;        // units that ramps continue below the flat ground, so that nobody gets stuck where they begin

/// The four corners of raised ground with a ramp at each end.
struct Outline {
    Vec2 Corners[4];    // counterclockwise, from the lower right one

    Outline ToWorld(const Affine& world) const
    {
        return {{world * Corners[0], world * Corners[1], world * Corners[2], world * Corners[3]}};
    }
};

/// A single shape for the ground and both ramps. Vehicles got stuck at the joints of separate shapes.
class SlabCollider : public Collider {
public:
    explicit SlabCollider(const Outline& outline) : Collider(ColliderKind::Solid, {}), m_Outline(outline) {}

private:
    ColliderShape MakeShape(const Affine& toWorld) const override
    {
        ColliderShape shape;
        for (const Vec2 corner : m_Outline.ToWorld(toWorld).Corners) {
            shape.Points[static_cast<size_t>(shape.Count)] = corner;
            ++shape.Count;
        }
        return shape;
    }

    Outline m_Outline;
};

/// Draws the raised ground with a dark outline and a lit upper edge.
class SlabPicture : public Visible {
    static constexpr int DrawLevel = 4;    // in front of the scenery, which stands on the flat ground

public:
    SlabPicture(const Outline& outline, Color color) : Visible(DrawOrder::Scenery, DrawLevel), m_Outline(outline), m_Color(color) {}

private:
    void Draw(Canvas& canvas) const override
    {
        Outline outline = m_Outline.ToWorld(Object().ToWorld());
        canvas.Quad(outline.Corners, m_Color);
        canvas.Line(outline.Corners, OutlineWidth, OutlineColor);
        for (auto& corner : outline.Corners)
            corner.y -= (OutlineWidth + HighlightWidth) / 2;    // the highlight lies directly below the outline
        constexpr Color white;
        canvas.Line(outline.Corners, HighlightWidth, Lerp(m_Color, white, HighlightShare));
    }

    Outline m_Outline;
    Color m_Color;
};

/// Returns the outline of raised ground with a ramp at each end. `size` is the size of its visible part, ramps included. The ramps
/// continue below the flat ground, down to `buriedDepth`.
Outline OutlineWithRamps(Vec2 size, float rampLength, float buriedDepth)
{
    const float buriedLength = buriedDepth * rampLength / size.y;    // of each ramp; as steep as its visible part
    // The x positions of a ramp's ends, from the middle of the raised ground.
    const float lowerEnd = size.x / 2 + buriedLength;
    const float upperEnd = size.x / 2 - rampLength;
    return {{{lowerEnd, -buriedDepth}, {upperEnd, size.y}, {-upperEnd, size.y}, {-lowerEnd, -buriedDepth}}};
}

/// Builds raised ground with a ramp at each end. Together, they are as large as the rectangle in the level. Their collider reaches a little
/// below the flat ground, so that nobody gets stuck at the lower ends of the ramps.
void BuildRise(SceneObject& rise, const Properties& properties)
{
    const Vec2 size = properties.Size();
    const float maxRampLength = size.x / 2;
    const float rampLength = std::min(properties.Number("ramp", size.y / DefaultRampSlope), maxRampLength);
    rise.SetLayer(Layers::Index("Ground"));
    rise.Add<SlabCollider>(OutlineWithRamps(size, rampLength, BuriedDepth));

    const std::string colorText = properties.Text("color", "4c5256");    // RRGGBB
    constexpr int hexadecimal = 16;
    const auto color = static_cast<uint32_t>(std::stoul(colorText, nullptr, hexadecimal));
    constexpr float notBuried = 0;
    rise.Add<SlabPicture>(OutlineWithRamps(size, rampLength, notBuried), Color::Hex(color));
}

const Template Rise("Rise", BuildRise);
}
}
