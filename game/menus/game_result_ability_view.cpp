#include "game/menus/game_result_ability_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/ability_shop.h"
#include "game/menus/match_start.h"

namespace Korvane::View {
void GameResultAbilityView::OnStart()
{
    m_PlayButton->OnClick().Add(this, Replay);    // starts the same match again
    m_ExitButton->OnClick().Add(this, [this] { Start(CoCheckBoughtAbilityAndExit()); });
    m_AbilityShop->OnBought().Add(this, [this] {
        if (m_AbilityShop->AreAllAbilitiesBought())
            AchievementManager::Unlock(Achievement::FullyPrepared);
    });
    PlayerDataManager::Instance().OnSaved().Add(this, &GameResultAbilityView::UpdateCashAndGoldText);
}

void GameResultAbilityView::Replay()
{
    AudioManager::PlayClickSound();
    MatchStart::LoadMatch();    // `GlobalData` still contains the mode and the other settings of the last match
}

/// Opens the list in which the player can buy abilities before the same match is played again.
void GameResultAbilityView::Show()
{
    if (HasTrait(GlobalData::GameMode, ModeTrait::Lesson)) {
        Replay();    // a lesson has no abilities to buy, so it starts immediately
        return;
    }
    UpdateCashAndGoldText();
    m_CanvasObject->SetActive(true);
    m_AbilityShop->GenerateAbilityGroups();
}

void GameResultAbilityView::UpdateCashAndGoldText()
{
    const auto& texts = LanguageManager::Data().common;
    const auto& profile = PlayerDataManager::SavedData();
    m_CashAndGoldText->SetText(FormatText("{0}: <color=#1ed300>{1}$</color>         {2}: <color=#ffc000>{3}G</color>", texts.Cash,
                                          GroupedNumber(profile.cash), texts.Gold, GroupedNumber(profile.gold)));
}

Routine GameResultAbilityView::CoCheckBoughtAbilityAndExit()
{
    if (co_await m_AbilityShop->AskBeforeLeaving())
        m_CanvasObject->SetActive(false);
}
}
