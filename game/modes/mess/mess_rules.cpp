// What the drawn rules do: to the player at this machine, to the enemies who come meanwhile, and from the sky.

#include "engine/room/network_objects.h"
#include "game/ai/aerial_vehicle_character_controller.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/timed_recovery.h"
#include "game/frame/game_settings.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/mess/totally_random_mess.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/weapons/guided_missile.h"
#include "game/weapons/throwing_grenade.h"

namespace Korvane {
using enum TRMMutation;

namespace {
constexpr float MegaHealPoints = 20, MegaHealSeconds = 0.1f;
constexpr float LeastMaxArmor = 100;        // of enemies: one sees how little most of them wear
constexpr float EnemyMegaHealLasts = 20;    // seconds: whoever can't shoot faster would fight him for ever
constexpr float FastFactor = 5, QuadFactor = 4, ShortRange = 7.5f;
constexpr float SlowMotion = 0.5f, HyperSpeed = 1.5f;
constexpr float SupportPause = 2.5f, MissilePause = 0.25f;    // seconds
constexpr Vec2 PlaneFrom{-20, 9};                             // from the player
constexpr int Missiles = 5;
constexpr float GunshipHeight = 20, GunshipHealth = 1000, GunshipSpeed = 0.3f, GunshipAttackDistance = 15, GunshipDamage = 35;
constexpr float MissileHeight = 30, MissileGap = 10;

Ref<AutoHeal> AddMegaHeal(SceneObject& object)
{
    const auto heal = object.Add<AutoHeal>();
    heal->m_Amount = MegaHealPoints;
    heal->m_Duration = MegaHealSeconds;
    return heal;
}

void Explode(const SceneObject& fallen)
{
    auto& blast = *NetworkObjects::Create("ThrowingExplosiveGrenade", fallen.Position()).Get<Weapon::ThrowingGrenade>();
    blast.Arm(0, GameSettings::GrenadeFragDamage, GameSettings::GrenadeFragExplosionRadius);
    blast.Explode();
}
}

// The player.

void TotallyRandomMess::ApplyRulesToPlayer()
{
    auto& player = *PlayerController::Instance();
    EndMegaHeal();
    m_PlayerMegaHeal = HasRule(Rule_MegaHeal) ? AddMegaHeal(player.Object()) : nullptr;
    player.Supplies().m_ConsumeGrenade = !HasRule(Rule_Bomberman);
    player.m_MoveSpeed = m_OriginalPlayerMoveSpeed * (HasRule(Rule_GottaGoFast) ? FastFactor : 1);
    InGameEnvironmentManager::Instance().ChangeGravityType(HasRule(Rule_OnTheMoon) ? EnvironmentGravityType::Moon
                                                                                   : EnvironmentGravityType::Default);
    InGameManager::Instance().SetWorldTimeScale(HasRule(Rule_Matrix) ? SlowMotion : HasRule(Rule_HyperSpeed) ? HyperSpeed : 1);

    for (const auto& [weapon, range] : std::exchange(m_OriginalWeaponRanges, {})) {
        if (weapon)
            weapon->m_Range = range;
    }
    for (auto* weapon : {player.CurrentWeapon(), player.AltWeapon()}) {
        if (weapon)
            ApplyRulesToWeapon(*weapon);
    }
}

/// With the wave, not only when the next rules hold.
void TotallyRandomMess::EndMegaHeal()
{
    if (const auto heal = std::exchange(m_PlayerMegaHeal, nullptr))
        heal->Remove();
}

void TotallyRandomMess::ApplyRulesToWeapon(Weapon::WeaponBase& weapon)
{
    weapon.m_ConsumeAmmo = !HasRule(Rule_InfinitePower);
    weapon.m_DamageMultiplier = HasRule(Rule_QuadDamage) ? QuadFactor : 1;
    if (HasRule(Rule_ZeroingFire))
        m_OriginalWeaponRanges.emplace_back(weapon, std::exchange(weapon.m_Range, ShortRange));
}

void TotallyRandomMess::OnDisable()
{
    if (InGameEnvironmentManager::HasInstance())
        InGameEnvironmentManager::Instance().ChangeGravityType(EnvironmentGravityType::Default);
}

// His enemies. What they come with stays with them, also under the next rules; only their healing wears off.

void TotallyRandomMess::OnNewcomer(HumanoidCharacterController& enemy)
{
    enemy.Armor()->SetMaxValue(std::max(enemy.Armor()->MaxValue(), LeastMaxArmor));
    if (HasRule(Rule_Bombardment))
        WhenDead(enemy, *this, [fallen = Ref(enemy.Object())] { Explode(*fallen); });
    if (HasRule(Rule_MegaHeal)) {
        const auto end = [heal = AddMegaHeal(enemy.Object())] {
            if (heal)
                heal->Remove();
        };
        WhenDead(enemy, *this, end);
        CallLater(EnemyMegaHealLasts, end);
    }
    if (HasRule(Rule_GottaGoFast))
        enemy.SetMoveSpeed(enemy.m_MoveSpeed * FastFactor);
    if (HasRule(Rule_Invisibility))
        enemy.HitVFX().SetOriginalSpriteColor(enemy.HitVFX().OriginalSpriteColor().WithAlpha(0));
}

// What comes from the sky, on the master.

void TotallyRandomMess::StartSupport()
{
    if (HasRule(Rule_CloseAirSupport))
        m_CoCloseAirSupport = Start(CoCloseAirSupport());
    if (HasRule(Rule_RainingRockets))
        m_CoRainingRockets = Start(CoSpawnRainingRockets());
    if (HasRule(Rule_AirSupport))
        m_AllyGunship = SpawnAllyLightGunship();
}

void TotallyRandomMess::StopSupport()
{
    m_CoCloseAirSupport.Stop();
    m_CoRainingRockets.Stop();
    if (const auto gunship = std::exchange(m_AllyGunship, nullptr); gunship && gunship->Health().Alive())
        gunship->Retreat();
}

AerialVehicleCharacterController& TotallyRandomMess::SpawnAllyLightGunship()
{
    auto unit = Units::Vehicle(UnitTeam::Ally, "LightGunship", PlayerController::Instance()->Object().Position() + Vec2{0, GunshipHeight},
                               GunshipHealth, Scaled::AttackDistance(GunshipAttackDistance), Scaled::VehicleSpeed(GunshipSpeed));
    unit.Damage = GunshipDamage;
    return *Units::SpawnVehicle(unit).Get<AerialVehicleCharacterController>();
}

Routine TotallyRandomMess::CoCloseAirSupport()
{
    while (true) {
        co_await Seconds(SupportPause);
        NetworkObjects::Create("A10", PlayerController::Instance()->Object().Position() + PlaneFrom);
        co_await Seconds(SupportPause);
    }
}

Routine TotallyRandomMess::CoSpawnRainingRockets()
{
    while (true) {
        co_await Seconds(SupportPause);
        for (int i = 0; i < Missiles; ++i) {
            const Vec2 player = PlayerController::Instance()->Object().Position();
            auto& missile = NetworkObjects::Create("CruiseMissile", player + Vec2{0, MissileHeight});
            missile.Get<Weapon::GuidedMissile>()->m_Destination = player + Vec2{MissileGap * static_cast<float>(i - Missiles / 2), 0};
            co_await Seconds(MissilePause);
        }
        co_await Seconds(SupportPause);
    }
}
}
