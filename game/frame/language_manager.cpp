#include "game/frame/language_manager.h"

#include "engine/core/assets.h"
#include "engine/core/enum_name.h"
#include "engine/storage/preferences.h"
#include "game/frame/languages.h"

#include <filesystem>
#include <ranges>

namespace Korvane {
using namespace I18N;

namespace {
constexpr const char* LanguageKey = "Language";
constexpr const char* LanguageSetKey = "LanguageSet";

/// Reads the texts of a language from its file. Returns false, and writes the reason to the log, if the file is missing or damaged.
bool TryReadTexts(Language language, LanguageScheme& into)
{
    const std::string file = std::string("Texts/") + Languages[static_cast<size_t>(language)].File + ".json";
    if (!std::filesystem::exists(Assets::Path(file))) {
        Log::Warning("There are no texts in " + EnumName(language) + " yet");
        return false;
    }
    const auto text = Assets::ReadText(file).value_or("");
    const bool isRead = LanguageScheme::Read(text, into);
    if (!isRead)
        Log::Error(file + ": " + Json::DescribeMistake(text));
    return isRead;
}

/// Reads the texts of a language. If that fails, reads the English ones, and if that fails, too, those of any other language.
void ReadTextsOrFallback(Language language, LanguageScheme& into)
{
    if (TryReadTexts(language, into))
        return;
    if (language != Language::English && TryReadTexts(Language::English, into))
        return;
    // The last languages are tried first, because they use the Latin alphabet, which most players can read.
    for (const auto other : EnumValues<Language>() | std::views::reverse) {
        if (other != Language::English && TryReadTexts(other, into))
            return;
    }
}
}

LanguageScheme LanguageManager::s_Data;

void LanguageManager::OnSetUp()
{
    if (Preferences::GetInt(LanguageSetKey) == 0) {    // the first start of the game
        Preferences::SetInt(LanguageKey, static_cast<int>(I18N::Language::English));
        Preferences::SetInt(LanguageSetKey, 1);
    }
    m_Language = static_cast<I18N::Language>(Preferences::GetInt(LanguageKey));
    Apply();
}

void LanguageManager::SetLanguage(I18N::Language language)
{
    m_Language = language;
    Preferences::SetInt(LanguageKey, static_cast<int>(language));
    Preferences::SetInt(LanguageSetKey, 1);
    Apply();
    m_OnLanguageChanged.Raise(s_Data);
}

/// Loads the texts of `m_Language`, and sets the forms of Chinese characters and the marks in numbers that belong to it.
void LanguageManager::Apply()
{
    if (static_cast<size_t>(m_Language) >= std::size(Languages)) {
        Log::Error("Language " + EnumName(m_Language) + " doesn't support");
        m_Language = I18N::Language::English;
    }
    const auto& row = Languages[static_cast<size_t>(m_Language)];
    Font::SetRegion(row.Region);
    NumberMarks::Current() = row.Marks;
    ReadTextsOrFallback(m_Language, s_Data);
}
}
