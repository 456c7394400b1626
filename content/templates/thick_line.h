#pragma once

#include "engine/drawing/limb.h"

namespace Korvane {
/// Draws a thick line with round ends, such as a cartridge case. `start` and `end` are positions in the object's local space. The line has
/// the look of a figure's limbs.
inline Ref<Limb> AddThickLine(SceneObject& object, Vec2 start, Vec2 end, float width, int drawLevel = 0)
{
    return object.Add<Limb>(std::vector<Limb::Joint>{{object, start}, {object, end}}, width, drawLevel);
}

/// Draws a disc around the origin of an object, with the look of a figure's limbs.
inline Ref<Limb> AddDisc(SceneObject& object, float diameter, int drawLevel = 0)
{
    return object.Add<Limb>(std::vector<Limb::Joint>{{object, {}}}, diameter, drawLevel);
}
}
