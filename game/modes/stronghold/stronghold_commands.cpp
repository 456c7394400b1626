#include "game/modes/stronghold/stronghold_commands.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "engine/core/text_format.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
using enum StrongholdCommand;
using Texts = CommandFacts::Texts;

constexpr CommandFacts Table[] = {
    // Productions: seconds between two units, and the maximum number of them alive at the same time.
    {ProduceInfantry, 200, &Texts::ProduceInfantry, &Texts::ProduceInfantryDescription, "icons/rifleman", {5, 4}},
    {ProduceAntiTank, 300, &Texts::ProduceAntiTank, &Texts::ProduceAntiTankDescription, "icons/antitank", {10, 3}},
    {ProduceHMGV, 600, &Texts::ProduceHMGV, &Texts::ProduceHMGVDescription, "vehicles/hmgv", {30, 3}},
    {ProduceIFV, 850, &Texts::ProduceIFV, &Texts::ProduceIFVDescription, "vehicles/ifv", {60, 3}},
    {ProduceMBT, 1000, &Texts::ProduceMBT, &Texts::ProduceMBTDescription, "vehicles/mbt", {90, 2}},
    // Upgrades: what each level adds to the values that the description names.
    {UpgradeBarricade, 20, &Texts::UpgradeBarricade, &Texts::UpgradeBarricadeDescription, "vehicles/barricade", {300, 30}},
    {UpgradeSentryGun, 20, &Texts::UpgradeSentryGun, &Texts::UpgradeSentryGunDescription, "vehicles/sentry_gun", {100, 10, 10}},
    {UpgradeRocketSentryGun,
     20,
     &Texts::UpgradeRocketSentryGun,
     &Texts::UpgradeRocketSentryGunDescription,
     "vehicles/sam_turret",
     {250, 25, 10}},
    {UpgradeAutoRepair, 45, &Texts::UpgradeAutoRepair, &Texts::UpgradeAutoRepairDescription, "props/repair_sign", {15}},
    {UpgradeMachineGunner,
     20,
     &Texts::UpgradeMachineGunner,
     &Texts::UpgradeMachineGunnerDescription,
     "icons/machinegunner",
     {25, 25, 5, 15}},
    {UpgradeHQHealth, 60, &Texts::UpgradeHQHealth, &Texts::UpgradeHQHealthDescription, "bases/headquarters", {1000}},
    {UpgradeHQAutoRepair,
     60,
     &Texts::UpgradeHQAutoRepair,
     &Texts::UpgradeHQAutoRepairDescription,
     "icons/war_shop/vehicleendurance",
     {100}},
    {UpgradeMoreResources, 100, &Texts::UpgradeMoreResources, &Texts::UpgradeMoreResourcesDescription, "props/supply_crate", {5}},
    {UpgradePlayerRespawnTime,
     150,
     &Texts::UpgradePlayerRespawnTime,
     &Texts::UpgradePlayerRespawnTimeDescription,
     "icons/war_shop/quickreplenish",
     {0.5f}},
};
}

std::span<const CommandFacts> StrongholdCommands() { return Table; }

const CommandFacts& FactsOf(StrongholdCommand command)
{
    const auto row = std::ranges::find(Table, command, &CommandFacts::Command);
    if (row == std::end(Table))
        throw Error("Invalid Command: " + EnumName(command));
    return *row;
}

std::string CommandFacts::Describe(int level) const
{
    const float factor = Type() == StrongholdCommandType::Production ? 1 : static_cast<float>(level);
    std::vector<std::string> numbers;
    for (const float number : Numbers)
        numbers.push_back(std::to_string(static_cast<int>(std::ceil(number * factor))));    // respawn times are rounded down
    return FormatText(LanguageManager::Data().Stronghold.*Description, numbers);
}
}
