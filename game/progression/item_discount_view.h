#pragma once

#include "game/kinds/equipment.h"
#include "game/menus/view_base.h"
#include "game/progression/purchase.h"

class Button;
class Image;
class Label;

namespace Korvane::View {
/// A popup that offers a random item at a reduced price.
class ItemDiscountView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Button> m_BuyButton;
    Ref<Label> m_EquipmentName, m_OriginalCostText, m_DiscountedRateText, m_CashText;
    Ref<Image> m_EquipmentGlowImage, m_EquipmentImage;

    /// Whether this popup can offer an item that the player doesn't own yet.
    static bool HasItemLeftToSale();
    /// The share of the normal price that the player pays. Chosen at random when the menus are created.
    float m_DiscountRate = 0.5f;
    /// Returns the reduced price. `cost` is the normal price in cash.
    Price GetDiscountedPrice(int cost, bool isForGold) const;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void ShowOffer();
    void BuyEquipment();
    Routine CoClose();

    Equipment m_EquipmentForSale{};
    RoutineHandle m_CoClose;
};
}
