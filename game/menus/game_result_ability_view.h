#pragma once

#include "engine/scene/component.h"

class Button;
class Label;

namespace Korvane {
class AbilityShop;
}

namespace Korvane::View {
/// Before the same match once more: helps for it, and its start. A lesson starts at once. It stays on an object that is always active.
class GameResultAbilityView : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_CanvasObject;    // holds all of it
    Ref<AbilityShop> m_AbilityShop;
    Ref<Label> m_CashAndGoldText;
    Ref<Button> m_ExitButton, m_PlayButton;

    void Show();

private:
    void OnStart() override;
    static void Replay();
    void UpdateCashAndGoldText();
    Routine CoCheckBoughtAbilityAndExit();
};
}
