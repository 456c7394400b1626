#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
/// The screen on which the player chooses the difficulty of the next match.
class DifficultyView : public ChoiceView {
private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void SwitchToNextView();
};
}
