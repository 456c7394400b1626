#pragma once

#include "game/menus/view_base.h"

class Button;
class Image;
class Label;

namespace Korvane::View {
/// The bar above the menus: who plays, and what he can spend. It follows each save of the profile.
class TopBarView : public ViewBase {
public:
    // Set by the screen.
    Ref<Image> m_BackgroundImage;
    Ref<Label> m_CashText, m_GoldText, m_PlayerNameText, m_ProfileText;
    Ref<Button> m_LeaderboardButton, m_AchievementsButton, m_ShopButton, m_OptionsButton;

    static void UpdateUserName();
    static void UpdateCashAndGoldText();
    /// Only who is signed in has places and achievements.
    static void UpdateAuthenticatedFeatureButtons();
    /// "#FF821C", for a season.
    static void SetBackgroundColor(std::string_view color);

private:
    void OnInitialized() override;
    void OnShow() override { UpdateUserName(); }
    void OnLanguageChanged(const LanguageScheme& texts) override;
    static void SwitchToOptionsView();

    inline static Ref<TopBarView> s_Instance;
};
}
