#include "game/progression/daily_missions_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/platform_settings.h"
#include "game/frame/player_data_manager.h"

namespace Korvane::View {
namespace {
using Texts = decltype(LanguageScheme::dailyMissionsView);

struct MissionFacts {
    DailyMission Id;
    std::string Texts::* Title;
    std::string Texts::* Description;
    Price Reward;
    bool IsMultiplayer = false;
};
using enum DailyMission;
constexpr bool InCash = false, InGold = true, ForMultiplayer = true;
/// The screen lists the missions in this order.
constexpr MissionFacts Missions[] = {
    {KillEnemies250, &Texts::killEnemies250, &Texts::killEnemies250Description, {20, InCash}},
    {KillEnemies500, &Texts::killEnemies500, &Texts::killEnemies500Description, {40, InCash}},
    {KillEnemies750, &Texts::killEnemies750, &Texts::killEnemies750Description, {60, InCash}},
    {KillEnemies1000, &Texts::killEnemies1000, &Texts::killEnemies1000Description, {80, InCash}},
    {KillEnemies2000, &Texts::KillEnemies2000, &Texts::KillEnemies2000Description, {1, InGold}},
    {PlayAnyGameMode1, &Texts::playAnyGameMode1, &Texts::playAnyGameMode1Description, {20, InCash}},
    {PlayAnyGameMode3, &Texts::playAnyGameMode3, &Texts::playAnyGameMode3Description, {40, InCash}},
    {PlayAnyGameMode5, &Texts::playAnyGameMode5, &Texts::playAnyGameMode5Description, {60, InCash}},
    {WatchAds1, &Texts::watchAds1, &Texts::watchAds1Description, {25, InCash}},
    {WatchAds3, &Texts::watchAds3, &Texts::watchAds3Description, {50, InCash}},
    {WatchAds5, &Texts::watchAds5, &Texts::watchAds5Description, {1, InGold}},
    {WatchAds10, &Texts::watchAds10, &Texts::watchAds10Description, {1, InGold}},
    {PlayMultiplayer1, &Texts::PlayMultiplayer1, &Texts::PlayMultiplayer1Description, {50, InCash}, ForMultiplayer},
    {PlayMultiplayer3, &Texts::PlayMultiplayer3, &Texts::PlayMultiplayer3Description, {100, InCash}, ForMultiplayer},
    {PlayMultiplayer5, &Texts::PlayMultiplayer5, &Texts::PlayMultiplayer5Description, {1, InGold}, ForMultiplayer},
    {PlayMultiplayer10, &Texts::PlayMultiplayer10, &Texts::PlayMultiplayer10Description, {1, InGold}, ForMultiplayer},
};
}

/// Adds a row for each mission. Leaves out multiplayer missions in a version without multiplayer.
void DailyMissionsView::OnInitialized()
{
    for (const auto& mission : Missions) {    // static data, so the click handlers can refer to them
        if (mission.IsMultiplayer && !PlatformSettings::MultiplayerEnabled)
            continue;
        const Row row = m_AddRow(mission.Id, mission.Reward);
        row.TakeRewardButton->OnClick().Add(this, [this, &mission] { Claim(mission.Id, mission.Reward); });
        m_Rows[mission.Id] = row;
    }
}

void DailyMissionsView::OnLanguageChanged(const LanguageScheme& texts)
{
    const auto& missionTexts = texts.dailyMissionsView;
    for (const auto& mission : Missions) {
        const auto found = m_Rows.find(mission.Id);
        if (found == m_Rows.end())    // a multiplayer mission in a version without multiplayer
            continue;
        const auto& row = found->second;
        const std::string reward = mission.Reward.IsGold
                                       ? FormatText("<color=#FFFF00>{0} +{1} G</color>", texts.common.Gold, mission.Reward.Amount)
                                       : FormatText("<color=#00FF4A>{0} +{1} $</color>", texts.common.Cash, mission.Reward.Amount);
        const std::string &title = missionTexts.*mission.Title, &description = missionTexts.*mission.Description;
        row.TitleText->SetText(title);
        row.DetailsText->SetText(reward + "   " + description);
    }
}

void DailyMissionsView::OnShow()
{
    m_ScrollRect->SetPosition({0, 1});    // the top
    UpdateView();
    PlayerDataManager::Instance().OnDailyMissionReset().Add(this, &DailyMissionsView::UpdateView);
    m_CoUpdateTime.Stop();
    m_CoUpdateTime = Start(CoUpdateTime());
}

void DailyMissionsView::OnHide()
{
    m_CoUpdateTime.Stop();
    PlayerDataManager::Instance().OnDailyMissionReset().Remove(this, &DailyMissionsView::UpdateView);
}

void DailyMissionsView::UpdateView()
{
    const auto& profile = PlayerDataManager::SavedData();
    for (const auto& [mission, row] : m_Rows) {
        State state = State::Open;
        if (profile.IsMissionRewarded(mission))
            state = State::Rewarded;
        else if (profile.IsMissionCleared(mission))
            state = State::Cleared;
        row.TakeRewardButton->SetInteractable(state == State::Cleared);
        row.Done->SetActive(state == State::Rewarded);
        m_ShowState(row, state);
    }
}

void DailyMissionsView::Claim(DailyMission mission, const Price& reward)
{
    auto& profile = PlayerDataManager::SavedData();
    if (profile.IsMissionRewarded(mission)) {    // unexpected: `UpdateView` has disabled the button
        Log::Warning("Duplicated Reward Detected.");
        return;
    }
    if (!profile.IsMissionCleared(mission)) {    // the missions were reset at midnight, while the list was open
        UpdateView();
        return;
    }
    reward.Credit(TransactionType::DailyMission);
    profile.SetMissionRewarded(mission);
    PlayerDataManager::Instance().Save();
    AudioManager::PlayPurchasedSound();
    UpdateView();
}

/// Shows, in each second, the time that is left until the missions are reset.
Routine DailyMissionsView::CoUpdateTime()
{
    for (;;) {
        auto& profile = PlayerDataManager::SavedData();
        profile.UpdateDailyMissions();    // resets the missions if midnight has passed
        const int64_t secondsLeft = profile.GetDailyMissionTimeSpanToReset();
        // At midnight, a whole day is left. `% 24` then shows 0 hours instead of 24.
        const int64_t hours = secondsLeft / 3600 % 24, minutes = secondsLeft / 60 % 60, seconds = secondsLeft % 60;
        m_RemainTimeText->SetText(FormatText(LanguageManager::Data().dailyMissionsView.remainTimeToReset, hours, minutes, seconds));
        co_await RealSeconds(1);
    }
}
}
