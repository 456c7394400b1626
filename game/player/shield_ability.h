#pragma once

#include "game/kinds/equipment.h"
#include "game/online/rate_limiter.h"
#include "game/player/perk_ability_base.h"

#include <vector>

namespace Korvane {
/// The ballistic shield of the `Shield` perk: shows it in the hand or on the back, and lets a stun shield flash.
class ShieldAbility : public PerkAbilityBase {
public:
    ShieldAbility() : PerkAbilityBase(PerkType::Shield) {}

    // These functions move the shield on all machines.
    void MoveToHand() { MoveShield(true); }
    void MoveToBack() { MoveShield(false); }
    /// Moves the shield to the back, because the character needs both hands, and returns it to the hand after this time.
    void MoveToBackFor(float seconds);
    /// Shows the shield in the hand if `visible`, otherwise on the back. Only on this machine.
    void SetBallisticShieldVisibility(bool visible);

private:
    void OnCreate() override;
    void SetUp(const PlayerKit& kit) override;
    void Use(const PlayerKit& kit) override;
    void SetBallisticShieldType(int serializedShieldType);
    void ProcessStunShieldAbility(std::vector<int> viewIDs, std::vector<float> stunDurations);
    void CreateFlashBurstVFX(Vec2 position);
    void MoveShield(bool toHand);
    Routine CoMoveToHand(float delay);

    RoutineHandle m_CoMoveToHand;
    RateLimiter m_StunLimiter, m_FlashLimiter;    // the receivers ignore calls that the player's machine sends too often
};
}
