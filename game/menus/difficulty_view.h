#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
/// How hard the match will be. The next step depends on the mode.
class DifficultyView : public ChoiceView {
private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void SwitchToNextView();
};
}
