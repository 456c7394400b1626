#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
/// How fast enemies follow one another.
class SpawnSpeedView : public ChoiceView {
private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
};
}
