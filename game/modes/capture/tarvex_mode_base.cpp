#include "game/modes/capture/tarvex_mode_base.h"

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/kinds/items.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr int MaxUnits = 10;              // alive at once, on each side
constexpr int EnemiesPerUpgrade = 20;     // the enemy's army gets stronger each time it has spawned this many soldiers
constexpr int PointsPerFlag = 50;         // strategy points after a capture, for each flag that the players hold
constexpr int PointsPerKill = 1;          // strategy points for an enemy soldier or gunner
constexpr float FlagBonusInterval = 1;    // seconds; each time, every flag that the players hold brings one strategy point

constexpr TarvexModeUnitDataType SoldierLevels[] = {TarvexModeUnitDataType::HP, TarvexModeUnitDataType::AP,
                                                    TarvexModeUnitDataType::MoveSpeed, TarvexModeUnitDataType::SpawnRate,
                                                    TarvexModeUnitDataType::WeaponLevel};

/// Returns the damage of a vehicle's gun before its army's fire power multiplies it.
float GetBasicGunDamage(FieldUnit vehicle)
{
    switch (vehicle) {
    case FieldUnit::IFV: return 100;
    case FieldUnit::LightGunship: return 20;
    default: return 60;
    }
}

void AddSharedStrategyPoints(int points) { WarShopManager::Instance().AddSharedStrategyPoints(points); }
}

void TarvexModeBase::OnAwake()
{
    CaptureMode::OnAwake();
    m_OriginalCabinetReuseTime = m_ResupplyCabinetReuseTime;
    Receive("IncreasePlayerUpgradeLevel", &TarvexModeBase::IncreasePlayerUpgradeLevel, From::Master);
    Receive("TarvexModeSupply", &TarvexModeBase::TarvexModeSupply, From::Master);
}

void TarvexModeBase::OnGameStart()
{
    m_RespawnNearByBase = true;    // from now on, players respawn at a flag that they have captured
    if (!IsMaster())
        return;
    WarShopManager::Instance().OnPurchased().Add(this, &TarvexModeBase::HandleWarShopPurchase);
    Start(CoGiveCapturePointBonus());    // strategy points for each flag that the players hold
    SpawnStartingUnits();                // the garrisons of the flags
    Start(CoSpawnUnits(UnitTeam::Enemy));
    Start(CoSpawnUnits(UnitTeam::Ally));
}

/// Returns the start of the level until the battle begins. From then on, returns the position of the captured flag that is nearest to
/// the local player, or still the start if no flag is captured.
Vec2 TarvexModeBase::GetPlayerSpawnPoint(int) const
{
    const Vec2 start = m_PlayerSpawnPoints.front()->Position();
    const auto player = PlayerController::Instance();
    const bool hasBattleBegun = m_RespawnNearByBase;
    if (!hasBattleBegun || !player)
        return start;
    std::optional<Vec2> nearest;
    for (const auto& point : CapturePoints()) {
        const Vec2 position = point->Object().Position();
        const bool isNearer = !nearest || player->GetDistance(position) < player->GetDistance(*nearest);
        if (point->CaptureState() == CaptureState::Ally && isNearer)
            nearest = position;
    }
    return nearest.value_or(start);
}

/// For a captured flag, gives the players score, and strategy points for each flag that they now hold. Makes the enemy's army stronger. The
/// last flag wins the match.
void TarvexModeBase::HandleCapturePoint(CapturePoint& point)
{
    if (point.CaptureState() != CaptureState::Ally)
        return;
    UpdateObjectiveText();
    if (CountCapturePoints(CaptureState::Enemy) == 0) {
        GameClear();
        return;
    }
    OnAllyCapturePointCapture();    // the mode may send an additional enemy
    IncreaseEnemyLevels();
    AddSharedStrategyPoints(PointsPerFlag * CountCapturePoints(CaptureState::Ally));
    GiveCaptureScore();
    Send("SyncCaptured", To::All);    // plays a sound
}

Routine TarvexModeBase::CoGiveCapturePointBonus()
{
    while (true) {
        co_await Seconds(FlagBonusInterval);
        AddSharedStrategyPoints(CountCapturePoints(CaptureState::Ally));
    }
}

/// Spawns soldiers of this team until the match is won, as long as fewer than `MaxUnits` of them are alive. The enemy's army
/// gets stronger each time it has spawned `EnemiesPerUpgrade` soldiers.
Routine TarvexModeBase::CoSpawnUnits(UnitTeam team)
{
    const auto& army = WarShopManager::Instance().UnitData(team);
    int& alive = m_AliveUnits[IndexOf(team)];
    int spawned = 0;
    while (!IsCleared()) {
        if (alive < MaxUnits) {
            CountWhileAlive(alive, SpawnUnit(team, GetSpawnPosition(team)), *this);
            ++spawned;
            if (team == UnitTeam::Enemy && spawned % EnemiesPerUpgrade == 0)
                IncreaseEnemyLevels();
        }
        const float secondsBetweenSoldiers = army.SpawnRate();
        co_await Seconds(secondsBetweenSoldiers);
    }
}

/// Raises the levels of the enemy's army. Soldiers that are already in the battle don't change.
void TarvexModeBase::IncreaseEnemyLevels()
{
    for (const auto type : SoldierLevels)
        WarShopManager::Instance().UnitData(UnitTeam::Enemy).IncreaseLevel(type);
}

/// Returns the spawn data of a soldier, with the values that the team's army has reached. `toughnessFactor` multiplies health and armor.
UnitSpawnData TarvexModeBase::DescribeSoldier(UnitTeam team, Vec2 position, float toughnessFactor) const
{
    const auto& army = WarShopManager::Instance().UnitData(team);
    auto unit = Units::Soldier(team, position);
    unit.Health = Scaled::TeamToughness(army.HP() * toughnessFactor);
    unit.Armor = Scaled::TeamToughness(army.AP() * toughnessFactor);
    unit.MaxArmor = TarvexModeUnitSpawnData::MaxAP();    // limit for repairs; ignored if `Armor` is higher
    unit.MoveSpeed = Scaled::Speed(army.MoveSpeed());
    unit.RunsToFarTargets = true;
    unit.Weapon = Random::Pick(m_Weapons.at(static_cast<size_t>(army.WeaponLevel())));
    return unit;
}

BaseCharacterController& TarvexModeBase::SpawnUnit(UnitTeam team, Vec2 position)
{
    auto& unit = SpawnUnitConcrete(team, position);
    WhenDead(unit, *this, [this, team] { HandleUnitDead(team); });
    return unit;
}

void TarvexModeBase::HandleUnitDead(UnitTeam team)
{
    CaptureMode::HandleUnitDead(team);
    if (team == UnitTeam::Enemy)
        AddSharedStrategyPoints(PointsPerKill);
}

/// Gives strategy points for a dead enemy, as many as the score for it. After the loss of an allied vehicle, the war shop can sell another
/// one of its kind.
void TarvexModeBase::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    CaptureMode::HandleFieldUnitDead(unit, team);
    if (team == UnitTeam::Enemy)
        AddSharedStrategyPoints(FieldUnits::DesignOf(unit).KillBounty.Score);
    else if (!FieldUnits::IsGunner(unit))
        WarShopManager::Instance().RemoveDeployedVehicle(unit);
}

void TarvexModeBase::Equip(UnitSpawnData& unit, FieldUnit gunner) const
{
    unit.Weapon = gunner == FieldUnit::MGGunner ? Equipment::Weapon_M249 : Equipment::Weapon_RPG7;
    unit.RandomAttachments = gunner == FieldUnit::MGGunner ? AttachmentChoice::Random : AttachmentChoice::None;
}

float TarvexModeBase::GetVehicleHealthFactor(UnitTeam team) const { return WarShopManager::Instance().UnitData(team).VehicleEndurance(); }

VehicleBase& TarvexModeBase::SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position)
{
    auto& shop = WarShopManager::Instance();
    auto& spawned = CaptureMode::SpawnVehicle(team, vehicle, position);
    spawned.CurrentWeapon()->m_Damage = GetBasicGunDamage(vehicle) * shop.UnitData(team).VehicleFirePower();
    if (team == UnitTeam::Ally)
        shop.AddDeployedVehicle(vehicle);    // the shop sells no second one while this one is in the battle
    return spawned;
}
}
