#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/progression/loadout.h"

class Button;
class Image;
class Label;
class ScrollView;

namespace Korvane::View {
/// Everything that may go into a slot of the loadout, in groups. What the player doesn't own shows its price.
class EquipmentSelectPanel : public Component {
public:
    /// An item in the list. It is made once and comes back whenever the item is offered.
    struct Card {
        Ref<Button> ItemButton;
        Ref<Image> Picture;
        Ref<Label> Name, UnlockText;
        Ref<SceneObject> Locked;
    };

    // Set by the screen.
    Ref<SceneObject> m_Panel, m_Groups;
    Ref<SceneObject> m_Behind;    // hidden meanwhile
    Ref<ScrollView> m_ScrollRect;
    Ref<Label> m_TitleText;
    Ref<Button> m_ExitButton, m_SearchButton, m_SearchCloseButton;
    std::function<SceneObject&(const std::string& title)> m_AddGroup;                    // returns what its cards are put on
    std::function<Card(const std::string& name, const std::string* badge)> m_AddCard;    // not in a group yet; most have no badge

    void Initialize();
    void Open(const LoadoutSlot& slot);
    void Close();
    bool IsOpen() const;
    /// After a purchase or an upgrade.
    void Refresh();

    Event<Equipment>& OnChosen() { return m_OnChosen; }

private:
    void List();
    Card& GetCard(Equipment item);
    bool IsListed(Equipment item, const std::string& name) const;
    void Search();
    void SetSearch(std::string_view text);

    const LoadoutSlot* m_Slot = nullptr;
    std::string m_Search;    // in small letters; empty: everything
    std::map<Equipment, Card> m_Cards;
    Event<Equipment> m_OnChosen;
};
}
