#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane::View {
/// Money for whoever watches an advertisement, and the way to where it is spent.
class ShopView : public ViewBase {
public:
    // Set by the screen.
    struct Offer {
        Ref<Label> Description;
        Ref<Button> OfferButton;
    };
    Offer m_CashOffer, m_GoldOffer, m_WayToWeapons;

    static void Open();

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    Routine CoWatchAds(bool forGold);

    inline static Ref<ShopView> s_Instance;
    RoutineHandle m_CoWatchAds;
};
}
