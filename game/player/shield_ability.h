#pragma once

#include "game/kinds/equipment.h"
#include "game/player/perk_ability_base.h"

#include <vector>

namespace Korvane {
/// The shield that its perk carries: how it looks to everybody, and the flash of the one that stuns.
class ShieldAbility : public PerkAbilityBase {
public:
    ShieldAbility() : PerkAbilityBase(PerkType::Shield) {}

    /// The one in his hand.
    void SetBallisticShieldVisibility(bool visible) const;

private:
    void OnCreate() override;
    void SetUp(const PerkData& perk) override;
    void Use(const PerkData& perk) override;
    void SetBallisticShieldType(int serializedShieldType);
    void ProcessStunShieldAbility(std::vector<int> viewIDs, std::vector<float> stunDurations);
    void CreateFlashBurstVFX(Vec3 position);
};
}
