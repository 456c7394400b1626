#pragma once

#include "game/frame/language_scheme.h"

#include <span>

namespace Korvane {
/// What the master can order from the command panel.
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

/// One row of the panel.
struct CommandFacts {
    using Texts = decltype(I18N::LanguageScheme::Stronghold);

    StrongholdCommand Command;
    int Cost;
    std::string Texts::*Title, Texts::*Description;
    const char* Icon;                  // a drawing
    std::array<float, 4> Numbers{};    // of the description: seconds and units of a production, or what each level adds

    StrongholdCommandType Type() const
    {
        return Command < StrongholdCommand::UpgradeBarricade ? StrongholdCommandType::Production : StrongholdCommandType::Upgrades;
    }
    int MaxLevel() const { return Type() == StrongholdCommandType::Production ? 1 : 10; }
    /// As it stands at this level; a production has only one.
    std::string Describe(int level) const;
};

/// In the order of the panel.
std::span<const CommandFacts> StrongholdCommands();
const CommandFacts& FactsOf(StrongholdCommand command);
}
