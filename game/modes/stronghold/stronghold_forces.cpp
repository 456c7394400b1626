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
#include "game/weapons/weapon_base.h"

namespace Korvane {
using enum StrongholdCommand;

namespace {
constexpr float HQHealth = 5000;
constexpr float SentryAttackDistance = 18, RocketAttackDistance = 20, GunnerAttackDistance = 17;    // units
constexpr float FullRepair = 10000;                                 // armor points; more than any gunner has
constexpr float SoldierToughness = 100, AntiTankToughness = 150;    // health and armor
constexpr float SoldierSpeed = 0.3f;                                // 1 is 10 units a second

/// Returns the view id of the player who has bought an upgrade. Only the master's player can buy them.
int BuyerId() { return PlayerController::Instance()->ViewId(); }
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

/// Sets the values of a unit or building for the current level of its upgrade.
void StrongholdForces::ApplyUpgrades(Kind kind, BaseCharacterController& unit) const
{
    const auto& design = Designs[kind];
    const auto bonuses = GetUpgradeBonuses(kind);
    unit.Health().SetMaxValue(design.Health + bonuses.Health);
    auto& autoHeal = *unit.Object().GetOrAdd<AutoHeal>();
    autoHeal.m_Amount = design.RepairPerSecond + bonuses.RepairPerSecond;
    autoHeal.m_Distance = design.RepairDistance;
    autoHeal.m_OnlyWhenNearByThePlayer = design.RepairDistance > 0;
    if (kind == MachineGunner)    // without upgrades, gunners have as much armor as health
        unit.Armor()->SetMaxValue(design.Health + bonuses.Armor);
    if (const auto weapon = unit.CurrentWeapon())
        weapon->m_Damage = design.Damage * (1 + bonuses.DamagePercent / 100);
}

/// Returns the bonuses for units of this kind: each is the sum for all levels of their upgrade that the players have bought.
StrongholdForces::UpgradeBonuses StrongholdForces::GetUpgradeBonuses(Kind kind) const
{
    const auto bonusAt = [this, kind](size_t valueIndex) { return GetUpgradeBonus(Designs[kind].Upgrade, valueIndex); };
    if (kind == MachineGunner)
        return {.Health = bonusAt(0), .Armor = bonusAt(1), .RepairPerSecond = bonusAt(2), .DamagePercent = bonusAt(3)};
    return {.Health = bonusAt(0), .Armor = 0, .RepairPerSecond = bonusAt(1), .DamagePercent = bonusAt(2)};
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
    barricade.Object().SetRotation(Mirrored);    // to face the enemy, who comes from the right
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

/// Spawns an allied machine gunner who stays at this position. He has the upgrades that the players have bought.
HumanoidStationaryCharacterController& StrongholdForces::SpawnMachineGunner(Vec2 position)
{
    const float healthAndArmor = Designs[MachineGunner].Health + GetUpgradeBonuses(MachineGunner).Health;
    auto unit = Units::Gunner(UnitTeam::Ally, position, healthAndArmor, Scaled::AttackDistance(GunnerAttackDistance));
    unit.Weapon = Equipment::Weapon_M249;
    unit.SetGear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack);
    auto& gunner = Units::SpawnGunner(unit);
    AddUnit(MachineGunner, gunner);    // replaces the maximum health by the same value, so the bonus doesn't count twice
    return gunner;
}

/// Raises the level of a command that the players have bought. An upgrade also improves the HQ or the units that exist already.
void StrongholdForces::IncreaseLevel(StrongholdCommand command)
{
    ++m_CommandLevels[command];
    if (command == UpgradeHQHealth || command == UpgradeHQAutoRepair)
        UpgradeHQ(command);
    for (size_t i = 0; i < KindCount; ++i) {
        const auto kind = static_cast<Kind>(i);
        if (Designs[kind].Upgrade == command)
            UpgradeUnits(kind);
    }
}

/// Applies the new level of the upgrade to all living units of this kind. Also heals them by the bonus of all levels so far, so that each
/// level heals more than the one before.
void StrongholdForces::UpgradeUnits(Kind kind)
{
    const int healer = BuyerId();
    const auto bonuses = GetUpgradeBonuses(kind);
    for (const auto& unit : m_Units[kind]) {
        ApplyUpgrades(kind, *unit);
        unit->Health().Heal(healer, bonuses.Health, HealthHealType::Regeneration);
        if (kind == MachineGunner)    // the only units with armor
            unit->Armor()->Repair(healer, bonuses.Armor, ArmorRepairType::Regeneration);
    }
}

/// Applies the new level of an upgrade of the HQ: the automatic repair, or the maximum health. The latter also heals the HQ by the bonus of
/// all levels so far, so that each level heals more than the one before.
void StrongholdForces::UpgradeHQ(StrongholdCommand command)
{
    const float bonusOfAllLevels = GetUpgradeBonus(command);
    if (command == UpgradeHQAutoRepair) {
        m_HQ->Object().GetOrAdd<AutoHeal>()->m_Amount = bonusOfAllLevels;
        return;
    }
    m_HQ->Health().SetMaxValue(HQHealth + bonusOfAllLevels);
    m_HQ->Health().Heal(BuyerId(), bonusOfAllLevels, HealthHealType::Regeneration);    // brings the buyer no reward
}

void StrongholdForces::ProduceUnits(std::function<bool()> isWaveRunning)
{
    for (const auto& facts : StrongholdCommands()) {
        if (facts.Type() == StrongholdCommandType::Production)
            Start(CoProduce(facts.Command, isWaveRunning));
    }
    Start(CoAutoRepair());
}

/// Once the players have bought the command, spawns an ally every `productionSeconds`: only during the waves, and only while fewer than
/// `maxAlive` of these allies are alive.
Routine StrongholdForces::CoProduce(StrongholdCommand command, std::function<bool()> isWaveRunning)
{
    const auto& numbers = FactsOf(command).Numbers;
    const float productionSeconds = numbers[0];
    const int maxAlive = static_cast<int>(numbers[1]);
    constexpr float RetrySeconds = 1;
    while (true) {
        const int aliveCount = m_Produced[command];
        const bool canProduce = isWaveRunning() && Level(command) > 0 && aliveCount < maxAlive;
        if (canProduce) {
            auto& unit = Produce(command);
            CountWhileAlive(m_Produced[command], unit, *this);
        }
        co_await Seconds(canProduce ? productionSeconds : RetrySeconds);
    }
}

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
    unit.Health = Scaled::TeamToughness(isAntiTank ? AntiTankToughness : SoldierToughness);
    unit.Armor = unit.Health;
    unit.MoveSpeed = Scaled::Speed(SoldierSpeed);
    unit.Weapon = isAntiTank ? Equipment::Weapon_MK153 : Equipment::Weapon_MK18;
    unit.SetGear(Equipment::Hat_Cap, Equipment::Back_MilitaryBackpack);
    return Units::SpawnHumanoid(unit);
}

/// Repairs all buildings in each second, once the players have bought the upgrade.
Routine StrongholdForces::CoAutoRepair()
{
    while (true) {
        co_await Seconds(1);
        if (Level(UpgradeAutoRepair) == 0)
            continue;
        const float healthPerSecond = GetUpgradeBonus(UpgradeAutoRepair);
        for (const auto kind : {Barricade, SentryGun, RocketSentryGun}) {
            for (const auto& building : m_Units[kind]) {
                const int healer = building->ViewId();    // it repairs itself
                building->Health().Heal(healer, healthPerSecond, HealthHealType::Regeneration);
            }
        }
    }
}

void StrongholdForces::RepairMachineGunners()
{
    for (const auto& gunner : m_Units[MachineGunner])
        gunner->Armor()->Repair(gunner->ViewId(), FullRepair, ArmorRepairType::Regeneration);
}
}
