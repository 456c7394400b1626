#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

namespace Korvane {
/// A spent case: it flies, bounces on the ground below and lies there. Hundreds of them fly in a battle, so it isn't a
/// body: it meets nothing but that ground.
class EjectedCase : public Component {
public:
    /// `spin` in degrees a second.
    void Throw(Vec2 velocity, float spin);

private:
    void OnFrame() override;

    Vec2 m_Velocity;
    float m_Spin = 0;
    float m_Ground = 0;    // its height
};
}
