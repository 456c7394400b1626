#include "game/scenery/obstacle_character_controller.h"

#include "game/battle/in_game_pool_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/shared_death.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
namespace {
constexpr float RemovalDelay = 5;    // seconds from the destruction until the hidden object is removed
}

void ObstacleCharacterController::OnCreate()
{
    Base::OnCreate();
    Receive("SyncDead", &ObstacleCharacterController::SyncDead, From::Master);
}

void ObstacleCharacterController::OnReinitialize()
{
    Base::OnReinitialize();
    EnableSpriteRenderers();
}

void ObstacleCharacterController::OnDead(Weapon::DamageType damageType, float damageGiverDistance)
{
    Send("SyncDead", To::All);
    Base::OnDead(damageType, damageGiverDistance);
    InGamePoolManager::Instance().DestroyFromNetworkAfter(Object(), RemovalDelay);
}

/// Runs on all machines when the building is destroyed. Shows the explosion, and hides the building until it is removed.
void ObstacleCharacterController::SyncDead()
{
    MarkAsDead(*this);
    const Vec2 position = Object().Position();
    VFXGenerator::Instance().CreateMultipleExplosion(
        {.Position = position, .Count = 2, .Scale = 1.5f, .RandomOffset = 3, .RepeatTime = 0.05f});
    PlayerCameraController::Instance().SmallExplosionShake(position);
    DisableSpriteRenderers();
}
}
