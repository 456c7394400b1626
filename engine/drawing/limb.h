#pragma once

#include "engine/drawing/visible.h"

#include <array>
#include <span>
#include <vector>

struct PlaceLight;

/// An arm, a leg, a trunk or a head: a thick line through joints, with round ends. It has a darker outline, the rim, and a
/// light edge on the side that faces the light. With a single joint, it is a disc.
class Limb : public TintedVisible {
public:
    struct Joint {
        Ref<SceneObject> At;
        Vec2 Offset;    // from `At`, in its local space; for points that have no object of their own, such as the tip of a foot
    };

    Limb(std::vector<Joint> joints, float width, int level)
        : TintedVisible(DrawOrder::Bodies, level), m_Joints(std::move(joints)), m_Width(width)
    {
    }

    float Width() const { return m_Width; }
    /// Mixes `flash` into the limb's color; the alpha of `flash` is its share. During the flash, the rim shows the limb's own color,
    /// or white if `flash` is similar to it. An alpha of 0 ends the flash.
    void SetFlash(Color flash) { m_Flash = flash; }
    /// Multiplies the brightness of the limb. Limbs on the far side of a figure are darker.
    void SetBrightness(float brightness) { m_Brightness = brightness; }
    /// Sets the width of the rim in units. Boots, for example, have none.
    void SetRimWidth(float width) { m_RimWidth = width; }
    /// Sets the color of the rim. By default, it is a darker shade of the limb's color. Very dark limbs ignore `tint`:
    /// their rim has the color `PlaceLight::DarkRim`.
    void SetRimTint(Color tint) { m_RimTint = tint; }
    /// Draws only the shape of the limb, in one color and wider by `margin` on all sides.
    void DrawShape(Canvas& canvas, float margin, Color color) const;

private:
    static constexpr size_t MaxJoints = 8;

    void Draw(Canvas& canvas) const override;
    struct Look;
    Look LookIn(const PlaceLight& light) const;
    Color RimColorIn(const PlaceLight& light) const;
    /// Returns the current positions of the joints, which are written into `buffer`.
    std::span<Vec2> FillJointPositions(std::array<Vec2, MaxJoints>& buffer) const;

    std::vector<Joint> m_Joints;
    float m_Width;
    float m_RimWidth = 0.032f;
    float m_Brightness = 1;
    Color m_Flash{1, 1, 1, 0};
    Color m_RimTint{0, 0, 0, 0};
};
