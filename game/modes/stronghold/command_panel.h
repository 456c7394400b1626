#pragma once

#include "game/modes/stronghold/stronghold_commands.h"

#include "engine/scene/component.h"

class Button;
class Image;
class Label;

namespace Korvane {
/// What the master orders. The fight goes on behind it.
class StrongholdCommandPanel : public Component {
public:
    /// One command, as the screen builds it.
    struct Row {
        Ref<Image> Icon;
        Ref<Label> Title, Description, MaxUpgrade;    // the last instead of the button, when there is no more to buy
        Ref<Button> Buy;
    };

    // Set by the screen.
    Ref<Button> m_OpenCommandPanelButton;    // the master's alone
    Ref<SceneObject> m_CommandPanel;
    Ref<Label> m_CommandPanelTitleText, m_CommandPanelResourcesText;
    Ref<Button> m_CloseCommandPanelButton, m_CommandPanelProductionButton, m_CommandPanelUpgradesButton;
    Ref<SceneObject> m_CommandPanelItemContainer;
    std::function<Row(StrongholdCommand)> m_AddRow;    // into the container; its button is named after it
    std::function<void(Button&, bool)> m_ShowSelected, m_ShowAffordable;

private:
    void OnStart() override;
    void OnFrame() override;
    bool IsOpen() const;
    void Open();
    void Close();
    void ShowTab(StrongholdCommandType type);
    void Fill(const Row& row, const CommandFacts& facts) const;
    void Purchase(const Row& row, const CommandFacts& facts) const;

    std::vector<std::pair<int, Ref<Button>>> m_Prices;    // of the rows that are shown
};
}
