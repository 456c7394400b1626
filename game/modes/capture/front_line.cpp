#include "game/modes/capture/front_line.h"

#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_color.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/modes/framework/difficulty_factors.h"

namespace Korvane {
namespace {
using enum Equipment;

// One value for each difficulty, from `Easy` to `HellsHighway`. The enemy gets an HMGV for this many killed soldiers, an IFV for this
// many destroyed HMGVs, and a giant for this many killed zombies.
constexpr int HMGVKillCounts[] = {40, 40, 40, 40, 30, 25, 25}, IFVKillCounts[] = {3, 3, 3, 3, 2, 2, 2};
constexpr int GiantKillCounts[] = {6, 6, 5, 4, 3, 2, 2}, GiantStumbleResistance[] = {0, 20, 40, 60, 80, 100, 100};

constexpr float AllyToughnessFactor = 0.5f;    // multiplies the health and armor of soldiers who fight against zombies
constexpr float ZombieHealthFactor = 8;        // multiplies the health that soldiers of the same army would have
constexpr float ZombieSpeed = 0.3f, ZombieDamage = 80;

/// The weapons of soldiers: one list for each weapon level of their army.
const std::vector<std::vector<Equipment>> Weapons = {
    {Weapon_Glock17, Weapon_Beretta92},
    {Weapon_Glock17, Weapon_Beretta92, Weapon_M45A1, Weapon_USP},
    {Weapon_Glock17, Weapon_USP, Weapon_ColtPython, Weapon_MP443},
    {Weapon_M45A1, Weapon_ColtPython, Weapon_MP5, Weapon_MPX},
    {Weapon_MP5, Weapon_MPX, Weapon_Colt9mmSMG, Weapon_DesertEagle, Weapon_Ultimax, Weapon_SuperShorty},
    {Weapon_Colt9mmSMG, Weapon_Spas12, Weapon_DesertEagle, Weapon_MK18, Weapon_Mini14, Weapon_Ultimax},
    {Weapon_MP7, Weapon_ArmselStriker, Weapon_DesertEagle, Weapon_MK18, Weapon_AKS74U, Weapon_Ultimax, Weapon_RPK, Weapon_Mini14,
     Weapon_RFB},
    {Weapon_MP7, Weapon_ArmselStriker, Weapon_DesertEagle, Weapon_M500, Weapon_MK18, Weapon_AKS74U, Weapon_AK47, Weapon_RPK, Weapon_RFB,
     Weapon_SVD},
    {Weapon_MP7, Weapon_P90, Weapon_ArmselStriker, Weapon_BenelliM4, Weapon_DesertEagle, Weapon_M500, Weapon_AK47, Weapon_SCARL, Weapon_K2,
     Weapon_RPK, Weapon_HK21, Weapon_SVD},
    {Weapon_P90, Weapon_UMP45, Weapon_BenelliM4, Weapon_USAS12, Weapon_M500, Weapon_SCARL, Weapon_HK21, Weapon_SVD, Weapon_MK14},
    {Weapon_UMP45, Weapon_MP9, Weapon_USAS12, Weapon_M500, Weapon_AN94, Weapon_ASVAL, Weapon_M249, Weapon_MK14},
};
constexpr size_t FirstLevelWithTAR21 = 9;    // index in `Weapons`; only in `FrontLineZ`

/// Low difficulties weaken the weapons of computer-controlled units. Switches this off for an ally, who is there to help the players.
void KeepWeaponStrengthOnLowDifficulty(BaseCharacterController& ally) { ally.m_AdjustWeaponHandlingByDifficulty = false; }
}

// The battle against soldiers and vehicles.

void FrontLine::OnAwake()
{
    TarvexModeBase::OnAwake();
    m_Weapons = Weapons;
    m_SpawnEnemyHMGVKillCount = ByDifficultyOr(m_SpawnEnemyHMGVKillCount, HMGVKillCounts);
    m_SpawnEnemyIFVKillCount = ByDifficultyOr(m_SpawnEnemyIFVKillCount, IFVKillCounts);
}

BaseCharacterController& FrontLine::SpawnUnitConcrete(UnitTeam team, Vec2 position)
{
    auto unit = DescribeSoldier(team, position);
    Units::MaybePossessAtHalloween(unit);
    return Units::SpawnHumanoid(unit);
}

void FrontLine::HandleUnitDead(UnitTeam team)
{
    TarvexModeBase::HandleUnitDead(team);
    // The enemy gets one HMGV for every `m_SpawnEnemyHMGVKillCount` of its soldiers that were killed.
    if (team == UnitTeam::Enemy && EnemyUnitKilled() % m_SpawnEnemyHMGVKillCount == 0)
        SpawnVehicle(UnitTeam::Enemy, FieldUnit::HMGV, GetEnemySpawnPosition());
}

void FrontLine::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    TarvexModeBase::HandleFieldUnitDead(unit, team);
    if (unit != FieldUnit::HMGV || team != UnitTeam::Enemy)
        return;
    ++m_DestroyedEnemyHMGVs;
    const int lossesPerIFV = m_SpawnEnemyIFVKillCount;    // the enemy gets one IFV for this many destroyed HMGVs
    if (m_DestroyedEnemyHMGVs % lossesPerIFV == 0)
        SpawnVehicle(UnitTeam::Enemy, FieldUnit::IFV, GetEnemySpawnPosition());
}

/// Sends a vehicle against the players if the enemy holds at most half of the flags.
void FrontLine::OnAllyCapturePointCapture()
{
    if (CountCapturePoints(CaptureState::Enemy) > static_cast<int>(CapturePoints().size()) / 2)
        return;
    const auto vehicle = GlobalData::Difficulty <= Difficulty::Normal ? FieldUnit::HMGV : FieldUnit::IFV;
    SpawnVehicle(UnitTeam::Enemy, vehicle, GetEnemySpawnPosition());
}

// The battle against zombies.

void FrontLineZ::OnAwake()
{
    TarvexModeBase::OnAwake();
    m_Weapons = Weapons;
    for (size_t level = FirstLevelWithTAR21; level < m_Weapons.size(); ++level)
        m_Weapons[level].push_back(Weapon_TAR21);
    m_SpawnGiantZombieKillCount = ByDifficultyOr(m_SpawnGiantZombieKillCount, GiantKillCounts);
}

Ref<BaseCharacterController> FrontLineZ::SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 position)
{
    if (team == UnitTeam::Enemy)
        return nullptr;    // zombies have no gunners
    const auto spawned = TarvexModeBase::SpawnGunner(team, gunner, position);
    KeepWeaponStrengthOnLowDifficulty(*spawned);
    return spawned;
}

VehicleBase& FrontLineZ::SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position)
{
    auto& spawned = TarvexModeBase::SpawnVehicle(team, vehicle, position);
    KeepWeaponStrengthOnLowDifficulty(spawned);
    return spawned;
}

void FrontLineZ::SpawnStartingSoldier(UnitTeam team, Vec2 position)
{
    if (team == UnitTeam::Ally)    // the enemies are zombies, and no soldiers guard their flags
        TarvexModeBase::SpawnStartingSoldier(team, position);
}

/// Spawns a zombie for the enemy's team, or a soldier for the players' team.
BaseCharacterController& FrontLineZ::SpawnUnitConcrete(UnitTeam team, Vec2 position)
{
    if (team == UnitTeam::Enemy)
        return SpawnZombie(position);
    auto soldier = DescribeSoldier(team, position, AllyToughnessFactor);
    soldier.DropsPresentsAtChristmas = false;    // at Christmas, only the zombies drop presents
    auto& spawned = Units::SpawnHumanoid(soldier);
    KeepWeaponStrengthOnLowDifficulty(spawned);
    return spawned;
}

BaseCharacterController& FrontLineZ::SpawnZombie(Vec2 position)
{
    auto unit = Units::Zombie(position);
    unit.RunsToFarTargets = true;
    const float soldierHealth = WarShopManager::Instance().UnitData(UnitTeam::Enemy).HP();    // rises during the match
    unit.Health = Scaled::TeamToughness(soldierHealth * ZombieHealthFactor);
    unit.MoveSpeed = Scaled::Speed(ZombieSpeed);
    unit.UnitColor = UnitColor::EnemyUnitColor;
    unit.Damage = ZombieDamage;
    Units::MaybePossessAtHalloween(unit);
    return Units::SpawnHumanoid(unit);
}

void FrontLineZ::SpawnGiantZombie()
{
    const auto& design = FieldUnits::DesignOf(FieldUnit::GiantZombie);
    auto unit = Units::GiantZombie(GetEnemySpawnPosition(), Scaled::ToughnessTimesPlayers(design.Health), Scaled::Speed(design.MoveSpeed));
    unit.RunsToFarTargets = true;
    unit.StumbleResistance = ByDifficulty(GiantStumbleResistance);
    auto& giant = Units::SpawnHumanoid(unit);
    WhenDead(giant, *this, [this] { HandleFieldUnitDead(FieldUnit::GiantZombie, UnitTeam::Enemy); });
}

void FrontLineZ::HandleUnitDead(UnitTeam team)
{
    TarvexModeBase::HandleUnitDead(team);
    // One giant comes for every `m_SpawnGiantZombieKillCount` killed zombies.
    if (team == UnitTeam::Enemy && EnemyUnitKilled() % m_SpawnGiantZombieKillCount == 0)
        SpawnGiantZombie();
}

/// Sends a zombie against the players or, from the difficulty `Hard` on, a giant.
void FrontLineZ::OnAllyCapturePointCapture()
{
    if (GlobalData::Difficulty <= Difficulty::Normal)
        SpawnUnit(UnitTeam::Enemy, GetEnemySpawnPosition());
    else
        SpawnGiantZombie();
}
}
