#pragma once

#include "game/frame/player_records.h"
#include "game/menus/view_base.h"

class Animator;
class Button;
class Image;
class Label;

namespace Korvane::View {
/// The bar above the menus: who plays, and what he can spend. It follows each save of the profile.
class TopBarView : public ViewBase {
public:
    // Set by the screen.
    Ref<Image> m_BackgroundImage;
    std::map<GameEventType, Ref<Animator>> m_Hats;
    Ref<Label> m_CashText, m_GoldText, m_PlayerNameText, m_ProfileText;
    Ref<Button> m_LeaderboardButton, m_AchievementsButton, m_ShopButton, m_OptionsButton;

    static void UpdateUserName();
    /// Only who is signed in has places and achievements.
    static void UpdateAuthenticatedFeatureButtons();
    /// For a season: its hat on the logo, and its colour, "#FF821C".
    static void Dress(GameEventType season, std::string_view color);

private:
    void OnInitialized() override;
    void OnShow() override { UpdateUserName(); }
    void OnLanguageChanged(const LanguageScheme& texts) override;
    static void UpdateCashAndGoldText();

    inline static Ref<TopBarView> s_Instance;
};
}
