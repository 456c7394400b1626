#include "game/progression/perk_info.h"

#include "engine/core/text_format.h"
#include "engine/core/text_reader.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"

namespace Korvane {
namespace {
/// Whether the first number in the text is 0, and not a number such as 0.5.
bool IsFirstNumberZero(std::string_view text)
{
    const size_t firstDigit = text.find_first_of("0123456789");
    if (firstDigit == text.npos || text[firstDigit] != '0')
        return false;
    const std::string_view rest = text.substr(firstDigit + 1);
    const bool isLongerNumber = rest.find_first_of(".,0123456789") == 0;    // the next character belongs to the number too
    return !isLongerNumber;
}

/// Colors each line gray that describes an effect of 0, such as "+0% damage". Such an effect begins at a later level.
std::string GrayOutZeros(const std::string& effects)
{
    std::string result;
    for (const auto line : Split(effects, '\n')) {
        if (!result.empty())
            result += "\n";
        result += IsFirstNumberZero(line) ? FormatText("<color=#7F8E9B>{0}</color>", std::string(line)) : std::string(line);
    }
    return result;
}
}

std::string GetPerkInfoText(const PerkData& perk)
{
    const auto& texts = LanguageManager::Data();
    std::string text = FormatText("{0} Lv{1}", LanguageManager::GetPerkName(perk.perkType), perk.level);
    if (perk.tier > 0)
        text += FormatText(" | <color=#56FFCF>{0} {1}</color>", texts.Tier.Tier, perk.tier);
    const auto requiredEXP = GameSettings::GetREXP(perk.level, perk.tier);    // for the next level
    text += FormatText("\n{0}: {1} / {2}\n\n", texts.equipmentView.exp, GroupedNumber(perk.exp), GroupedNumber(requiredEXP));
    return text + GrayOutZeros(LanguageManager::GetPerkText(perk));
}
}
