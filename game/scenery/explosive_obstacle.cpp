#include "game/scenery/explosive_obstacle.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/frame/game_settings.h"
#include "game/player/player_camera_controller.h"
#include "game/weapons/blast.h"
#include "game/weapons/damage_giver.h"

namespace Korvane {
namespace {
constexpr float Damage = 500;    // at the center of the explosion
constexpr float Radius = 5;      // units
constexpr int NoWeapon = 0;      // instead of a weapon's id

/// Returns the radius of the explosion, with the bonus of the ability `BarrelsOFun` if the player has bought it. Rooms with several players
/// have no abilities.
float ExplosionRadius()
{
    const bool hasBonus = InGameManager::Instance().HasAbility(AbilityType::BarrelsOFun);
    return Radius * (hasBonus ? 1 + GameSettings::AbilityBarrelsOFunBonusValue : 1);
}
}

void ExplosiveObstacle::OnCreate()
{
    ObstacleBase::OnCreate();
    Receive("ExplodeVFX", &ExplosiveObstacle::ExplodeVFX, From::Master);
}

/// Runs on the master: damages everything nearby on the layers of `m_HitMask`, and shows the explosion on all machines.
void ExplosiveObstacle::OnDead(int attackerViewID)
{
    const Weapon::Blast blast{.AttackerViewID = attackerViewID, .Damage = Damage, .Radius = ExplosionRadius(), .HitMask = m_HitMask};
    const auto damagedTargets = blast.DamageTargets(Object().Position());
    KillReport report;
    for (const auto& target : damagedTargets)
        report.AddIfDead(*target);
    report.Raise(attackerViewID, NoWeapon, Weapon::WeaponType::ExplosiveBarrel);
    Send("ExplodeVFX", To::All);
}

void ExplosiveObstacle::ExplodeVFX()
{
    const Vec2 position = Object().Position();
    VFXGenerator::Instance().CreateExplosion(position);
    PlayerCameraController::Instance().SmallExplosionShake(position);
    SetStanding(false);
}

void ExplosiveObstacle::SetStanding(bool isStanding)
{
    Get<Sprite>()->SetVisible(isStanding);
    Get<Collider>()->SetEnabled(isStanding);
}
}
