#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/player/ability.h"

class Button;
class Label;
class ScrollView;

namespace Korvane {
struct Price;

/// A list in which the player buys abilities for the next match, with cash or gold.
class AbilityShop : public Component {
public:
    // Set in `content/screens`.
    Ref<ScrollView> m_ScrollRect;
    Ref<SceneObject> m_AbilityListTransform;
    struct Row {
        Ref<Button> PurchaseWithCashButton, PurchaseWithGoldButton;
        Ref<Label> Equipped;    // replaces the buttons when the player owns the ability
    };
    std::function<Row(SceneObject& list, const AbilityGroup& ability)> m_AddRow;

    /// Fills the list with the abilities of the chosen mode.
    void GenerateAbilityGroups();
    /// Returns the price in cash for the active perk. It rises with the perk's level and tier.
    static int GetAbilityCost(int defaultCost);

    Event<>& OnBought() { return m_OnBought; }
    /// Whether a player who can't pay is offered to open `ShopView`. Otherwise a message only says that the money isn't enough.
    bool m_OffersShopView = false;
    bool AreAllAbilitiesBought() const;

    /// Called when the player wants to leave the list without starting the match. If abilities were bought, asks whether to refund them.
    /// The answer is false if the player refuses the refund and therefore stays in the list.
    AsyncResult<bool> AskBeforeLeaving();

private:
    void Buy(const Row& row, AbilityType ability, const Price& price);
    static void ShowOwned(const Row& row, bool isOwned);
    Routine CoRefund(AsyncResult<bool> answer);

    size_t m_ListedAbilityCount = 0;
    Event<> m_OnBought;
};
}
