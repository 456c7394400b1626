#include "game/modes/stronghold/stronghold_forces.h"

#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/timed_recovery.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/field_units.h"
#include "game/player/player_controller.h"

namespace Korvane {
using enum StrongholdCommand;

namespace {
constexpr float HQHealth = 5000;
constexpr float SentryAttackDistance = 18, RocketAttackDistance = 20, GunnerAttackDistance = 17;    // units
constexpr float FullRepair = 10000;    // armor points; more than any gunner has
constexpr float SoldierToughness = 100, AntiTankToughness = 150, SoldierSpeed = 0.3f;

// Indices in `CommandFacts::Numbers`.
constexpr size_t OnlyValueIndex = 0;                 // of upgrades that have only one number
constexpr size_t HealthValue = 0, ArmorValue = 1;    // of upgrades for units and buildings; only gunners have armor
}

/// The values of a unit without upgrades.
struct StrongholdForces::Design {
    StrongholdCommand Upgrade;
    float Health, Damage;
    float RepairPerSecond;    // health points
    float RepairDistance;     // units; repaired only while a player is within this distance; 0: always
};
const StrongholdForces::Design StrongholdForces::Designs[] = {
    {UpgradeBarricade, 4000, 0, 50, 5},
    {UpgradeSentryGun, 1500, 20, 25, 5},
    {UpgradeRocketSentryGun, 7500, 300, 50, 10},
    {UpgradeMachineGunner, 300, 20, 0, 0},
};

void StrongholdForces::OnStart() { m_HQ->Health().Initialize(m_HQ.Get(), HQHealth); }

int StrongholdForces::Level(StrongholdCommand command) const
{
    const auto level = m_CommandLevels.find(command);
    return level == m_CommandLevels.end() ? 0 : level->second;
}

float StrongholdForces::GetUpgradeBonus(StrongholdCommand command, size_t valueIndex) const
{
    return static_cast<float>(Level(command)) * FactsOf(command).Numbers[valueIndex];
}

/// Sets the maximum health, the health regained in each second, the armor and the damage of a unit or building for the current level of its
/// upgrade.
void StrongholdForces::ApplyUpgrades(Kind kind, BaseCharacterController& unit) const
{
    const bool isGunner = kind == MachineGunner;
    // Indices in `CommandFacts::Numbers`. Upgrades of gunners also improve the armor, whose value comes before these two.
    const size_t repairValue = isGunner ? 2 : 1;
    const size_t damageValue = isGunner ? 3 : 2;

    const auto& design = Designs[kind];
    unit.Health().SetMaxValue(design.Health + GetUpgradeBonus(design.Upgrade, HealthValue));
    auto& autoHeal = *unit.Object().GetOrAdd<AutoHeal>();
    autoHeal.m_Amount = design.RepairPerSecond + GetUpgradeBonus(design.Upgrade, repairValue);
    autoHeal.m_Distance = design.RepairDistance;
    autoHeal.m_OnlyWhenNearByThePlayer = design.RepairDistance > 0;    // 0: repaired wherever the players are
    if (isGunner)                                                      // without upgrades, gunners have as much armor as health
        unit.Armor()->SetMaxValue(design.Health + GetUpgradeBonus(design.Upgrade, ArmorValue));
    const float damageBonus = GetUpgradeBonus(design.Upgrade, damageValue) / 100;    // percent, unlike the other values
    if (const auto weapon = unit.CurrentWeapon())
        weapon->m_Damage = design.Damage * (1 + damageBonus);
}

/// Adds a new unit to `m_Units` until it dies, with the current upgrades and full health.
void StrongholdForces::AddUnit(Kind kind, BaseCharacterController& unit)
{
    ApplyUpgrades(kind, unit);
    unit.Health().Heal(unit.ViewId(), unit.Health().MaxValue(), HealthHealType::Regeneration);
    m_Units[kind].emplace_back(unit);
    WhenDead(unit, *this, [this, kind, unit = Ref(unit)] { std::erase(m_Units[kind], unit); });
}

BaseCharacterController& StrongholdForces::CreateBarricade(Vec2 position)
{
    auto& barricade = InGameUnitManager::Instance().SpawnAlly("AllyBarricade", position);
    barricade.Object().SetRotation(Mirrored);    // it faces the enemy
    barricade.Health().Initialize(&barricade, Designs[Barricade].Health);
    AddUnit(Barricade, barricade);
    return barricade;
}

VehicleBase& StrongholdForces::CreateGun(Kind kind, const char* name, float attackDistance, Vec2 position)
{
    const auto unit = Units::Vehicle(UnitTeam::Ally, name, position, Designs[kind].Health, Scaled::AttackDistance(attackDistance));
    auto& gun = Units::SpawnVehicle(unit);
    gun.CurrentWeapon()->ResetFireLock();    // so that it can fire immediately
    AddUnit(kind, gun);
    return gun;
}

VehicleBase& StrongholdForces::CreateSentryGun(Vec2 position) { return CreateGun(SentryGun, "SentryGun", SentryAttackDistance, position); }

VehicleBase& StrongholdForces::CreateRocketSentryGun(Vec2 position)
{
    return CreateGun(RocketSentryGun, "SAMTurret", RocketAttackDistance, position);
}

/// Spawns an allied machine gunner who stays at this position, with the upgrades that the players have bought.
HumanoidStationaryCharacterController& StrongholdForces::SpawnMachineGunner(Vec2 position)
{
    // `Units::Gunner` uses this number for the health and for the armor. `AddUnit` then applies the upgrades of the armor and the damage.
    const float health = Designs[MachineGunner].Health + GetUpgradeBonus(UpgradeMachineGunner, HealthValue);
    auto unit = Units::Gunner(UnitTeam::Ally, position, health, Scaled::AttackDistance(GunnerAttackDistance));
    unit.Weapon = Equipment::Weapon_M249;
    unit.SetGear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack);
    auto& gunner = Units::SpawnGunner(unit);
    AddUnit(MachineGunner, gunner);
    return gunner;
}

/// Raises the level of a command that the players have bought. If it is an upgrade of the HQ or of a kind of unit, improves the HQ or all
/// existing units of this kind.
void StrongholdForces::IncreaseLevel(StrongholdCommand command)
{
    ++m_CommandLevels[command];
    if (command == UpgradeHQHealth || command == UpgradeHQAutoRepair)
        UpgradeHQ(command);
    const int healer = PlayerController::Instance()->ViewId();    // the master's player counts as the one who heals the units
    for (size_t kind = 0; kind < KindCount; ++kind) {
        if (Designs[kind].Upgrade != command)
            continue;
        for (const auto& unit : m_Units[kind]) {
            ApplyUpgrades(static_cast<Kind>(kind), *unit);
            // Heals by the bonus of all levels, not only by that of the new one.
            unit->Health().Heal(healer, GetUpgradeBonus(command, HealthValue), HealthHealType::Regeneration);
            if (kind == MachineGunner)
                unit->Armor()->Repair(healer, GetUpgradeBonus(command, ArmorValue), ArmorRepairType::Regeneration);
        }
    }
}

/// Applies an upgrade of the HQ at its present level: either the automatic repair, or the maximum health.
void StrongholdForces::UpgradeHQ(StrongholdCommand command)
{
    // `OnlyValueIndex` is an index: each of the two upgrades has only one number.
    if (command == UpgradeHQAutoRepair) {
        m_HQ->Object().GetOrAdd<AutoHeal>()->m_Amount = GetUpgradeBonus(command, OnlyValueIndex);
        return;
    }
    const float extraHealth = GetUpgradeBonus(command, OnlyValueIndex);    // of all levels, not only of the new one
    m_HQ->Health().SetMaxValue(HQHealth + extraHealth);
    m_HQ->Health().Heal(PlayerController::Instance()->ViewId(), extraHealth, HealthHealType::Regeneration);
}

void StrongholdForces::ProduceUnits(std::function<bool()> isFighting)
{
    for (const auto& facts : StrongholdCommands()) {
        if (facts.Type() == StrongholdCommandType::Production)
            Start(CoProduce(facts.Command, isFighting));
    }
    Start(CoAutoRepair());
}

/// Spawns allies once the players have bought the command: one every `productionSeconds`, as long as fewer than `maxAlive` are alive.
Routine StrongholdForces::CoProduce(StrongholdCommand command, std::function<bool()> isFighting)
{
    const auto& numbers = FactsOf(command).Numbers;
    const float productionSeconds = numbers[0];
    const int maxAlive = static_cast<int>(numbers[1]);
    constexpr float RetrySeconds = 1;
    while (true) {
        const int aliveCount = m_Produced[command];    // without the dead, because of `CountWhileAlive`
        const bool canProduce = isFighting() && Level(command) > 0 && aliveCount < maxAlive;
        if (canProduce) {
            auto& unit = Produce(command);
            CountWhileAlive(m_Produced[command], unit, *this);
        }
        co_await Seconds(canProduce ? productionSeconds : RetrySeconds);
    }
}

/// Spawns the vehicle or the soldier that this command produces.
BaseCharacterController& StrongholdForces::Produce(StrongholdCommand command) const
{
    const Vec2 position = m_AllySpawnPoint->Position();
    switch (command) {
    case ProduceHMGV: return FieldUnits::SpawnVehicle(UnitTeam::Ally, FieldUnit::HMGV, position);
    case ProduceIFV: return FieldUnits::SpawnVehicle(UnitTeam::Ally, FieldUnit::IFV, position);
    case ProduceMBT: return FieldUnits::SpawnVehicle(UnitTeam::Ally, FieldUnit::MBT, position);
    default: break;
    }
    const bool isAntiTank = command == ProduceAntiTank;
    auto unit = Units::Soldier(UnitTeam::Ally, position);
    unit.Health = Scaled::Toughness(isAntiTank ? AntiTankToughness : SoldierToughness);
    unit.Armor = unit.Health;
    unit.MoveSpeed = Scaled::Speed(SoldierSpeed);
    unit.Weapon = isAntiTank ? Equipment::Weapon_MK153 : Equipment::Weapon_MK18;
    unit.SetGear(Equipment::Hat_Cap, Equipment::Back_MilitaryBackpack);
    return Units::SpawnSoldier(unit);
}

/// Repairs all buildings in each second, once the players have bought the upgrade.
Routine StrongholdForces::CoAutoRepair()
{
    while (true) {
        co_await Seconds(1);
        if (Level(UpgradeAutoRepair) == 0)
            continue;
        for (const auto kind : {Barricade, SentryGun, RocketSentryGun}) {
            // `OnlyValueIndex` is the index of this upgrade's only number: the health that a building gains in each second.
            for (const auto& unit : m_Units[kind])
                unit->Health().Heal(unit->ViewId(), GetUpgradeBonus(UpgradeAutoRepair, OnlyValueIndex), HealthHealType::Regeneration);
        }
    }
}

void StrongholdForces::RepairMachineGunners()
{
    for (const auto& gunner : m_Units[MachineGunner])
        gunner->Armor()->Repair(gunner->ViewId(), FullRepair, ArmorRepairType::Regeneration);
}
}
