#pragma once

#include "game/menus/choice_view.h"

namespace Korvane::View {
class EquipmentView;

/// How fast enemies follow one another.
class SpawnSpeedView : public ChoiceView {
public:
    // Set by the screen.
    Ref<ViewBase> m_GameLengthView;
    Ref<EquipmentView> m_EquipmentView;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    ViewBase& PreviousView() const override { return *m_GameLengthView; }
};
}
