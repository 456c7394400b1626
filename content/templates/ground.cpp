// Ground that isn't flat.

#include "engine/drawing/canvas.h"
#include "engine/drawing/visible.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"

namespace Korvane {
namespace {
constexpr float RampSlope = 0.268f;                    // of 15 degrees: everybody walks it without losing speed
constexpr Color Ink = Color::Hex(0x11161d);            // around all that belongs to the fight
constexpr float EdgeWidth = 0.07f, LitWidth = 0.1f;    // units
constexpr float LitStrength = 0.42f;
constexpr float FootDepth = 0.1f;    // units below the ground: now and then somebody was stopped by a foot that ended on it

struct Outline {
    Vec2 Corners[4];    // counter-clockwise, from the right foot

    Outline In(const Affine& world) const { return {{world * Corners[0], world * Corners[1], world * Corners[2], world * Corners[3]}}; }
};

/// All of one piece: a car would get stuck where a ramp joined on.
class SlabCollider : public Collider {
public:
    explicit SlabCollider(const Outline& outline) : Collider(ColliderKind::Solid, {}), m_Outline(outline) {}

private:
    ColliderShape MakeShape(const Affine& toWorld) const override
    {
        ColliderShape shape;
        for (const Vec2 corner : m_Outline.In(toWorld).Corners)
            shape.Points[static_cast<size_t>(shape.Count++)] = corner;
        return shape;
    }

    Outline m_Outline;
};

/// A slab with its upper edge in the light.
class SlabPicture : public Visible {
    static constexpr int Level = 4;    // before the nearest scenery, which stands on the flat ground
public:
    SlabPicture(const Outline& outline, Color color) : Visible(DrawOrder::Scenery, Level), m_Outline(outline), m_Color(color) {}

private:
    void Draw(Canvas& canvas) const override
    {
        auto [corners] = m_Outline.In(Object().ToWorld());
        canvas.Quad(corners, m_Color);
        canvas.Line(corners, EdgeWidth, Ink);
        for (auto& corner : corners)
            corner.y -= (EdgeWidth + LitWidth) / 2;
        canvas.Line(corners, LitWidth, Lerp(m_Color, Color{}, LitStrength));
    }

    Outline m_Outline;
    Color m_Color;
};

/// As large as it is drawn in the level, with a ramp at each end.
void BuildRise(SceneObject& rise, const Properties& properties)
{
    const Vec2 size = properties.Size();
    const float ramp = std::min(properties.Number("ramp", size.y / RampSlope), size.x / 2);    // units
    const float half = size.x / 2;
    const auto outline = [=](float depth) {
        const float foot = half + depth * ramp / size.y;
        return Outline{{{foot, -depth}, {half - ramp, size.y}, {ramp - half, size.y}, {-foot, -depth}}};
    };
    rise.SetLayer(Layers::Index("Ground"));
    rise.Add<SlabCollider>(outline(FootDepth));
    const auto color = static_cast<uint32_t>(std::stoul(properties.Text("color", "4c5256"), nullptr, 16));
    rise.Add<SlabPicture>(outline(0), Color::Hex(color));
}

const Template Rise("Rise", BuildRise);
}
}
