#pragma once

#include "game/kinds/equipment.h"
#include "game/menus/view_base.h"
#include "game/progression/purchase.h"

class Button;
class Image;
class Label;

namespace Korvane::View {
/// A popup that offers one item which the player doesn't own yet, for less than usual.
class ItemDiscountView : public ViewBase {
public:
    // Set by the screen.
    Ref<Button> m_BuyButton;
    Ref<Label> m_EquipmentName, m_OriginalCostText, m_DiscountedRateText, m_CashText;
    Ref<Image> m_EquipmentGlowImage, m_EquipmentImage;

    static bool HasItemLeftToSale();
    /// The share of the usual price; drawn when the menus are set up.
    float m_DiscountRate = 0.5f;
    /// What is paid of a price in cash, or in gold.
    Price GetDiscountedPrice(int cost, bool isForGold) const;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void BuyEquipment();
    Routine CoClose();

    Equipment m_EquipmentForSale{};
    RoutineHandle m_CoClose;
};
}
