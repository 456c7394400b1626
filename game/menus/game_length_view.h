#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
/// How long the match will last, for those who have earned the choice.
class GameLengthView : public ChoiceView {
private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void SwitchToNextView();
};
}
