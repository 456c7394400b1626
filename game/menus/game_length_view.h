#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
class EquipmentView;

/// How long the match will last, for those who have earned the choice.
class GameLengthView : public ChoiceView {
public:
    // Set by the screen.
    Ref<ViewBase> m_DifficultyView, m_SpawnSpeedView;
    Ref<EquipmentView> m_EquipmentView;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    ViewBase& PreviousView() const override { return *m_DifficultyView; }
    void SwitchToNextView();
};
}
