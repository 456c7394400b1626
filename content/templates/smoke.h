#pragma once

#include "engine/drawing/particles.h"
#include "engine/scene/scene_object.h"
#include "game/scenery/smoke_controller.h"

namespace Korvane {
/// As `Burst` of a `ParticleStyle`: no particles appear at the start, only one after the other, as its `Rate` says.
constexpr int NoBurst = 0;

/// Adds the smoke of an effect. It is visible only if the player has switched smoke on in the options.
inline void AddSmoke(SceneObject& object, const ParticleStyle& style)
{
    const auto smoke = object.Add<Particles>(style);
    smoke->m_PlaysOnEnable = false;
    object.Add<VFX::SmokeController>()->m_ParticleSystem = smoke;
}
}
