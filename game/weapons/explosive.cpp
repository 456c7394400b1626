#include "game/weapons/explosive.h"

#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_kit.h"

namespace Korvane::Weapon {
void Explosive::OnCreate() { Receive("ExplodeVFX", &Explosive::ExplodeVFX, From::Master); }

void Explosive::OnEnable()
{
    m_Destroyed = false;
    Get<Body>()->SetSimulated(IsMaster());
}

void Explosive::Arm(int attackerViewID, float damage, float radius)
{
    m_Blast.AttackerViewID = attackerViewID;
    m_Blast.Damage = damage;
    m_Blast.Radius = radius;
}

void Explosive::Explode()
{
    if (!IsMaster() || m_Destroyed)
        return;
    m_Destroyed = true;
    AffectTargets(Object().Position());    // damages, stuns or heals the targets, depending on the explosive
    Send("ExplodeVFX", To::All, Object().Position());
    NetworkObjects::Destroy(Object());
}

bool Explosive::IsThrowerPrivileged(PerkType perk) const
{
    const auto thrower = NetworkIdentity::Find(m_Blast.AttackerViewID);
    return thrower && IsPrivileged(thrower->Owner(), perk);
}

void Explosive::ShakeCamera(Vec2 position) { PlayerCameraController::Instance().SmallExplosionShake(position); }

void Explosive::ShakeAndAlertGuards(Vec2 position)
{
    if (IsMaster())    // only the master controls the guards
        InGameEnvironmentManager::Instance().OnExplosionSoundResonated().Raise(Object());
    ShakeCamera(position);
}

void Explosive::ShowEffect(std::string_view pool, Vec2 position, float seconds, const Sound& sound)
{
    AudioManager::PlayDistanceSound(position, sound);
    auto& effects = InGamePoolManager::Instance();
    effects.Return(effects.Get(pool, position), seconds);
}
}
