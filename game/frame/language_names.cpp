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

/// Returns the name of an enumerator in the player's language. `members` says for each enumerator which member of `texts` holds its name.
/// For a value that isn't in the list, logs a warning, in which `kind` describes the value, and returns "Unknown".
template <class Record, class Value, size_t Count>
std::string NameOrUnknown(const Record& texts, std::string Record::* const (&members)[Count], const char* kind, Value value)
{
    const auto index = static_cast<size_t>(value);
    std::string Record::* const member = index < Count ? members[index] : nullptr;
    if (member)
        return texts.*member;
    Log::Warning(std::string("Invalid ") + kind + ": " + EnumName(value));
    return "Unknown";
}
}

const std::string& LanguageManager::GetPerkName(PerkType perk) { return *TextsOf(perk).Name; }

std::string LanguageManager::GetGameModeName(GameMode mode)
{
    const auto* facts = FindFacts(mode);
    if (facts && mode != GameMode::ShootingRange)    // no result, record or room ever needs the name of the shooting range
        return *facts->Name;
    Log::Warning("Invalid Game Mode: " + EnumName(mode));
    return "Unknown";
}

std::string LanguageManager::GetDifficultyName(Difficulty difficulty)
{
    return NameOrUnknown(Data().difficulty, DifficultyNames, "Difficulty", difficulty);
}

std::string LanguageManager::GetAuthenticatorName(PlatformAuthenticator authenticator)
{
    return NameOrUnknown(Data().Platform.Authenticator, AccountNames, "Authenticator", authenticator);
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

/// Returns the text of an item. `key` is "equipment." and a key of `LanguageScheme::equipment`. For all other keys, returns the text of an
/// empty slot.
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
