#include "game/modes/capture/front_line.h"

#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_color.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/modes/framework/difficulty_factors.h"

namespace Korvane {
namespace {
using enum Equipment;

// From `Easy` to `HellsHighway`.
constexpr int HMGVKillCounts[] = {40, 40, 40, 40, 30, 25, 25}, IFVKillCounts[] = {3, 3, 3, 3, 2, 2, 2};
constexpr int GiantKillCounts[] = {6, 6, 5, 4, 3, 2, 2}, GiantStumbleResistance[] = {0, 20, 40, 60, 80, 100, 100};

constexpr float AgainstTheDead = 0.5f;    // what soldiers need there, as a share of the usual
constexpr float ZombieToughness = 8, ZombieSpeed = 0.3f, ZombieDamage = 80;

/// By weapon level.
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
constexpr size_t FirstTavorLevel = 9;    // only against the dead

/// On the first difficulties everybody handles his weapon worse. Against the dead that would hit only the friends: they have none.
void ShootAsOnHard(BaseCharacterController& ally) { ally.m_AdjustWeaponHandlingByDifficulty = GlobalData::Difficulty >= Difficulty::Hard; }
}

// Men and armour.

void FrontLine::OnAwake()
{
    TarvexModeBase::OnAwake();
    m_Weapons = Weapons;
    m_SpawnEnemyHMGVKillCount = ByDifficultyOr(m_SpawnEnemyHMGVKillCount, HMGVKillCounts);
    m_SpawnEnemyIFVKillCount = ByDifficultyOr(m_SpawnEnemyIFVKillCount, IFVKillCounts);
}

BaseCharacterController& FrontLine::SpawnUnitConcrete(UnitTeam team, Vec2 place)
{
    auto unit = DescribeSoldier(team, place);
    Units::MaybePossess(unit);
    return Units::SpawnSoldier(unit);
}

void FrontLine::HandleUnitDead(UnitTeam team)
{
    TarvexModeBase::HandleUnitDead(team);
    if (team == UnitTeam::Enemy && EnemyUnitKilled() % m_SpawnEnemyHMGVKillCount == 0)
        SpawnVehicle(UnitTeam::Enemy, FieldUnit::HMGV, GetEnemySpawnPosition());
}

void FrontLine::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    TarvexModeBase::HandleFieldUnitDead(unit, team);
    if (unit == FieldUnit::HMGV && team == UnitTeam::Enemy && ++m_LostHMGVs % m_SpawnEnemyIFVKillCount == 0)
        SpawnVehicle(UnitTeam::Enemy, FieldUnit::IFV, GetEnemySpawnPosition());
}

/// From the middle of the way on, armour answers.
void FrontLine::OnAllyCapturePointCapture()
{
    if (CountCapturePoints(CaptureState::Enemy) <= static_cast<int>(CapturePoints().size()) / 2)
        SpawnVehicle(UnitTeam::Enemy, GlobalData::Difficulty <= Difficulty::Normal ? FieldUnit::HMGV : FieldUnit::IFV,
                     GetEnemySpawnPosition());
}

// The dead.

void FrontLineZ::OnAwake()
{
    TarvexModeBase::OnAwake();
    m_Weapons = Weapons;
    for (size_t level = FirstTavorLevel; level < m_Weapons.size(); ++level)
        m_Weapons[level].push_back(Weapon_TAR21);
    m_SpawnGiantZombieKillCount = ByDifficultyOr(m_SpawnGiantZombieKillCount, GiantKillCounts);
}

void FrontLineZ::SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 place)
{
    if (team == UnitTeam::Enemy)
        return;
    TarvexModeBase::SpawnGunner(team, gunner, place);
    ShootAsOnHard(*InGameUnitManager::Instance().SpawnedAllies().back());
}

VehicleBase& FrontLineZ::SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place)
{
    auto& spawned = TarvexModeBase::SpawnVehicle(team, vehicle, place);
    ShootAsOnHard(spawned);
    return spawned;
}

void FrontLineZ::SpawnStartingSoldier(UnitTeam team, Vec2 place)
{
    if (team == UnitTeam::Ally)
        TarvexModeBase::SpawnStartingSoldier(team, place);
}

BaseCharacterController& FrontLineZ::SpawnUnitConcrete(UnitTeam team, Vec2 place)
{
    if (team == UnitTeam::Enemy)
        return SpawnZombie(place);
    auto soldier = DescribeSoldier(team, place, AgainstTheDead);
    soldier.BringsGifts = false;
    auto& spawned = Units::SpawnSoldier(soldier);
    ShootAsOnHard(spawned);
    return spawned;
}

BaseCharacterController& FrontLineZ::SpawnZombie(Vec2 place)
{
    auto unit = Units::Zombie(place);
    unit.HurriesFromAfar = true;
    unit.Health = Scaled::Toughness(WarShopManager::Instance().UnitData(UnitTeam::Enemy).HP() * ZombieToughness);
    unit.MoveSpeed = Scaled::Speed(ZombieSpeed);
    unit.UnitColor = UnitColor::EnemyUnitColor;
    unit.Damage = ZombieDamage;
    Units::MaybePossess(unit);
    return Units::SpawnSoldier(unit);
}

void FrontLineZ::SpawnGiantZombie()
{
    const auto& design = FieldUnits::DesignOf(FieldUnit::GiantZombie);
    auto unit = Units::GiantZombie(GetEnemySpawnPosition(), Scaled::BossToughness(design.Health), Scaled::Speed(design.MoveSpeed));
    unit.HurriesFromAfar = true;
    unit.StumbleResistance = ByDifficultyOr(0, GiantStumbleResistance);
    WhenDead(Units::SpawnSoldier(unit), *this, [this] { HandleFieldUnitDead(FieldUnit::GiantZombie, UnitTeam::Enemy); });
}

void FrontLineZ::HandleUnitDead(UnitTeam team)
{
    TarvexModeBase::HandleUnitDead(team);
    if (team == UnitTeam::Enemy && EnemyUnitKilled() % m_SpawnGiantZombieKillCount == 0)
        SpawnGiantZombie();
}

void FrontLineZ::OnAllyCapturePointCapture()
{
    if (GlobalData::Difficulty <= Difficulty::Normal)
        SpawnUnit(UnitTeam::Enemy, GetEnemySpawnPosition());
    else
        SpawnGiantZombie();
}
}
