#include "game/menus/top_bar_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "engine/platform/device.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/social_manager.h"
#include "game/frame/utils.h"
#include "game/menus/options_view.h"
#include "game/menus/records_view.h"
#include "game/menus/view_manager.h"
#include "game/online/names.h"
#include "game/progression/shop_view.h"

namespace Korvane::View {
namespace {
/// Returns the first and the last characters of an ID. They are enough to tell two profiles apart, but can't be misused like the whole ID.
std::string ShortenId(const std::string& id)
{
    constexpr size_t FirstCharacters = 7, LastCharacters = 5;
    if (id.size() < FirstCharacters)
        return id;
    return id.substr(0, FirstCharacters) + "_" + id.substr(id.size() - LastCharacters);
}
}

void TopBarView::OnInitialized()
{
    s_Instance = this;
    PlayerDataManager::Instance().OnSaved().Add(this, UpdateCashAndGoldText);
    m_LeaderboardButton->OnClick().Add(this, RecordsView::ShowLeaderboards);
    m_AchievementsButton->OnClick().Add(this, RecordsView::ShowAchievements);
    m_ShopButton->OnClick().Add(this, ShopView::Open);
    m_OptionsButton->OnClick().Add(this, [] {
        auto& options = ViewManager::Find<OptionsView>();
        if (ViewManager::CurrentView() == &options)
            return;
        AudioManager::PlayClickSound();
        ViewManager::SwitchView(options);
    });
    UpdateAuthenticatedFeatureButtons();    // the leaderboards and the achievements need a signed-in player
}

void TopBarView::OnLanguageChanged(const LanguageScheme&)
{
    UpdateCashAndGoldText();
    UpdateUserName();
}

void TopBarView::UpdateCashAndGoldText()
{
    const auto& profile = PlayerDataManager::SavedData();
    const auto& texts = LanguageManager::Data().common;
    s_Instance->m_CashText->SetText(FormatText("{0}: <Color=#1ed300>{1} $</Color>", texts.Cash, GroupedNumber(profile.cash)));
    s_Instance->m_GoldText->SetText(FormatText("{0}: <Color=#ffc000>{1} G</Color>", texts.Gold, GroupedNumber(profile.gold)));
}

void TopBarView::UpdateUserName()
{
    const std::string account = SocialManager::GetUserID();
    s_Instance->m_PlayerNameText->SetText(Multiplayer::ToDisplayName(SocialManager::GetUserNickname(), Multiplayer::RoomNameWidth));
    s_Instance->m_ProfileText->SetText(
        FormatText("{0} ({1})", LanguageManager::Data().topBar.Profile, ShortenId(account.empty() ? Device::Id() : account)));
}

void TopBarView::UpdateAuthenticatedFeatureButtons()
{
    for (const auto& button : {s_Instance->m_LeaderboardButton, s_Instance->m_AchievementsButton})
        button->SetInteractable(SocialManager::Authenticated());
}

void TopBarView::ShowSeason(GameEventType season, std::string_view color)
{
    s_Instance->m_BackgroundImage->SetTint(ColorUtil::HexToColor(color));
    const auto& hat = s_Instance->m_Hats.at(season);
    hat->Object().SetActive(true);
    hat->CrossFade("Show", Animator::WithinOneFrame);
}
}
