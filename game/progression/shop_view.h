#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane::View {
/// Money for whoever watches an advertisement.
class ShopView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_TitleText;
    Ref<Button> m_ExitButton;
    struct Offer {
        Ref<Label> Description;
        Ref<Button> WatchButton;
    };
    Offer m_CashOffer, m_GoldOffer;

    /// Leads back to the screen that was there before, and to the popup that sent the player here.
    static void Open();

private:
    void OnInitialized() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    Routine CoWatchAds(bool forGold);

    inline static Ref<ShopView> s_Instance;
    Ref<ViewBase> m_ReturningView, m_ReactivatePopupView;
    RoutineHandle m_CoWatchAds;
};
}
