#pragma once

#include "game/frame/language_manager.h"
#include "game/menus/view_base.h"

#include <map>

class Button;
class Label;

namespace Korvane::View {
/// Asks for the language at the first start, and leads a new player into the tutorial.
class LanguageSelectView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_ContributorText;
    std::map<I18N::Language, Ref<Button>> m_LanguageButtons;
    Ref<Button> m_PlayButton;
    std::function<void(Button& button, bool isChosen)> m_Mark;

private:
    void OnInitialized() override;
    void OnShow() override;
    void SetLanguage(I18N::Language language);
    void SaveAndPlay();
};
}
