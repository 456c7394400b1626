#include "game/weapons/throwing_grenade.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/ai/unit_interfaces.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/hit_detector.h"
#include "game/characters/player_perk.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/damage_giver.h"

namespace Korvane::Weapon {
namespace {
constexpr float BunkerBusterStep = 0.1f;    // more damage to cover, a level
}

void ThrowingExplosiveGrenade::OnCreate()
{
    Receive("SetGrenadeTypeInternal", &ThrowingExplosiveGrenade::SetGrenadeTypeInternal, From::Master);
    Receive("ExplodeVFX", &ThrowingExplosiveGrenade::ExplodeVFX, From::Master);
}

void ThrowingExplosiveGrenade::OnEnable()
{
    m_Destroyed = false;
    Get<Body>()->SetSimulated(IsMaster());
    if (IsMaster())
        Start(CoBurnFuse());
}

Routine ThrowingExplosiveGrenade::CoBurnFuse()
{
    co_await Seconds(m_AutoDestroy);
    Explode();
}

void ThrowingExplosiveGrenade::SetGrenadeTypeInternal(int16_t grenade)
{
    const auto* item = FindItem(static_cast<Equipment>(grenade));
    if (!item)
        throw Error("Invalid Grenade Type: " + std::to_string(grenade));
    Get<Sprite>()->SetPicture(ItemInHand(*item));
    m_WeaponType = item->Value == Equipment::Grenade_ReactiveArmor ? WeaponType::ReactiveArmor
                   : item->Value == Equipment::Grenade_Offensive   ? WeaponType::OffensiveGrenade
                                                                   : WeaponType::HandGrenade;
}

void ThrowingExplosiveGrenade::Explode()
{
    if (std::exchange(m_Destroyed, true))
        return;
    const auto mode = GameModeBase::Instance();
    const auto thrower = NetworkIdentity::Find(m_AttackerViewID);
    const bool throwsOffBalance = thrower && m_WeaponType == WeaponType::OffensiveGrenade && mode && mode->AllowPerkBonuses() &&
                                  PlayerPerk::Of(thrower->Owner()).HasPrivilege(PerkType::Grenadier);
    const auto player = thrower ? thrower->Get<PlayerController>() : nullptr;
    if (player && m_WeaponType != WeaponType::ReactiveArmor)
        player->SendTo(thrower->Owner(), "SetGrenadeExploded", ViewId());

    const Vec2 center = Object().Position().xy();
    const float bunkerBuster =
        InGameManager::HasInstance() ? static_cast<float>(InGameManager::Instance().GetSkillLevel(Skill::BunkerBuster)) : 0;
    KillReport report;
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_ExplosionRadius, m_HitMask, false)) {
        const float distance = Distance(target->Object().Position().xy(), center);
        float damage = m_Damage * DamageGiver::GetExplosiveDamageDistanceFallOff(m_ExplosionRadius, distance);
        if (target->m_HealthType == HealthType::Obstacle)
            damage += damage * bunkerBuster * BunkerBusterStep;
        target->TakeDamage(m_AttackerViewID, 0, damage, DamageType::Explosive, distance, SpecialDamageType::Generic);
        report.AddIfDead(*target);
        const auto stumbler = throwsOffBalance && target->Alive() ? target->GetRootHealth().Get<IStumbler>() : nullptr;
        if (stumbler)
            stumbler->Stumble();
    }
    report.Raise(m_AttackerViewID, 0, m_WeaponType);
    Send("ExplodeVFX", To::All, Object().Position());
    NetworkObjects::Destroy(Object());
}

void ThrowingExplosiveGrenade::ExplodeVFX(Vec3 position)
{
    if (IsMaster() && InGameEnvironmentManager::HasInstance())
        InGameEnvironmentManager::Instance().OnExplosionSoundResonated().Raise(Object());
    if (const auto camera = PlayerCameraController::Instance())
        camera->SmallExplosionShake(position.xy());
    VFXGenerator::Instance().CreateExplosion(position);
}
}
