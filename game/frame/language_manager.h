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
/// In the order of `content/Texts`. The player's settings keep the number.
enum class Language : int32_t { English = 0, Korean, Turkish, Taiwanese, Japanese, Russian, Chinese, German, Spanish, Portuguese };
}

namespace Korvane {
/// The texts that the player reads, in the language that he has chosen. Ask for each when it is needed:
/// `LanguageManager::Data().common.close`.
class LanguageManager : public PersistentManager<LanguageManager> {
public:
    using Scheme = I18N::LanguageScheme;

    /// Always the same object, which changes with the language: a table can hold `&Data().common.close`.
    static constexpr const Scheme& Data() { return s_Data; }
    static I18N::Language Language() { return Instance().m_Language; }
    /// Keeps it for the next runs. One whose texts don't exist yet shows English.
    void SetLanguage(I18N::Language language);
    Event<const Scheme&>& OnLanguageChanged() { return m_OnLanguageChanged; }

    // Names. A perk that doesn't exist is an error; an unknown mode, difficulty or account is "Unknown", with a warning.
    static const std::string& GetPerkName(PerkType perk);
    static std::string GetGameModeName(GameMode mode);
    static std::string GetDifficultyName(Difficulty difficulty);
    static std::string GetAuthenticatorName(PlatformAuthenticator authenticator);
    /// What a perk does at its level.
    static std::string GetPerkText(const PerkData& perk);
    /// What a perk can do at its highest level and tier.
    static const std::string& GetPrivilegedSkillName(PerkType perk);
    static std::string GetPrivilegedSkillText(PerkType perk);
    /// Of an item, by "equipment." and its key, as `EquipmentCatalogue` asks.
    static std::string GetItemText(std::string_view key);

private:
    void OnSetUp() override;
    void Apply();

    static Scheme s_Data;
    I18N::Language m_Language = I18N::Language::English;
    Event<const Scheme&> m_OnLanguageChanged;
};
}
