#pragma once

#include "game/frame/player_records.h"
#include "game/menus/view_base.h"

class Animator;
class Button;
class Image;
class Label;

namespace Korvane::View {
/// The bar above the menus, with the player's name, cash and gold. It is updated each time the profile is saved.
class TopBarView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Image> m_BackgroundImage;
    std::map<GameEventType, Ref<Animator>> m_Hats;    // on the logo, one for each season
    Ref<Label> m_CashText, m_GoldText, m_PlayerNameText, m_ProfileText;
    Ref<Button> m_LeaderboardButton, m_AchievementsButton, m_ShopButton, m_OptionsButton;

    static void UpdateUserName();
    /// Enables the buttons for leaderboards and achievements if the player is signed in.
    static void UpdateAuthenticatedFeatureButtons();
    /// Shows the season's hat on the logo and gives the bar this color. `color` is hexadecimal, such as "#FF821C".
    static void ShowSeason(GameEventType season, std::string_view color);

private:
    void OnInitialized() override;
    void OnShow() override { UpdateUserName(); }
    void OnLanguageChanged(const LanguageScheme& texts) override;
    static void UpdateCashAndGoldText();

    inline static Ref<TopBarView> s_Instance;
};
}
