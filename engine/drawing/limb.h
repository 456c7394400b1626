#pragma once

#include "engine/drawing/visible.h"

#include <array>
#include <span>
#include <vector>

/// A thick rounded line through joints, with a darker rim and an edge lit by the place: an arm, a leg, a trunk. A single
/// joint makes a round head.
class Limb : public TintedVisible {
public:
    struct Joint {
        Ref<SceneObject> At;
        Vec2 Offset;    // in the joint's own space: its end, where no further joint hangs
    };

    Limb(std::vector<Joint> joints, float width, int level)
        : TintedVisible(DrawOrder::Bodies, level), m_Joints(std::move(joints)), m_Width(width)
    {
    }

    float Width() const { return m_Width; }
    /// A colour over its own for a moment, clear for none. The rim shows the body's own meanwhile, or white if both are alike.
    void SetFlash(Color flash) { m_Flash = flash; }
    /// How much of its light the limb keeps: the far ones are darker.
    void SetShade(float shade) { m_Shade = shade; }
    /// The width of the rim; 0 for a limb that is a rim itself, such as a boot.
    void SetRim(float rim) { m_Rim = rim; }
    /// In place of a darker shade of its own; dark bodies keep theirs.
    void SetRimTint(Color tint) { m_RimTint = tint; }
    /// The limb alone, so many units wider on all sides.
    void DrawShape(Canvas& canvas, float margin, Color color) const;

private:
    static constexpr size_t MostJoints = 8;

    void Draw(Canvas& canvas) const override;
    /// Where its joints are now.
    std::span<Vec2> Line(std::array<Vec2, MostJoints>& points) const;

    std::vector<Joint> m_Joints;
    float m_Width;
    float m_Rim = 0.032f;
    float m_Shade = 1;
    Color m_Flash{1, 1, 1, 0};
    Color m_RimTint{0, 0, 0, 0};
};
