#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// Moves its object to one side without end, for example clouds, or the landscape that passes a train. The picture must repeat after
/// `period` units: the object then jumps back by this distance, and nobody sees the jump.
class Drift : public Component {
public:
    Drift(float speed, float period) : m_Speed(speed), m_Period(period) {}

    float m_Speed;     // units a second; positive: to the right
    float m_Period;    // units

private:
    void OnFrame() override;
};
}
