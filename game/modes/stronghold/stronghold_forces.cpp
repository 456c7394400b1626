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
constexpr float SentryReach = 18, RocketReach = 20, GunnerReach = 17;    // units
constexpr float WholeArmor = 10000;
}

/// As it comes before any upgrade.
struct StrongholdForces::Design {
    StrongholdCommand Upgrade;
    float Health, Damage;
    float Repair, RepairDistance;    // health a second, while a player is so near; 0: always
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

float StrongholdForces::GetUpgrade(StrongholdCommand command, size_t number) const
{
    return static_cast<float>(Level(command)) * FactsOf(command).Numbers[number];
}

// What is built.

/// Health, repair and damage of the present level.
void StrongholdForces::Strengthen(Kind kind, BaseCharacterController& unit) const
{
    const auto& design = Designs[kind];
    const bool isGunner = kind == MachineGunner;
    unit.Health().SetMaxValue(design.Health + GetUpgrade(design.Upgrade, 0));
    auto& cure = *unit.Object().GetOrAdd<AutoHeal>();
    cure.m_Amount = design.Repair + GetUpgrade(design.Upgrade, isGunner ? 2 : 1);
    cure.m_Distance = design.RepairDistance;
    cure.m_OnlyWhenNearByThePlayer = design.RepairDistance > 0;
    if (isGunner)
        unit.Armor()->SetMaxValue(design.Health + GetUpgrade(design.Upgrade, 1));
    if (const auto weapon = unit.CurrentWeapon())
        weapon->m_Damage = design.Damage * (1 + GetUpgrade(design.Upgrade, isGunner ? 3 : 2) / 100);
}

void StrongholdForces::Keep(Kind kind, BaseCharacterController& unit)
{
    Strengthen(kind, unit);
    unit.Health().Heal(unit.ViewId(), unit.Health().MaxValue(), HealthHealType::Regeneration);
    m_Units[kind].emplace_back(unit);
    WhenDead(unit, *this, [this, kind, unit = Ref(unit)] { std::erase(m_Units[kind], unit); });
}

BaseCharacterController& StrongholdForces::CreateBarricade(Vec2 place)
{
    auto& barricade = InGameUnitManager::Instance().SpawnAlly("AllyBarricade", place);
    barricade.Object().SetRotation(Mirrored);    // it faces the enemy
    barricade.Health().Initialize(&barricade, Designs[Barricade].Health);
    Keep(Barricade, barricade);
    return barricade;
}

VehicleBase& StrongholdForces::CreateGun(Kind kind, const char* name, float reach, Vec2 place)
{
    auto& gun = Units::SpawnVehicle(Units::Vehicle(UnitTeam::Ally, name, place, Designs[kind].Health, Scaled::AttackDistance(reach)));
    gun.CurrentWeapon()->ResetFireLock();
    Keep(kind, gun);
    return gun;
}

VehicleBase& StrongholdForces::CreateSentryGun(Vec2 place) { return CreateGun(SentryGun, "SentryGun", SentryReach, place); }
VehicleBase& StrongholdForces::CreateRocketSentryGun(Vec2 place) { return CreateGun(RocketSentryGun, "SAMTurret", RocketReach, place); }

HumanoidStationaryCharacterController& StrongholdForces::SpawnMachineGunner(Vec2 place)
{
    auto unit = Units::Gunner(UnitTeam::Ally, place, Designs[MachineGunner].Health + GetUpgrade(UpgradeMachineGunner, 0),
                              Scaled::AttackDistance(GunnerReach));
    unit.Weapon = Equipment::Weapon_M249;
    unit.Wear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack);
    auto& gunner = Units::SpawnGunner(unit);
    Keep(MachineGunner, gunner);
    return gunner;
}

// What is ordered.

void StrongholdForces::Raise(StrongholdCommand command)
{
    ++m_CommandLevels[command];
    if (command == UpgradeHQHealth || command == UpgradeHQAutoRepair)
        UpgradeHQ(command);
    const int healer = PlayerController::Instance()->ViewId();
    for (size_t kind = 0; kind < KindCount; ++kind) {
        if (Designs[kind].Upgrade != command)
            continue;
        for (const auto& unit : m_Units[kind]) {
            Strengthen(static_cast<Kind>(kind), *unit);
            unit->Health().Heal(healer, GetUpgrade(command, 0), HealthHealType::Regeneration);
            if (kind == MachineGunner)
                unit->Armor()->Repair(healer, GetUpgrade(command, 1), ArmorRepairType::Regeneration);
        }
    }
}

void StrongholdForces::UpgradeHQ(StrongholdCommand command)
{
    if (command == UpgradeHQAutoRepair) {
        m_HQ->Object().GetOrAdd<AutoHeal>()->m_Amount = GetUpgrade(command, 0);
        return;
    }
    m_HQ->Health().SetMaxValue(HQHealth + GetUpgrade(command, 0));
    m_HQ->Health().Heal(PlayerController::Instance()->ViewId(), GetUpgrade(command, 0), HealthHealType::Regeneration);
}

void StrongholdForces::ProduceUnits(std::function<bool()> isFighting)
{
    for (const auto& facts : StrongholdCommands()) {
        if (facts.Type() == StrongholdCommandType::Production)
            Start(CoProduce(facts.Command, isFighting));
    }
    Start(CoAutoRepair());
}

Routine StrongholdForces::CoProduce(StrongholdCommand command, std::function<bool()> isFighting)
{
    const auto& numbers = FactsOf(command).Numbers;
    const float seconds = numbers[0];
    const int most = static_cast<int>(numbers[1]);
    while (true) {
        const bool comes = isFighting() && Level(command) > 0 && m_Produced[command] < most;
        if (comes)
            CountWhileAlive(m_Produced[command], Produce(command), *this);
        co_await Seconds(comes ? seconds : 1);
    }
}

BaseCharacterController& StrongholdForces::Produce(StrongholdCommand command) const
{
    const Vec2 place = m_AllySpawnPoint->Position();
    switch (command) {
    case ProduceHMGV: return FieldUnits::SpawnVehicle(UnitTeam::Ally, FieldUnit::HMGV, place);
    case ProduceIFV: return FieldUnits::SpawnVehicle(UnitTeam::Ally, FieldUnit::IFV, place);
    case ProduceMBT: return FieldUnits::SpawnVehicle(UnitTeam::Ally, FieldUnit::MBT, place);
    default: break;
    }
    const bool isAntiTank = command == ProduceAntiTank;
    auto unit = Units::Usual(UnitTeam::Ally, place);
    unit.Health = unit.Armor = Scaled::Toughness(isAntiTank ? 150 : 100);
    unit.MoveSpeed = Scaled::Speed(0.3f);
    unit.Weapon = isAntiTank ? Equipment::Weapon_MK153 : Equipment::Weapon_MK18;
    unit.Wear(Equipment::Hat_Cap, Equipment::Back_MilitaryBackpack);
    return Units::SpawnSoldier(unit);
}

Routine StrongholdForces::CoAutoRepair()
{
    while (true) {
        co_await Seconds(1);
        if (Level(UpgradeAutoRepair) == 0)
            continue;
        for (const auto kind : {Barricade, SentryGun, RocketSentryGun}) {
            for (const auto& unit : m_Units[kind])
                unit->Health().Heal(unit->ViewId(), GetUpgrade(UpgradeAutoRepair, 0), HealthHealType::Regeneration);
        }
    }
}

void StrongholdForces::RepairMachineGunners()
{
    for (const auto& gunner : m_Units[MachineGunner])
        gunner->Armor()->Repair(gunner->ViewId(), WholeArmor, ArmorRepairType::Regeneration);
}
}
