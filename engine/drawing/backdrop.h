#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

/// Marks all below its object as far away: it moves slower than the camera and fades into the air between.
class Backdrop : public Component {
public:
    Backdrop(float distance, Color haze, float hazeAmount) : m_Distance(distance), m_Haze(haze), m_HazeAmount(hazeAmount) {}

    float m_Distance;    // 0 moves like the level, 1 stands still like the sky
    Color m_Haze;
    float m_HazeAmount;  // 0 to 1
};
