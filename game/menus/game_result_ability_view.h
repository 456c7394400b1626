#pragma once

#include "engine/scene/component.h"

class Button;
class Label;

namespace Korvane {
class AbilityShop;
}

namespace Korvane::View {
/// The popup of the result screen in which the player buys abilities before playing the same match again. This component is on an object
/// that is always active.
class GameResultAbilityView : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_CanvasObject;    // contains all controls of the popup
    Ref<AbilityShop> m_AbilityShop;
    Ref<Label> m_CashAndGoldText;
    Ref<Button> m_ExitButton, m_PlayButton;

    /// Opens the popup. There are no abilities for a lesson: then starts the lesson again immediately, without the popup.
    void Show();

private:
    void OnStart() override;
    static void Replay();
    void UpdateCashAndGoldText();
    Routine CoCheckBoughtAbilityAndExit();
};
}
