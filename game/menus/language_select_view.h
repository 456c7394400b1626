#pragma once

#include "game/frame/language_manager.h"
#include "game/menus/view_base.h"

#include <map>

class Button;
class Label;

namespace Korvane::View {
/// The first screen of a new player: asks for the language, then starts the tutorial. Later starts of the game skip it.
class LanguageSelectView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_ContributorText;
    std::map<I18N::Language, Ref<Button>> m_LanguageButtons;
    Ref<Button> m_PlayButton;
    std::function<void(Button& button, bool isChosen)> m_SetHighlighted;

private:
    void OnInitialized() override;
    void OnShow() override;
    void SetLanguage(I18N::Language language);
    void SaveAndPlay();
};
}
