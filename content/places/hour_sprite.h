#pragma once

#include "engine/drawing/sprite.h"

namespace Korvane {
/// What the time of day does to a drawing: its colour falls on everything but the lamps.
struct Hour {
    Color Tint;
    std::string_view Lights = "lights";    // the part that shines as it was drawn: "lights", or "emergency" when the power has failed
};

inline void AddHourSprite(SceneObject& object, const std::string& name, DrawOrder order, int level, const Hour& hour)
{
    object.Add<Sprite>(Drawing(name + '#'), order, level)->SetTint(hour.Tint);
    const std::string lights(hour.Lights);
    if (Drawing(name).HasPart(lights))
        object.Add<Sprite>(Drawing(name + '#' + lights), order, level + 1);    // over what stands in their light
}
}
