#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/player/ability.h"

class Button;
class Label;
class ScrollView;

namespace Korvane {
struct Price;

/// The helps for one battle, on whatever screen sells them: for cash or for gold, and back for the full price.
class AbilityShop : public Component {
public:
    // Set by the screen.
    Ref<ScrollView> m_ScrollRect;
    Ref<SceneObject> m_AbilityListTransform;
    struct Row {
        Ref<Button> PurchaseWithCashButton, PurchaseWithGoldButton;
        Ref<Label> Equipped;    // takes their place once the help is the player's
    };
    std::function<Row(SceneObject& list, const AbilityGroup& ability)> m_AddRow;

    /// Lists anew what the chosen mode has.
    void GenerateAbilityGroups();
    /// A perk that has come far pays more.
    static int GetAbilityCost(int defaultCost);

    Event<>& OnBought() { return m_OnBought; }
    bool m_LeadsToShop = false;    // whoever can't pay; else he only hears it
    bool IsEverythingBought() const;

    /// For whoever leaves without playing. True if he may: he has bought nothing, or wants his money back.
    Answer<bool> Refund();

private:
    void Buy(const Row& row, AbilityType ability, const Price& price);
    static void ShowOwned(const Row& row, bool isOwned);
    Routine CoRefund(Answer<bool> answer);

    size_t m_Offered = 0;
    Event<> m_OnBought;
};
}
