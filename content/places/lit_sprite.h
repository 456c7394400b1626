#pragma once

#include "engine/drawing/sprite.h"

namespace Korvane {
/// How the time of day changes the colors of scenery.
struct SceneryLight {
    Color Tint;                                     // multiplies all colors except those of lamps
    std::string_view ShiningPartName = "lights";    // of a part of the drawings: "lights", or "emergency" during a power failure
};

/// Adds a drawing in the light of its place. The part `light.ShiningPartName` of the drawing keeps its own colors.
inline void AddLitSprite(SceneObject& object, const std::string& drawing, DrawOrder order, int level, const SceneryLight& light)
{
    object.Add<Sprite>(Drawing(drawing + '#'), order, level)->SetTint(light.Tint);    // '#' alone: the shapes that belong to no part
    const std::string shiningPart(light.ShiningPartName);
    if (Drawing(drawing).HasPart(shiningPart))
        object.Add<Sprite>(Drawing(drawing + '#' + shiningPart), order, level + 1);
}
}
