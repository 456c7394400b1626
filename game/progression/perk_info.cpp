#include "game/progression/perk_info.h"

#include "engine/core/text_format.h"
#include "engine/core/text_reader.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"

namespace Korvane {
namespace {
/// What only the next levels will bring, "+0% damage", steps back behind what the perk does already.
std::string DimZeros(const std::string& effect)
{
    std::string dimmed;
    for (const auto line : Split(effect, '\n')) {
        const size_t number = line.find_first_of("0123456789");
        const bool isZero = number != line.npos && line[number] == '0' && line.find_first_of(".,0123456789", number + 1) != number + 1;
        dimmed += (dimmed.empty() ? "" : "\n") + (isZero ? FormatText("<color=#7F8E9B>{0}</color>", std::string(line)) : std::string(line));
    }
    return dimmed;
}
}

std::string GetPerkInfoText(const PerkData& perk)
{
    const auto& texts = LanguageManager::Data();
    std::string head = FormatText("{0} Lv{1}", LanguageManager::GetPerkName(perk.perkType), perk.level);
    if (perk.tier > 0)
        head += FormatText(" | <color=#56FFCF>{0} {1}</color>", texts.Tier.Tier, perk.tier);
    head += FormatText("\n{0}: {1} / {2}\n\n", texts.equipmentView.exp, GroupedNumber(perk.exp),
                       GroupedNumber(GameSettings::GetREXP(perk.level, perk.tier)));
    return head + DimZeros(LanguageManager::GetPerkText(perk));
}
}
