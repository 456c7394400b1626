#pragma once

#include "game/menus/view_base.h"

class Button;

namespace Korvane::View {
class Jukebox;

/// The pause menu of a battle.
class InGamePauseView : public ViewBase {
public:
    static Ref<InGamePauseView> Instance() { return s_Instance; }

    // Set in `content/screens`.
    Ref<ViewBase> m_OptionsView;
    Ref<ViewBase> m_AdminView;    // where the host of a room kicks and bans players
    Ref<Button> m_OptionsButton, m_ExitButton;
    Ref<Button> m_AdminButton, m_BackToLobbyButton;    // visible to the host only
    Ref<Jukebox> m_Jukebox;

private:
    void OnInitialized() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    Routine CoExitGame();
    static void ForceGameOver();

    inline static Ref<InGamePauseView> s_Instance;
};
}
