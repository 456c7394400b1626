#include "game/progression/perk_tiers.h"

#include "engine/core/text_format.h"
#include "game/equipment/perk_table.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/player_data_manager.h"

namespace Korvane::PerkTiers {
namespace {
using Texts = decltype(I18N::LanguageScheme::Tier);

struct TierBonus {
    std::string Texts::* Name;
    const char* Unit;
    Achievement TierAchievement;
};
/// One for each tier, in the order of `TierEffects`.
constexpr TierBonus Bonuses[] = {
    {&Texts::TierBonusMaxHP, "", Achievement::Tier1},   {&Texts::TierBonusMaxArmor, "", Achievement::Tier2},
    {&Texts::TierBonusDamage, "%", Achievement::Tier3}, {&Texts::TierBonusReloadSpeed, "%", Achievement::Tier4},
    {&Texts::TierBonusDodge, "%", Achievement::Tier5},
};
}

bool CanTierUp(const PerkData& perk) { return perk.tier < GameSettings::MaxTierLevel && perk.level >= GameSettings::MaxPerkLevel; }
int GetTierUpBonusCash(int tier) { return 1000 * tier + 2000; }
int GetTierUpBonusGold(int tier) { return 5 * tier + 5; }

/// Raises the perk to its next tier. Its level and its EXP start again at 0, and the player gets a reward in cash and gold.
void TierUp(PerkData& perk)
{
    // The log of EXP records what the perk loses here.
    XPLogManager::XPLog().CreateXPTransaction(XPTransactionType::TierUpReset, perk.perkType, perk.exp);
    perk.level = 0;
    perk.exp = 0;
    ++perk.tier;
    auto& profile = PlayerDataManager::SavedData();
    profile.AddCash(TransactionType::TierUpReward, GetTierUpBonusCash(perk.tier));
    profile.AddGold(TransactionType::TierUpReward, GetTierUpBonusGold(perk.tier));
    PlayerDataManager::Instance().Save();
    for (int tier = 1; tier <= perk.tier; ++tier)    // also those of earlier tiers, if they are still locked
        AchievementManager::Unlock(Bonuses[tier - 1].TierAchievement);
}

std::string GetTierUpCharacterEnhancementText(int tier)
{
    if (tier < 1 || tier > static_cast<int>(std::size(Bonuses)))
        throw Error("Invalid Tier: " + std::to_string(tier));
    const auto& bonus = Bonuses[tier - 1];
    const auto amount = static_cast<int>(std::lround(TierEffects()[static_cast<size_t>(tier) - 1].DisplayValue()));
    return FormatText("{0} +{1}{2}", LanguageManager::Data().Tier.*bonus.Name, amount, std::string(bonus.Unit));
}
}
