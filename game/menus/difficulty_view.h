#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
class EquipmentView;

/// How hard the match will be. The next step depends on the mode.
class DifficultyView : public ChoiceView {
public:
    // Set by the screen.
    Ref<ViewBase> m_GameModeView, m_GameLengthView;
    Ref<EquipmentView> m_EquipmentView;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    ViewBase& PreviousView() const override { return *m_GameModeView; }
    void SwitchToNextView();
};
}
