#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
/// The screen on which the player chooses how fast enemies spawn in the next match.
class SpawnSpeedView : public ChoiceView {
private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
};
}
