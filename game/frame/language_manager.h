#pragma once

#include "engine/core/event.h"
#include "game/frame/language_scheme.h"
#include "game/frame/singletons.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
struct PerkData;
enum class PlatformAuthenticator : int32_t;
}

namespace Korvane::I18N {
/// The languages of the game. New ones go to the end, since the preferences store the number.
enum class Language : int32_t { English = 0, Korean, Turkish, Taiwanese, Japanese, Russian, Chinese, German, Spanish, Portuguese };
}

namespace Korvane {
/// Provides all texts in the player's language, e.g. `LanguageManager::Data().common.close`. Don't keep copies of them: they
/// change when the player chooses another language.
class LanguageManager : public PersistentManager<LanguageManager> {
public:
    using Scheme = I18N::LanguageScheme;

    /// Always returns the same object; `SetLanguage` replaces its texts. So tables can hold pointers like `&Data().common.close`.
    static constexpr const Scheme& Data() { return s_Data; }
    static I18N::Language Language() { return Instance().m_Language; }
    /// Loads the texts of the language and stores the choice in the preferences. If the language has no texts yet, loads English ones.
    void SetLanguage(I18N::Language language);
    Event<const Scheme&>& OnLanguageChanged() { return m_OnLanguageChanged; }

    // Names in the player's language. The functions for perks throw an `Error` if the perk doesn't exist; the other ones log a
    // warning and return "Unknown".
    static const std::string& GetPerkName(PerkType perk);
    static std::string GetGameModeName(GameMode mode);
    static std::string GetDifficultyName(Difficulty difficulty);
    static std::string GetAuthenticatorName(PlatformAuthenticator authenticator);
    /// Returns the description of what the perk does at its present level.
    static std::string GetPerkText(const PerkData& perk);
    // The privilege is an additional ability that a perk has at its highest level and tier.
    static const std::string& GetPrivilegedSkillName(PerkType perk);
    static std::string GetPrivilegedSkillText(PerkType perk);
    /// Returns the name or the description of an item. `key` is "equipment." followed by a key of `LanguageScheme::equipment`, or
    /// "equipmentView.none" for the text of an empty slot.
    static std::string GetItemText(std::string_view key);

private:
    void OnSetUp() override;
    void Apply();

    static Scheme s_Data;
    I18N::Language m_Language = I18N::Language::English;
    Event<const Scheme&> m_OnLanguageChanged;
};
}
