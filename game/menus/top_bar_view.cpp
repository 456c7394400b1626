#include "game/menus/top_bar_view.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
#include "game/frame/format.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/social_manager.h"
#include "game/menus/options_view.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void TopBarView::OnInitialized()
{
    s_Instance = this;
    UpdateCashAndGoldText();
    PlayerDataManager::Instance().OnSaved().Add(this, UpdateCashAndGoldText);
    m_OptionsButton->OnClick().Add(this, SwitchToOptionsView);
}

void TopBarView::OnLanguageChanged(const LanguageScheme& texts)
{
    UpdateUserName();
    m_OptionsButton->Caption()->SetText(texts.mainView.options);
}

void TopBarView::SwitchToOptionsView()
{
    AudioManager::PlayClickSound();
    auto& options = OptionsView::Instance();
    const auto current = ViewManager::CurrentView();
    if (current == &options)
        return;
    OptionsView::SetReturningView(*current);
    ViewManager::SwitchView(options);
}

void TopBarView::UpdateCashAndGoldText()
{
    const auto& profile = PlayerDataManager::SavedData();
    s_Instance->m_CashText->SetText(GroupedNumber(profile.cash));
    s_Instance->m_GoldText->SetText(GroupedNumber(profile.gold));
}

void TopBarView::UpdateUserName()
{
    s_Instance->m_PlayerNameText->SetText(Format::SanitizeText(SocialManager::GetUserNickname()));
}
}
