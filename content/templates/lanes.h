#pragma once

#include "engine/drawing/visible.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
/// Those who stop at one distance stand beside each other: each new one is drawn a little nearer, the fourth again at the
/// back, a little paler. Returns its lane, 0 to 2. Its body is the child "Body"; `width` is in units.
inline int ChooseLane(SceneObject& unit, float width, int backmostLevel = 0)
{
    constexpr int Lanes = 3;
    constexpr float AirBetween = 0.06f, MostAir = 0.16f;    // as `SortingGroup` has it
    static int last = 0;
    last = (last + 1) % Lanes;
    const auto group = unit.Get<SortingGroup>();
    group->m_Level = backmostLevel + last;
    group->m_Air = std::min(AirBetween * static_cast<float>(Lanes - 1 - group->m_Level), MostAir);
    unit.Child("Body").SetLocalPosition({0, -width * static_cast<float>(last)});
    return last;
}
}
