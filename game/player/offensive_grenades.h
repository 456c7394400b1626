#pragma once

#include "game/player/perk_ability_base.h"

namespace Korvane {
/// A grenadier's second stock of grenades, which fills up by itself.
class OffensiveGrenades : public PerkAbilityBase {
public:
    OffensiveGrenades() : PerkAbilityBase(PerkType::Grenadier) {}

private:
    void SetUp(const PlayerKit& kit) override;
    void Use(const PlayerKit& kit) override;
};
}
