#pragma once

#include "game/kinds/equipment.h"
#include "game/online/rate_limiter.h"
#include "game/player/perk_ability_base.h"

#include <vector>

namespace Korvane {
/// The shield that its perk carries: how it looks to everybody, and the flash of the one that stuns.
class ShieldAbility : public PerkAbilityBase {
public:
    ShieldAbility() : PerkAbilityBase(PerkType::Shield) {}

    /// For everybody: in his hand, or slung on his back while he needs both arms.
    void CarryInHand(bool inHand);
    /// Slung for so long, if he lives to take it up again.
    void FreeHand(float seconds);
    /// The one in his hand. The other one is seen instead.
    void SetBallisticShieldVisibility(bool visible);

private:
    void OnCreate() override;
    void SetUp(const PlayerKit& kit) override;
    void Use(const PlayerKit& kit) override;
    void SetBallisticShieldType(int serializedShieldType);
    void ProcessStunShieldAbility(std::vector<int> viewIDs, std::vector<float> stunDurations);
    void CreateFlashBurstVFX(Vec2 position);
    Routine CoTakeUp(float seconds);

    RoutineHandle m_CoTakeUp;
    RateLimiter m_Stuns, m_Flashes;    // as told by the one who carries it
};
}
