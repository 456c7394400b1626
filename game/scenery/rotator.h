#pragma once

#include "engine/core/time.h"
#include "engine/scene/scene_object.h"

namespace Korvane::Animation {
/// Turns its object evenly.
class Rotator : public Component {
public:
    Vec3 m_Velocity;    // degrees a second about each axis

private:
    void OnFrame() override { Object().SetLocalRotation(Object().LocalRotation() * Quat::Euler(m_Velocity * Time::Delta())); }
};
}
