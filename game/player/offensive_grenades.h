#pragma once

#include "game/player/perk_ability_base.h"

namespace Korvane {
/// A grenadier's ability: a stock of offensive grenades, beside the usual grenades. It refills by itself.
class OffensiveGrenades : public PerkAbilityBase {
public:
    OffensiveGrenades() : PerkAbilityBase(PerkType::Grenadier) {}

private:
    void SetUp(const PlayerKit& kit) override;
    void Use(const PlayerKit& kit) override;
};
}
