#pragma once

#include "game/frame/perk_data.h"

#include <string>

/// A perk at its highest level can begin anew, one tier higher, with a bonus that stays.
namespace Korvane::PerkTiers {
bool CanTierUp(const PerkData& perk);
/// What reaching a tier pays.
int GetTierUpBonusCash(int tier);
int GetTierUpBonusGold(int tier);
/// Of the profile's own perk, which is saved.
void TierUp(PerkData& perk);

/// "Maximum Health +50". A tier outside 1 to 5 is an error.
std::string GetTierUpCharacterEnhancementText(int tier);
}
