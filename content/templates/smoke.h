#pragma once

#include "engine/drawing/particles.h"
#include "engine/scene/scene_object.h"
#include "game/scenery/smoke_controller.h"

namespace Korvane {
/// Smoke of an effect, which the player can switch off.
inline void AddSmoke(SceneObject& object, const ParticleStyle& style)
{
    const auto smoke = object.Add<Particles>(style);
    smoke->m_PlaysOnEnable = false;
    object.Add<VFX::SmokeController>()->m_ParticleSystem = smoke;
}
}
