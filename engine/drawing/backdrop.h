#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

#include <vector>

/// Marks all below its object as far away: it moves slower than the camera and fades into the air between.
class Backdrop : public Component {
public:
    Backdrop(float distance, Color haze, float hazeAmount) : m_Distance(distance), m_Haze(haze), m_HazeAmount(hazeAmount) {}

    float m_Distance;    // 0 moves like the level, 1 stands still like the sky
    Color m_Haze;
    float m_HazeAmount;    // 0 to 1

    static const std::vector<Ref<Backdrop>>& All() { return s_All; }

private:
    void OnCreate() override { s_All.emplace_back(*this); }
    void OnDestroy() override { std::erase(s_All, this); }

    inline static std::vector<Ref<Backdrop>> s_All;
};
