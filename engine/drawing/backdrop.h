#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

#include <vector>

/// Makes the children of its object a distant layer of the scenery: it scrolls slower than the level when the camera moves, and
/// has some of the haze's color.
class Backdrop : public Component {
public:
    Backdrop(float parallax, Color haze, float hazeAmount) : m_Parallax(parallax), m_Haze(haze), m_HazeAmount(hazeAmount) {}

    float m_Parallax;    // 0: scrolls like the level; 1: stands still on the screen, like the sky
    Color m_Haze;
    float m_HazeAmount;    // share of the haze in each color, 0 to 1

    static const std::vector<Ref<Backdrop>>& All() { return s_All; }

private:
    void OnCreate() override { s_All.emplace_back(*this); }
    void OnDestroy() override { std::erase(s_All, this); }

    inline static std::vector<Ref<Backdrop>> s_All;
};
