// The effects of the two current rules on the local player and on new enemies, and the support from the air.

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
#include "game/weapons/weapon_base.h"

namespace Korvane {
using enum TRMMutation;

namespace {
constexpr float MegaHealPoints = 20;          // health points that are restored in each interval
constexpr float MegaHealInterval = 0.1f;      // seconds
constexpr float EnemyMegaHealSeconds = 20;    // then the healing ends; otherwise weak weapons could never kill the enemy
constexpr float MoveSpeedFactor = 5, DamageFactor = 4;
constexpr float ShortRange = 7.5f;    // units
constexpr float SlowTimeScale = 0.5f, FastTimeScale = 1.5f;

constexpr float HalfPause = 2.5f;      // seconds; half of the pause between two attack planes, or between two salvos of missiles
constexpr Vec2 PlaneOffset{-20, 9};    // from the player to where an attack plane appears
constexpr int MissilesPerSalvo = 5;
constexpr float MissileInterval = 0.25f;    // seconds
constexpr float MissileHeight = 30;         // units above the player
constexpr float MissileDistance = 10;       // units between the targets of two missiles
constexpr float GunshipHeight = 20;         // units above the player
constexpr float GunshipHealth = 1000, GunshipAttackDistance = 15, GunshipDamage = 35;
constexpr float GunshipSpeed = 0.3f;    // 1 is 10 units a second

Ref<AutoHeal> AddMegaHeal(SceneObject& object)
{
    const auto heal = object.Add<AutoHeal>();
    heal->m_Amount = MegaHealPoints;
    heal->m_Duration = MegaHealInterval;
    return heal;
}

void ExplodeCorpse(const SceneObject& corpse)
{
    constexpr int NoAttacker = 0;
    auto& grenade = *NetworkObjects::Create("ThrowingExplosiveGrenade", corpse.Position()).Get<Weapon::ThrowingGrenade>();
    grenade.Arm(NoAttacker, GameSettings::GrenadeFragDamage, GameSettings::GrenadeFragExplosionRadius);
    grenade.Explode();
}
}

/// Applies the current rules to the local player, at the start of a wave and after a respawn. Undoes the rules of the previous wave.
void TotallyRandomMess::ApplyRulesToPlayer()
{
    auto& player = *PlayerController::Instance();
    EndMegaHeal();
    m_PlayerMegaHeal = HasRule(Rule_MegaHeal) ? AddMegaHeal(player.Object()) : nullptr;
    player.Supplies().m_ConsumeGrenade = !HasRule(Rule_Bomberman);
    player.m_MoveSpeed = m_OriginalPlayerMoveSpeed * (HasRule(Rule_GottaGoFast) ? MoveSpeedFactor : 1);
    const auto gravity = HasRule(Rule_OnTheMoon) ? EnvironmentGravityType::Moon : EnvironmentGravityType::Default;
    InGameEnvironmentManager::Instance().ChangeGravityType(gravity);
    InGameManager::Instance().SetWorldTimeScale(GetTimeScale());
    RestoreWeaponRanges();
    for (auto* weapon : player.Weapons()) {
        weapon->m_ConsumeAmmo = !HasRule(Rule_InfinitePower);
        weapon->m_DamageMultiplier = HasRule(Rule_QuadDamage) ? DamageFactor : 1;
        if (HasRule(Rule_ZeroingFire))
            ShortenRange(*weapon);
    }
}

/// Returns how fast the game runs under the current rules; 1 is the usual speed.
float TotallyRandomMess::GetTimeScale() const
{
    if (HasRule(Rule_Matrix))
        return SlowTimeScale;
    return HasRule(Rule_HyperSpeed) ? FastTimeScale : 1;
}

/// Gives a weapon a short range until the next call of `RestoreWeaponRanges`.
void TotallyRandomMess::ShortenRange(Weapon::WeaponBase& weapon)
{
    m_OriginalWeaponRanges.emplace_back(weapon, weapon.m_Range);
    weapon.m_Range = ShortRange;
}

/// Undoes all calls of `ShortenRange`.
void TotallyRandomMess::RestoreWeaponRanges()
{
    for (const auto& [weapon, originalRange] : m_OriginalWeaponRanges) {
        if (weapon)
            weapon->m_Range = originalRange;
    }
    m_OriginalWeaponRanges.clear();
}

void TotallyRandomMess::EndMegaHeal()
{
    if (m_PlayerMegaHeal)
        m_PlayerMegaHeal->Remove();
    m_PlayerMegaHeal = nullptr;
}

void TotallyRandomMess::OnDisable()
{
    if (InGameEnvironmentManager::HasInstance())
        InGameEnvironmentManager::Instance().ChangeGravityType(EnvironmentGravityType::Default);
}

/// Applies the current rules to a new enemy.
void TotallyRandomMess::OnUnitSpawned(HumanoidCharacterController& enemy)
{
    // The armor bar above the enemy is full at `UsualMaxArmor` points, or at more if the enemy wears more.
    enemy.Armor()->SetMaxValue(std::max(enemy.Armor()->MaxValue(), Units::UsualMaxArmor));
    if (HasRule(Rule_Bombardment))
        WhenDead(enemy, *this, [corpse = Ref(enemy.Object())] { ExplodeCorpse(*corpse); });
    if (HasRule(Rule_MegaHeal))
        AddMegaHealToEnemy(enemy);
    if (HasRule(Rule_GottaGoFast))
        enemy.SetMoveSpeed(enemy.m_MoveSpeed * MoveSpeedFactor);
    if (HasRule(Rule_Invisibility))
        enemy.HitVFX().SetOriginalSpriteColor(enemy.HitVFX().OriginalSpriteColor().WithAlpha(0));
}

/// Heals the enemy for some time, but not forever, because weak weapons could never kill the enemy then.
void TotallyRandomMess::AddMegaHealToEnemy(HumanoidCharacterController& enemy)
{
    const auto endMegaHeal = [heal = AddMegaHeal(enemy.Object())] {
        if (heal)
            heal->Remove();
    };
    WhenDead(enemy, *this, endMegaHeal);
    CallLater(EnemyMegaHealSeconds, endMegaHeal);
}

// Support from the air. Only the master calls these functions.

/// Starts the support that the current rules give the players. `StopAlliedSupport` ends it.
void TotallyRandomMess::StartAlliedSupport()
{
    if (HasRule(Rule_CloseAirSupport))    // attack planes
        m_CoCloseAirSupport = Start(CoCloseAirSupport());
    if (HasRule(Rule_RainingRockets))
        m_CoRainingRockets = Start(CoSpawnRainingRockets());
    if (HasRule(Rule_AirSupport))    // a gunship
        m_AllyGunship = SpawnAllyLightGunship();
}

void TotallyRandomMess::StopAlliedSupport()
{
    m_CoCloseAirSupport.Stop();
    m_CoRainingRockets.Stop();
    if (m_AllyGunship && m_AllyGunship->Health().Alive())
        m_AllyGunship->Retreat();
    m_AllyGunship = nullptr;
}

AerialVehicleCharacterController& TotallyRandomMess::SpawnAllyLightGunship()
{
    const Vec2 position = PlayerController::Instance()->Object().Position() + Vec2{0, GunshipHeight};
    auto unit = Units::Vehicle(UnitTeam::Ally, "LightGunship", position, GunshipHealth, Scaled::AttackDistance(GunshipAttackDistance),
                               Scaled::VehicleSpeed(GunshipSpeed));
    unit.Damage = GunshipDamage;
    return *Units::SpawnVehicle(unit).Get<AerialVehicleCharacterController>();
}

/// Sends attack planes that help the players, one after another. They appear near the master's player.
Routine TotallyRandomMess::CoCloseAirSupport()
{
    while (true) {
        co_await Seconds(HalfPause);
        NetworkObjects::Create("A10", PlayerController::Instance()->Object().Position() + PlaneOffset);
        co_await Seconds(HalfPause);
    }
}

/// Fires salvos of missiles at the ground around the master's player, to help the players.
Routine TotallyRandomMess::CoSpawnRainingRockets()
{
    while (true) {
        co_await Seconds(HalfPause);
        for (int i = 0; i < MissilesPerSalvo; ++i) {
            const Vec2 playerPosition = PlayerController::Instance()->Object().Position();
            const int missilesFromMiddle = i - MissilesPerSalvo / 2;    // negative on the left
            const Vec2 targetOffset{MissileDistance * static_cast<float>(missilesFromMiddle), 0};
            auto& missile = NetworkObjects::Create("CruiseMissile", playerPosition + Vec2{0, MissileHeight});
            missile.Get<Weapon::GuidedMissile>()->m_Destination = playerPosition + targetOffset;
            co_await Seconds(MissileInterval);
        }
        co_await Seconds(HalfPause);
    }
}
}
