#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane::View {
/// The bar above the menus: who plays, and what he can spend. It follows each save of the profile.
class TopBarView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_CashText, m_GoldText, m_PlayerNameText;
    Ref<Button> m_OptionsButton;

    static void UpdateUserName();
    static void UpdateCashAndGoldText();

private:
    void OnInitialized() override;
    void OnShow() override { UpdateUserName(); }
    void OnLanguageChanged(const LanguageScheme& texts) override;
    static void SwitchToOptionsView();

    inline static Ref<TopBarView> s_Instance;
};
}
