#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
/// The screen on which the player chooses the length of the next match. It is skipped until the player has unlocked this choice, and for
/// modes with a fixed length.
class GameLengthView : public ChoiceView {
private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void SwitchToNextView();
};
}
