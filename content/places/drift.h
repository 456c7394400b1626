#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// Moves its object along for ever: clouds, or the land that passes a train. What it shows repeats after `period` units, so
/// it jumps back by that much and nobody sees it.
class Drift : public Component {
public:
    Drift(float speed, float period) : m_Speed(speed), m_Period(period) {}

    float m_Speed;     // units a second, to the right
    float m_Period;    // units

private:
    void OnFrame() override;
};
}
