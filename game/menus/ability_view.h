#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane {
class AbilityShop;
}

namespace Korvane::View {
/// The last step on the way into a match: helps for it, and its start.
class AbilityView : public ViewBase {
public:
    // Set by the screen.
    Ref<AbilityShop> m_AbilityShop;
    Ref<Label> m_TitleText;
    Ref<Button> m_ExitButton, m_PlayButton;

    /// Shows it; the player can go back to where he came from.
    void SwitchFrom(ViewBase& previousView);

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override { Start(CoCheckBoughtAbilityAndSwitchToPreviousView()); }
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void StartGame();
    Routine CoCheckBoughtAbilityAndSwitchToPreviousView();

    Ref<ViewBase> m_PreviousView;
};
}
