#pragma once

#include "engine/drawing/particles.h"

namespace Korvane::VFX {
/// Plays a smoke effect only if smoke is turned on in the player's options.
class SmokeController : public Component {
public:
    Ref<Particles> m_ParticleSystem;    // set in `content/templates`; it must not start by itself

private:
    void OnEnable() override;
};
}
