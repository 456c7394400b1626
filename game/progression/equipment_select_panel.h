#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/progression/loadout.h"

class Button;
class Image;
class Label;
class ScrollView;

namespace Korvane::View {
/// Lists all items for a slot of the loadout, in groups. Items that the player doesn't own show their price.
class EquipmentSelectPanel : public Component {
public:
    /// The controls of one item. They are created once and reused whenever the item is listed again.
    struct Card {
        Ref<Button> ItemButton;
        Ref<Image> Picture;
        Ref<Label> Name, PriceLabel;
        Ref<SceneObject> Price;
    };

    // Set in `content/screens`.
    Ref<SceneObject> m_Panel, m_Groups;
    Ref<SceneObject> m_CoveredContent;    // what is behind the panel; hidden while the panel is open
    Ref<ScrollView> m_ScrollRect;
    Ref<Label> m_TitleText;
    Ref<Button> m_ExitButton, m_SearchButton, m_SearchCloseButton;
    std::function<SceneObject&(const std::string& title)> m_AddGroup;    // returns the parent for the group's cards
    // `name` is the name of the card's object. `badge` is a short text on the card, such as "New", or null.
    std::function<Card(const std::string& name, const std::string* badge)> m_AddCard;

    void Initialize();
    void Open(const LoadoutSlot& slot);
    void Close();
    bool IsOpen() const;
    /// Updates the prices and names on the cards. Must be called after a purchase or an upgrade.
    void Refresh();

    Event<Equipment>& OnChosen() { return m_OnChosen; }

private:
    void HideCardsAndRemoveGroups();
    void UpdateList();
    Card& GetCard(Equipment item);
    bool IsListed(Equipment item, const std::string& name) const;
    void AskForSearch();
    void SetSearch(std::string_view text);

    const LoadoutSlot* m_Slot = nullptr;
    std::string m_FoldedSearch;    // in the form that `FoldCase` returns; if empty, all items are listed
    std::map<Equipment, Card> m_Cards;
    Event<Equipment> m_OnChosen;
};
}
