#include "game/frame/advertisements_manager.h"

#include "engine/core/text_format.h"
#include "engine/platform/ads_service.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"

namespace Korvane {
namespace {
constexpr const char* Rewarded = "";    // `ShowAdvertisements` answers this if the player gets the reward, otherwise an error text

/// Counts one more watched advertisement, and completes the daily missions whose number is reached.
void CountForDailyMissions()
{
    auto& data = PlayerDataManager::SavedData();
    data.UpdateDailyMissions();    // resets the counters if a new day has begun
    ++data.dailyWatchAdsCount;
    struct Goal {
        int Count;
        DailyMission Mission;
    };
    for (const auto& goal :
         {Goal{1, DailyMission::WatchAds1}, {3, DailyMission::WatchAds3}, {5, DailyMission::WatchAds5}, {10, DailyMission::WatchAds10}}) {
        if (data.dailyWatchAdsCount >= goal.Count)
            data.SetMissionClear(goal.Mission);
    }
}
}

bool AdvertisementsManager::IsAdsReady() { return AdsService::Current().IsReady(); }

/// Shows an advertisement. The answer arrives later: `Rewarded`, or the reason why the player gets no reward.
AsyncResult<std::string> AdvertisementsManager::ShowAdvertisements()
{
    const AsyncResult<std::string> answer;    // `CoShow` gets a copy, which shares the value
    if (IsAdsReady())
        Instance().Start(Instance().CoShow(answer));
    else
        answer.Give("Advertisement is not ready.");
    return answer;
}

/// Waits for the end of the advertisement and gives the answer of `ShowAdvertisements`.
Routine AdvertisementsManager::CoShow(AsyncResult<std::string> answer)
{
    const auto result = co_await AdsService::Current().ShowRewarded();
    const auto& texts = LanguageManager::Data().common;
    switch (result.How) {
    case AdsService::Outcome::Watched:
        CountForDailyMissions();
        answer.Give(Rewarded);
        break;
    case AdsService::Outcome::Skipped: answer.Give(texts.AdSkipped); break;
    case AdsService::Outcome::Interrupted: answer.Give(texts.adsFailed); break;
    case AdsService::Outcome::NotShown:
        // This dialog also shows the error code. While it is open, the callers don't show the answer themselves.
        AudioManager::PlayErrorSound();
        Dialog::Alert(FormatText("{0}\n({1}, {2})", texts.adsFailed, result.Error, result.Message));
        answer.Give(result.Message.empty() ? "Failed to show advertisement." : result.Message);
        break;
    }
}
}
