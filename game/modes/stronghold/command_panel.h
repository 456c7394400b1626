#pragma once

#include "game/modes/stronghold/stronghold_commands.h"

#include "engine/scene/component.h"

class Button;
class Image;
class Label;

namespace Korvane {
/// The panel on which the master buys commands (`StrongholdCommand`). The match goes on while it is open.
class StrongholdCommandPanel : public Component {
public:
    /// The controls of one command.
    struct Row {
        Ref<Image> Icon;
        Ref<Label> Title, Description;
        Ref<Label> UnavailableText;    // says why the command can't be bought any more; replaces the button
        Ref<Button> Buy;
    };

    // Set in `content/screens`.
    Ref<Button> m_OpenCommandPanelButton;    // only visible to the master
    Ref<SceneObject> m_CommandPanel;
    Ref<Label> m_CommandPanelTitleText, m_CommandPanelResourcesText;
    Ref<Button> m_CloseCommandPanelButton, m_CommandPanelProductionButton, m_CommandPanelUpgradesButton;
    Ref<SceneObject> m_CommandPanelItemContainer;
    std::function<Row(StrongholdCommand)> m_AddRow;
    std::function<void(Button& tab, bool isSelected)> m_SetHighlighted;
    std::function<void(Button& buy, bool isAffordable)> m_ShowAffordable;

private:
    void OnStart() override;
    void OnFrame() override;
    void ConnectButtons();
    bool IsOpen() const;
    void Open();
    void Close();
    void ShowTab(StrongholdCommandType type);
    void UpdateRow(const Row& row, const CommandFacts& facts) const;
    void ShowProduction(const Row& row, const CommandFacts& facts) const;
    void ShowUpgrade(const Row& row, const CommandFacts& facts, int level) const;
    void Purchase(const Row& row, const CommandFacts& facts) const;

    std::vector<std::pair<int, Ref<Button>>> m_Prices;    // the price and the buy button of each visible row
};
}
