#pragma once

#include "game/menus/view_base.h"

class Button;

namespace Korvane {
class AbilityShop;
}

namespace Korvane::View {
/// The last screen before a match: the player buys abilities for it and starts it.
class AbilityView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<AbilityShop> m_AbilityShop;
    Ref<Button> m_PlayButton;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override { Start(CoCheckBoughtAbilityAndGoBack()); }
    void StartGame();
    Routine CoCheckBoughtAbilityAndGoBack();
};
}
