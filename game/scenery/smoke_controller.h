#pragma once

#include "engine/drawing/particles.h"

namespace Korvane::VFX {
/// Lets smoke rise only if the player wants to see it.
class SmokeController : public Component {
public:
    Ref<Particles> m_ParticleSystem;    // set by the template; it doesn't play by itself

private:
    void OnEnable() override;
};
}
