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
/// The modes, in six tabs. The first step on the way into a match; other screens let the player pick one here too.
class GameModeView : public ViewBase {
public:
    // Set by the screen.
    struct Tab {
        Ref<Button> Button;
        Ref<ScrollView> Container;
    };
    std::array<Tab, 6> m_Tabs;    // by `GameModeType`
    std::function<Ref<ChoiceCard>(ScrollView& container, GameMode mode)> m_AddCard;
    std::function<void(Button& button, bool isChosen)> m_Mark, m_Propose;

    void SetGameModeType(GameModeType type);
    void SetGameMode(GameMode mode);

    /// Takes the place of another screen, as its popup, until a mode is picked or the player changes his mind.
    void DisplayAsSelector(ViewBase& source, std::function<void(GameMode)> onPicked, std::function<void()> onCancelled);

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void SwitchToNextView();
    Routine CoAskStealthTutorial();

    struct Selection {
        Ref<ViewBase> Source;
        std::function<void(GameMode)> OnPicked;
        std::function<void()> OnCancelled;
    };
    /// Gives the place back.
    Selection EndSelection();

    std::map<GameMode, Ref<ChoiceCard>> m_Cards;
    std::optional<Selection> m_Selection;    // while another screen asks
};
}
