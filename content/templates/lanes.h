#pragma once

#include "engine/drawing/visible.h"
#include "engine/scene/scene_object.h"

/// Those who stop at one distance stand beside each other: each new one is drawn a little nearer, the fourth again at the
/// back. Returns its lane, 0 to 2. Its body is the child "Body"; `width` is in units.
inline int ChooseLane(SceneObject& unit, float width, int backmostLevel = 0)
{
    constexpr int Lanes = 3;
    static int last = 0;
    last = (last + 1) % Lanes;
    unit.Get<SortingGroup>()->m_Level = backmostLevel + last;
    unit.Child("Body").SetLocalPosition({0, -width * static_cast<float>(last)});
    return last;
}
