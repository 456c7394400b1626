#include "game/modes/capture/tarvex_mode_base.h"

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/kinds/items.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr int UnitLimit = 10;            // alive, of each side
constexpr int EnemyUpgradePoint = 20;    // enemies sent for each of their levels
constexpr int PointsForFlag = 50;        // for each that is held after a capture
constexpr float BonusSeconds = 1;

constexpr TarvexModeUnitDataType SoldierLevels[] = {TarvexModeUnitDataType::HP, TarvexModeUnitDataType::AP,
                                                    TarvexModeUnitDataType::MoveSpeed, TarvexModeUnitDataType::SpawnRate,
                                                    TarvexModeUnitDataType::WeaponLevel};

/// Of the gun that a vehicle has here, before its army counts.
float GetGunDamage(FieldUnit vehicle) { return vehicle == FieldUnit::IFV ? 100 : vehicle == FieldUnit::LightGunship ? 20 : 60; }

void GivePoints(int points) { WarShopManager::Instance().AddStrategyPoints(points); }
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
    m_RespawnNearByBase = true;
    if (!IsMaster())
        return;
    WarShopManager::Instance().OnPurchased().Add(this, &TarvexModeBase::HandleWarShopPurchase);
    Start(CoGiveCapturePointBonus());
    SpawnStartingUnits();
    Start(CoSpawnUnits(UnitTeam::Enemy));
    Start(CoSpawnUnits(UnitTeam::Ally));
}

Vec2 TarvexModeBase::GetPlayerSpawnPoint(int) const
{
    const Vec2 start = m_PlayerSpawnPoints.front()->Position();
    const auto player = PlayerController::Instance();
    if (!m_RespawnNearByBase || !player)
        return start;
    std::optional<Vec2> nearest;
    for (const auto& point : CapturePoints()) {
        const Vec2 place = point->Object().Position();
        if (point->CaptureState() == CaptureState::Ally && (!nearest || player->GetDistance(place) < player->GetDistance(*nearest)))
            nearest = place;
    }
    return nearest.value_or(start);
}

// The flags.

void TarvexModeBase::HandleCapturePoint(CapturePoint& point)
{
    if (point.CaptureState() != CaptureState::Ally)
        return;
    UpdateObjectiveText();
    if (CountCapturePoints(CaptureState::Enemy) == 0) {
        GameClear();
        return;
    }
    OnAllyCapturePointCapture();
    IncreaseEnemyLevels();
    GivePoints(PointsForFlag * CountCapturePoints(CaptureState::Ally));
    GiveCaptureScore();
    Send("SyncCaptured", To::All);
}

Routine TarvexModeBase::CoGiveCapturePointBonus()
{
    while (true) {
        co_await Seconds(BonusSeconds);
        GivePoints(CountCapturePoints(CaptureState::Ally));
    }
}

// The armies.

Routine TarvexModeBase::CoSpawnUnits(UnitTeam team)
{
    const bool isEnemy = team == UnitTeam::Enemy;
    const auto& army = WarShopManager::Instance().UnitData(team);
    int& alive = m_AliveUnits[isEnemy];
    int sent = 0;
    while (!Clear()) {
        if (alive < UnitLimit) {
            CountWhileAlive(alive, SpawnUnit(team, isEnemy ? GetEnemySpawnPosition() : m_AllySpawnPoint->Position()), *this);
            if (isEnemy && ++sent % EnemyUpgradePoint == 0)
                IncreaseEnemyLevels();
        }
        co_await Seconds(army.SpawnRate());
    }
}

void TarvexModeBase::IncreaseEnemyLevels()
{
    for (const auto type : SoldierLevels)
        WarShopManager::Instance().UnitData(UnitTeam::Enemy).IncreaseLevel(type);
}

UnitSpawnData TarvexModeBase::DescribeSoldier(UnitTeam team, Vec2 place, float toughness)
{
    const auto& mode = *Instance().As<TarvexModeBase>();
    const auto& army = WarShopManager::Instance().UnitData(team);
    auto unit = Units::Usual(team, place);
    unit.Health = Scaled::Toughness(army.HP() * toughness);
    unit.Armor = Scaled::Toughness(army.AP() * toughness);
    unit.MaxArmor = TarvexModeUnitSpawnData::MaxAP();
    unit.MoveSpeed = Scaled::Speed(army.MoveSpeed());
    unit.HurriesFromAfar = true;
    unit.Weapon = Random::Pick(mode.m_Weapons.at(static_cast<size_t>(army.WeaponLevel())));
    return unit;
}

BaseCharacterController& TarvexModeBase::SpawnUnit(UnitTeam team, Vec2 place)
{
    auto& unit = SpawnUnitConcrete(team, place);
    WhenDead(unit, *this, [this, team] { HandleUnitDead(team); });
    return unit;
}

void TarvexModeBase::HandleUnitDead(UnitTeam team)
{
    CaptureMode::HandleUnitDead(team);
    if (team == UnitTeam::Enemy)
        GivePoints(1);
}

/// The score that somebody is worth is also what the shop takes for him.
void TarvexModeBase::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    CaptureMode::HandleFieldUnitDead(unit, team);
    if (team == UnitTeam::Enemy)
        GivePoints(FieldUnits::DesignOf(unit).Brings.Score);
    else if (!FieldUnits::IsGunner(unit))
        --WarShopManager::Instance().Deployed(unit);
}

void TarvexModeBase::Equip(UnitSpawnData& unit, FieldUnit gunner) const
{
    unit.Weapon = gunner == FieldUnit::MGGunner ? Equipment::Weapon_M249 : Equipment::Weapon_RPG7;
    unit.Gadgets = gunner == FieldUnit::MGGunner ? GadgetChoice::Random : GadgetChoice::None;
}

float TarvexModeBase::GetVehicleEndurance(UnitTeam team) const { return WarShopManager::Instance().UnitData(team).VehicleEndurance(); }

VehicleBase& TarvexModeBase::SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place)
{
    auto& shop = WarShopManager::Instance();
    auto& spawned = CaptureMode::SpawnVehicle(team, vehicle, place);
    spawned.CurrentWeapon()->m_Damage = GetGunDamage(vehicle) * shop.UnitData(team).VehicleFirePower();
    if (team == UnitTeam::Ally)
        ++shop.Deployed(vehicle);
    return spawned;
}
}
