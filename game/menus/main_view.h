#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane {
class PreviewCharacter;
}

namespace Korvane::View {
class DailyRewardView;

/// The hub of the menus, with the player's soldier in the loadout of his perk.
class MainView : public ViewBase {
public:
    // Set by the screen.
    Ref<PreviewCharacter> m_PreviewCharacter;
    Ref<Button> m_PlayButton;
    Ref<Label> m_ClientVersionText;
    Ref<DailyRewardView> m_DailyRewardView;

private:
    void OnInitialized() override;
    void OnPostInitialize() override;
    void OnShow() override;
    /// Twice within three seconds ends the game.
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

    RoutineHandle m_CoResetShouldQuit;
};
}
