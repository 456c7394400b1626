#include "game/menus/daily_reward_view.h"

#include "game/frame/audio_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void DailyRewardView::OnShow()
{
    const int today = PlayerDataManager::SavedData().dailyRewardIndex + 1;    // the calendar counts from 1
    int dayNumber = 0;
    m_RemoveOldDays();
    for (const auto& reward : PlayerData::GetDailyRewards()) {
        ++dayNumber;
        auto state = DayState::Today;
        if (dayNumber < today)
            state = DayState::Passed;
        else if (dayNumber > today)
            state = DayState::Coming;
        m_AddDay(dayNumber, reward, state);
    }
}

/// Closes the popup, which also confirms the reward.
void DailyRewardView::OnEscaped()
{
    PlayerDataManager::SavedData().userConfirmedTodayReward = true;
    PlayerDataManager::Instance().Save();
    AudioManager::PlayPurchasedSound();
    ViewManager::HidePopup();
}
}
