#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane::View {
/// Money for whoever watches an advertisement.
class ShopView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_TitleText, m_CashAndGoldText;
    Ref<Button> m_ExitButton;
    struct Offer {
        Ref<Label> Description;
        Ref<Button> WatchButton;
    };
    Offer m_CashOffer, m_GoldOffer;

    /// Leads back to the screen that was there before.
    static void Open();

private:
    void OnInitialized() override;
    void OnShow() override { UpdateCashAndGoldText(); }
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void UpdateCashAndGoldText();
    Routine CoWatchAds(bool forGold);

    inline static Ref<ShopView> s_Instance;
    Ref<ViewBase> m_ReturningView;
    RoutineHandle m_CoWatchAds;
};
}
