// Ground that isn't flat.

#include "engine/drawing/canvas.h"
#include "engine/drawing/visible.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"

namespace {
constexpr float RampSlope = 0.268f;    // of 15 degrees: everybody walks it without losing speed
constexpr float RampThickness = 0.3f, EdgeWidth = 0.07f;    // units

/// A slab with its upper edge in the light.
class SlabPicture : public Visible {
    static constexpr int Level = 4;    // before the nearest scenery, which stands on the flat ground
public:
    SlabPicture(Vec2 size, float ramp, Color color) : Visible(DrawOrder::Scenery, Level), m_Size(size), m_Ramp(ramp), m_Color(color) {}

private:
    void Draw(Canvas& canvas) const override
    {
        const auto& toWorld = Object().ToWorld();
        const auto at = [&](float x, float y) { return toWorld * Vec2{x, y}; };
        const float half = m_Size.x / 2, top = m_Size.y;
        const Vec2 outline[] = {at(-half, 0), at(m_Ramp - half, top), at(half - m_Ramp, top), at(half, 0)};
        canvas.Quad(outline, m_Color);
        canvas.Line(outline, EdgeWidth, Lerp(m_Color, Color{}, 0.25f));
    }

    Vec2 m_Size;
    float m_Ramp;
    Color m_Color;
};

/// As large as it is drawn in the level, with a ramp at each end.
void BuildRise(SceneObject& rise, const Properties& properties)
{
    const Vec2 size = properties.Size();
    const float ramp = std::min(properties.Number("ramp", size.y / RampSlope), size.x / 2);    // units
    const int ground = Layers::Index("Ground");
    rise.SetLayer(ground);
    rise.Add<BoxCollider>(Vec2{size.x - 2 * ramp, size.y}, Vec2{0, size.y / 2});
    for (const float side : {-1.0f, 1.0f}) {
        auto& slope = rise.AddChild("Ramp");
        slope.SetLayer(ground);
        slope.SetLocalPose({side * size.x / 2, 0}, Quat::Turn(-side * std::atan2(size.y, ramp) * ToDegrees), {1, 1, 1});
        const float length = std::hypot(ramp, size.y);
        slope.Add<BoxCollider>(Vec2{length, RampThickness}, Vec2{-side * length / 2, -RampThickness / 2});
    }
    const auto color = static_cast<uint32_t>(std::stoul(properties.Text("color", "4c5256"), nullptr, 16));
    rise.Add<SlabPicture>(size, ramp, Color::Hex(color));
}

const Template Rise("Rise", BuildRise);
}
