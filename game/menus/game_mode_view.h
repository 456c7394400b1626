#pragma once

#include "game/frame/mode_table.h"
#include "game/menus/view_base.h"

#include <array>
#include <map>

class Button;
class ScrollView;

namespace Korvane {
class ChoiceCard;
}

namespace Korvane::View {
/// The screen on which the player chooses the mode of the next match; six tabs contain the modes. Other screens open it as a popup to let
/// the player pick a mode.
class GameModeView : public ViewBase {
public:
    struct Tab {
        Ref<Button> Button;
        Ref<ScrollView> Container;
    };

    // Set in `content/screens`.
    std::array<Tab, 6> m_Tabs;    // index: `GameModeType`
    std::function<Ref<ChoiceCard>(ScrollView& container, GameMode mode)> m_AddCard;
    std::function<void(Button& button, bool isChosen)> m_SetHighlighted;
    std::function<void(Button& button, bool isDefault)> m_SetReturnKeyButton;    // sets whether the Return key presses this button

    /// Opens the tab with the modes of this type.
    void SetGameModeType(GameModeType type);
    /// Called when the player picks a mode.
    void SetGameMode(GameMode mode);

    /// Opens this screen as a popup and hides `source` until the player has picked a mode or gone back.
    void DisplayAsSelector(ViewBase& source, std::function<void(GameMode)> onPicked, std::function<void()> onCancelled);

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void UpdateTabs() const;
    GameMode FindFirstUnlocked(GameModeType tab) const;
    void SwitchToNextView();
    Routine CoAskStealthTutorial();

    /// The arguments of `DisplayAsSelector`.
    struct SelectorRequest {
        Ref<ViewBase> Source;
        std::function<void(GameMode)> OnPicked;
        std::function<void()> OnCancelled;
    };
    /// Closes the popup and shows the source screen again. The caller then calls one of the returned callbacks.
    SelectorRequest CloseSelector();

    std::map<GameMode, Ref<ChoiceCard>> m_Cards;
    std::optional<SelectorRequest> m_SelectorRequest;    // set while the player picks a mode for another screen
};
}
