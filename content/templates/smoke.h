#pragma once

#include "engine/drawing/particles.h"
#include "engine/scene/scene_object.h"
#include "game/scenery/smoke_controller.h"

namespace Korvane {
/// Adds the smoke of an effect. It is visible only if the player has switched smoke on in the options.
inline void AddSmoke(SceneObject& object, const ParticleStyle& style)
{
    const auto smoke = object.Add<Particles>(style);
    smoke->m_PlaysOnEnable = false;
    object.Add<VFX::SmokeController>()->m_ParticleSystem = smoke;
}
}
