#pragma once

#include "game/menus/options_base.h"

namespace Korvane::View {
class GameDataPage;

/// The options in the menu: those of `OptionsBase`, the language, the debug console and the player's account.
class OptionsView : public OptionsBase {
public:
    // Set in `content/screens`.
    Ref<CustomUI::HorizontalSelector> m_LanguageSelector;    // index: `I18N::Language`
    Ref<Button> m_DebugConsoleButton;
    Ref<GameDataPage> m_GameDataPage;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    Routine CoToggleDebugConsole();
    void UpdateDebugConsole();
};
}
