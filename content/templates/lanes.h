#pragma once

#include "engine/drawing/visible.h"
#include "engine/scene/scene_object.h"

namespace Korvane {
inline constexpr int NearestLane = 2;    // the farthest one is 0

/// Puts a unit into one of three lanes, so that units at the same place don't hide each other. Units are distributed over the lanes in
/// turn. Each lane is drawn in front of the one behind it, and `laneDistance` units lower. Units that are drawn farther back have more
/// haze, which makes them paler.
///
/// Returns the lane: 0 is the farthest, 2 the nearest. Units in lane 0 get the drawing level `backmostLevel`.
inline int AssignLane(SceneObject& unit, float laneDistance, int backmostLevel = 0)
{
    constexpr int laneCount = NearestLane + 1;
    constexpr float hazePerLevel = 0.06f, maxHaze = 0.16f;    // shares of the haze in the unit's colors
    // `static`: each unit gets the lane after that of the last unit.
    static int lane = 0;
    lane = (lane + 1) % laneCount;
    const auto group = unit.Get<SortingGroup>();
    group->m_Level = backmostLevel + lane;
    group->m_HazeAmount = std::min(hazePerLevel * static_cast<float>(NearestLane - group->m_Level), maxHaze);
    unit.Child("Body").SetLocalPosition({0, -laneDistance * static_cast<float>(lane)});
    return lane;
}
}
