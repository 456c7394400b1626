#pragma once

#include "game/menus/view_base.h"
#include "game/progression/purchase.h"

class Button;
class Label;

namespace Korvane::View {
/// The shop, where the player gets cash or gold for watching ads. A button leads to the equipment screen.
class ShopView : public ViewBase {
public:
    struct Offer {
        Ref<Label> Description;
        Ref<Button> OfferButton;
    };

    // Set in `content/screens`.
    Offer m_CashOffer, m_GoldOffer, m_EquipmentOffer;

    /// Shows the shop if it isn't open already.
    static void Open();

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    Routine CoWatchAds(Currency reward);
    static void GiveAdsReward(Currency reward);

    inline static Ref<ShopView> s_Instance;
    RoutineHandle m_CoWatchAds;
};
}
