#include "game/menus/top_bar_view.h"

#include "engine/interface/label.h"
#include "game/frame/format.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/social_manager.h"

namespace Korvane::View {
void TopBarView::OnInitialized()
{
    UpdateCashAndGoldText();
    PlayerDataManager::Instance().OnSaved().Add(this, &TopBarView::UpdateCashAndGoldText);
}

void TopBarView::UpdateCashAndGoldText()
{
    const auto& profile = PlayerDataManager::SavedData();
    m_CashText->SetText(GroupedNumber(profile.cash));
    m_GoldText->SetText(GroupedNumber(profile.gold));
}

void TopBarView::UpdateUserName() { m_PlayerNameText->SetText(Format::SanitizeText(SocialManager::GetUserNickname())); }
}
