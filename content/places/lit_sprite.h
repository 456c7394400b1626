#pragma once

#include "engine/drawing/sprite.h"

namespace Korvane {
/// How the time of day changes the colors of scenery.
struct SceneryLight {
    Color Tint;                              // multiplies all colors except those of lamps
    std::string_view LampPart = "lights";    // the part of drawings that shines: "lights", or "emergency" during a power failure
};

/// Adds a drawing in the light of its place. The part `light.LampPart` of the drawing keeps its own colors.
inline void AddLitSprite(SceneObject& object, const std::string& drawing, DrawOrder order, int level, const SceneryLight& light)
{
    object.Add<Sprite>(Drawing(drawing + '#'), order, level)->SetTint(light.Tint);    // '#' alone: the shapes that belong to no part
    const std::string lampPart(light.LampPart);
    if (Drawing(drawing).HasPart(lampPart))
        object.Add<Sprite>(Drawing(drawing + '#' + lampPart), order, level + 1);
}
}
