#pragma once

#include "game/frame/perk_data.h"

#include <string>

/// When a perk has reached its highest level, the player can raise its tier: the perk starts again at level 0 and gets a permanent bonus.
namespace Korvane::PerkTiers {
bool CanTierUp(const PerkData& perk);
// Return the reward for reaching a tier.
int GetTierUpBonusCash(int tier);
int GetTierUpBonusGold(int tier);
/// Raises the tier of a perk in the profile, gives the player the reward and saves the profile.
void TierUp(PerkData& perk);

/// Returns the bonus of a tier, such as "Maximum Health +50". Raises an error if the tier isn't 1 to 5.
std::string GetTierUpCharacterEnhancementText(int tier);
}
