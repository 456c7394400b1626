// The functions of `LanguageManager` that return names and descriptions.

#include "game/frame/language_manager.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "game/equipment/perk_table.h"
#include "game/frame/mode_table.h"
#include "game/frame/platform_settings.h"
#include "game/kinds/modes.h"

namespace Korvane {
namespace {
using Texts = I18N::LanguageScheme;
using DifficultyTexts = decltype(Texts::difficulty);
using AccountTexts = decltype(decltype(Texts::Platform)::Authenticator);

// Each list has the order of its enumeration.

constexpr std::string DifficultyTexts::* DifficultyNames[] = {
    &DifficultyTexts::easy,      &DifficultyTexts::normal,         &DifficultyTexts::hard,        &DifficultyTexts::extreme,
    &DifficultyTexts::nightmare, &DifficultyTexts::UltraNightmare, &DifficultyTexts::HellsHighway};

constexpr std::string AccountTexts::* AccountNames[] = {&AccountTexts::TeamBrevantisGames, &AccountTexts::GooglePlayGames,
                                                        &AccountTexts::AppleGameCenter};

const PerkTexts& TextsOf(PerkType perk)
{
    const auto* entry = FindPerk(perk);
    if (!entry)
        throw Error("Invalid Perk Type: " + EnumName(perk));
    return entry->Words;
}

/// Writes a warning to the log and returns "Unknown". `kind` says in the warning what `value` is, such as "Game Mode".
template <class Value>
std::string UnknownName(const char* kind, Value value)
{
    Log::Warning(std::string("Invalid ") + kind + ": " + EnumName(value));
    return "Unknown";
}
}

const std::string& LanguageManager::GetPerkName(PerkType perk) { return *TextsOf(perk).Name; }

std::string LanguageManager::GetGameModeName(GameMode mode)
{
    const auto* facts = FindModeFacts(mode);
    if (facts && mode != GameMode::ShootingRange)    // "Unknown" for the shooting range: no result, record or room ever shows its name
        return *facts->Name;
    return UnknownName("Game Mode", mode);
}

std::string LanguageManager::GetDifficultyName(Difficulty difficulty)
{
    const auto index = static_cast<size_t>(difficulty);
    if (index >= std::size(DifficultyNames))
        return UnknownName("Difficulty", difficulty);
    return Data().difficulty.*DifficultyNames[index];
}

std::string LanguageManager::GetAuthenticatorName(PlatformAuthenticator authenticator)
{
    const auto index = static_cast<size_t>(authenticator);
    if (index >= std::size(AccountNames))
        return UnknownName("Authenticator", authenticator);
    return Data().Platform.Authenticator.*AccountNames[index];
}

std::string LanguageManager::GetPerkText(const PerkData& perk)
{
    return FormatText(*TextsOf(perk.perkType).Description, PerkNumbers(perk));
}

const std::string& LanguageManager::GetPrivilegedSkillName(PerkType perk) { return *TextsOf(perk).PrivilegeName; }

std::string LanguageManager::GetPrivilegedSkillText(PerkType perk)
{
    return FormatText(*TextsOf(perk).PrivilegeDescription, PrivilegeNumbers(perk));
}

/// Returns a text of an item by its key, such as "equipment.M1ASocom". The only other key is "equipmentView.none",
/// the text of an empty slot.
std::string LanguageManager::GetItemText(std::string_view key)
{
    constexpr std::string_view Prefix = "equipment.";
    if (!key.starts_with(Prefix))
        return Data().equipmentView.none;
    const auto& texts = Data().equipment;
    const auto text = texts.find(key.substr(Prefix.size()));
    return text == texts.end() ? "" : text->second;
}
}
