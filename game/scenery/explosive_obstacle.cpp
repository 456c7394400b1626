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
constexpr float Damage = 500, Radius = 5;    // near its centre; units

/// With what the match's abilities add.
float ExplosionRadius()
{
    const bool isGreater = InGameManager::Instance().HasAbility(AbilityType::BarrelsOFun);
    return Radius * (isGreater ? 1 + GameSettings::AbilityBarrelsOFunBonusValue : 1);
}
}

void ExplosiveObstacle::OnCreate()
{
    ObstacleBase::OnCreate();
    Receive("ExplodeVFX", &ExplosiveObstacle::ExplodeVFX, From::Master);
}

void ExplosiveObstacle::OnDead(int attackerViewID)
{
    KillReport report;
    for (const auto& target : Weapon::Blast{attackerViewID, Damage, ExplosionRadius(), m_HitMask}.Hurt(Object().Position()))
        report.AddIfDead(*target);
    report.Raise(attackerViewID, 0, Weapon::WeaponType::ExplosiveBarrel);
    Send("ExplodeVFX", To::All);
}

void ExplosiveObstacle::ExplodeVFX()
{
    const Vec2 position = Object().Position();
    VFXGenerator::Instance().CreateExplosion(position);
    PlayerCameraController::Instance().SmallExplosionShake(position);
    Show(false);
}

void ExplosiveObstacle::Show(bool visible)
{
    Get<Sprite>()->SetVisible(visible);
    Get<Collider>()->SetEnabled(visible);
}
}
