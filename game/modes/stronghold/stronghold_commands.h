#pragma once

#include "game/frame/language_scheme.h"

#include <span>

namespace Korvane {
/// What the master can buy on the command panel: the production of units, and upgrades.
enum class StrongholdCommand : int {
    ProduceInfantry = 0,
    ProduceAntiTank,
    ProduceHMGV,
    ProduceIFV,
    ProduceMBT,
    UpgradeBarricade = 100,
    UpgradeSentryGun,
    UpgradeRocketSentryGun,
    UpgradeAutoRepair,
    UpgradeMachineGunner,
    UpgradeHQHealth,
    UpgradeHQAutoRepair,
    UpgradeMoreResources,
    UpgradePlayerRespawnTime,
};
enum class StrongholdCommandType : int { Production = 0, Upgrades = 1 };

struct CommandFacts {
    using Texts = decltype(I18N::LanguageScheme::Stronghold);

    StrongholdCommand Command;
    int Cost;
    std::string Texts::*Title, Texts::*Description;
    const char* Icon;    // name of a drawing
    /// The values for the placeholders of the description. For a production: the seconds between two units, and the maximum number of them
    /// alive at the same time. For an upgrade: what each level adds.
    std::array<float, 4> Numbers{};

    StrongholdCommandType Type() const
    {
        return Command < StrongholdCommand::UpgradeBarricade ? StrongholdCommandType::Production : StrongholdCommandType::Upgrades;
    }
    int MaxLevel() const { return Type() == StrongholdCommandType::Production ? 1 : 10; }
    /// Returns the description. For an upgrade, its numbers are the sums for the first `level` levels. For a production, `level` is
    /// ignored.
    std::string Describe(int level = 1) const;
};

/// Returns all commands in the order of the panel.
std::span<const CommandFacts> StrongholdCommands();
const CommandFacts& FactsOf(StrongholdCommand command);
}
