#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

namespace Korvane {
/// An ejected cartridge case that falls, bounces and comes to rest on the ground. Hundreds of them may fly at the same time, so it moves
/// without the physics engine and only collides with the ground below.
class EjectedCase : public Component {
public:
    /// Starts the flight. `spin` is in degrees a second.
    void Throw(Vec2 velocity, float spin);

private:
    void OnFrame() override;

    Vec2 m_Velocity;
    float m_Spin = 0;            // degrees a second
    float m_GroundHeight = 0;    // y position where the case bounces
};
}
