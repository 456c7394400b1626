#include "game/menus/ability_view.h"

#include "engine/interface/button.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/toast.h"
#include "game/kinds/modes.h"
#include "game/menus/ability_shop.h"
#include "game/menus/match_start.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void AbilityView::OnInitialized()
{
    m_PlayButton->OnClick().Add(this, &AbilityView::StartGame);
    m_AbilityShop->m_OffersShopView = true;
}

void AbilityView::OnShow()
{
    if (GlobalData::GameMode == GameMode::ShootingRange)    // has no abilities to buy, so the match starts immediately
        StartGame();
    else
        m_AbilityShop->GenerateAbilityGroups();
}

void AbilityView::StartGame()
{
    if (!MatchStart::IsPlayable(GlobalData::GameMode)) {
        constexpr float ToastSeconds = 3;
        AudioManager::PlayErrorSound();
        Toast::Show("Unsupported Game Mode!", ToastSeconds);
        return;
    }
    // If this is true, the match unlocks the achievement when it begins.
    GlobalData::ShouldUnlockFullyPreparedAchievement = m_AbilityShop->AreAllAbilitiesBought();
    AudioManager::PlayClickSound();
    MatchStart::LoadMatch();
}

Routine AbilityView::CoCheckBoughtAbilityAndGoBack()
{
    if (co_await m_AbilityShop->AskBeforeLeaving())
        ViewManager::Back();
}
}
