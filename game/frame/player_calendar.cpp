// What changes in a profile with the days and the years, used codes, and skills.

#include "engine/core/enum_name.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "game/frame/ledgers.h"
#include "game/frame/local_time.h"
#include "game/frame/player_data.h"
#include "game/frame/player_data_manager.h"
#include "game/player/skill_steps.h"

#include <algorithm>

namespace Korvane {
namespace {
constexpr DailyReward Rewards[] = {{DailyRewardType::Cash, 50},  {DailyRewardType::Cash, 100}, {DailyRewardType::Cash, 150},
                                   {DailyRewardType::Gold, 5},   {DailyRewardType::Cash, 200}, {DailyRewardType::Cash, 250},
                                   {DailyRewardType::Cash, 300}, {DailyRewardType::Gold, 10},  {DailyRewardType::Cash, 350},
                                   {DailyRewardType::Cash, 400}, {DailyRewardType::Cash, 450}, {DailyRewardType::Gold, 15}};
constexpr int64_t LongestDaySeconds = 25 * 60 * 60;    // when the clocks are set back

/// The first skill of each category; its other three follow.
constexpr int FirstSkills[] = {0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 200, 210};
constexpr int SkillsInCategory = 4;

template <class T>
void AddOnce(std::vector<T>& list, T value)
{
    if (std::find(list.begin(), list.end(), value) == list.end())
        list.push_back(value);
}

/// The clock was wrong when this end was set: waiting for it could take years.
bool IsFarOff(const std::optional<int64_t>& end) { return end && *end > Time::UnixSeconds() + LongestDaySeconds; }

std::string NextMidnight() { return LocalTime::Text(LocalTime::NextMidnight(Time::UnixSeconds())); }
}

GameEventData::DailyCollectedGiftsData& GameEventData::ChristmasData::GetDailyCollectedGifts(int day)
{
    for (auto& entry : DailyCollectedGifts) {
        if (entry.Day == day)
            return entry;
    }
    return DailyCollectedGifts.emplace_back(DailyCollectedGiftsData{day, 0});
}

bool GameEventData::HalloweenData::IsRewardedQuest(GameEvents::HalloweenQuestType quest) const
{
    return std::ranges::count(RewardedQuests, quest) > 0;
}

bool GameEventData::HalloweenData::SetQuestRewarded(GameEvents::HalloweenQuestType quest)
{
    if (IsRewardedQuest(quest))
        return false;
    RewardedQuests.push_back(quest);
    return true;
}

// Daily missions.

void PlayerData::SetMissionClear(DailyMission mission) { AddOnce(clearedDailyMissions, mission); }
void PlayerData::SetMissionRewarded(DailyMission mission) { AddOnce(rewardedDailyMissions, mission); }
bool PlayerData::IsMissionCleared(DailyMission mission) const { return std::ranges::count(clearedDailyMissions, mission) > 0; }
bool PlayerData::IsMissionRewarded(DailyMission mission) const { return std::ranges::count(rewardedDailyMissions, mission) > 0; }

void PlayerData::ResetDailyMissions()
{
    clearedDailyMissions.clear();
    rewardedDailyMissions.clear();
    dailyKillCount = dailyWatchAdsCount = dailyPlayCount = dailyMultiplayCount = 0;
}

void PlayerData::UpdateDailyMissions()
{
    const auto end = LocalTime::Read(missionExpireTime);
    if (IsFarOff(end)) {    // what was done today stays done
        missionExpireTime = NextMidnight();
        PlayerDataManager::Instance().Save();
        return;
    }
    if (end && *end > Time::UnixSeconds())
        return;
    const bool isFirstDay = missionExpireTime.empty();
    if (!isFirstDay && !end)
        Log::Error("Failed to parse mission expire time");
    if (!isFirstDay)
        ResetDailyMissions();
    missionExpireTime = NextMidnight();    // also in place of a text that nobody can read
    PlayerDataManager::Instance().Save();
    if (!isFirstDay)
        PlayerDataManager::Instance().OnDailyMissionReset().Raise();
}

int64_t PlayerData::GetDailyMissionTimeSpanToReset() const
{
    return LocalTime::Read(missionExpireTime).value_or(Time::UnixSeconds()) - Time::UnixSeconds();
}

// The reward of the day.

std::span<const DailyReward> PlayerData::GetDailyRewards() { return Rewards; }

const DailyReward& PlayerData::GetTodayReward() const
{
    return Rewards[static_cast<size_t>(std::clamp(dailyRewardIndex, 0, static_cast<int>(std::size(Rewards)) - 1))];
}

void PlayerData::StartRewardDay()
{
    dailyRewardResetTime = NextMidnight();
    receivedTodayReward = userConfirmedTodayReward = false;
    PlayerDataManager::Instance().Save();
}

/// The one change of money that the account book doesn't list.
void PlayerData::GiveDailyReward()
{
    const auto& reward = GetTodayReward();
    int& money = reward.RewardType == DailyRewardType::Gold ? gold : cash;
    money = AccountBook::Sum(money, reward.Amount);
    receivedTodayReward = true;
    PlayerDataManager::Instance().Save();
}

void PlayerData::UpdateDailyReward()
{
    const auto end = LocalTime::Read(dailyRewardResetTime);
    if (IsFarOff(end)) {    // the next day brings the next reward
        dailyRewardResetTime = NextMidnight();
        receivedTodayReward = userConfirmedTodayReward = true;
        PlayerDataManager::Instance().Save();
    } else if (!end) {
        if (!dailyRewardResetTime.empty())
            Log::Error("Failed to parse the reset time of the daily reward");
        StartRewardDay();
    } else if (Time::UnixSeconds() >= LocalTime::NextMidnight(*end)) {    // a day was missed
        dailyRewardIndex = 0;
        StartRewardDay();
        return;    // the next call credits the first day
    } else if (Time::UnixSeconds() >= *end) {
        StartRewardDay();
        dailyRewardIndex = (dailyRewardIndex + 1) % static_cast<int>(std::size(Rewards));
    }
    if (!receivedTodayReward)
        GiveDailyReward();
}

// Seasonal events.

bool PlayerData::HasReceivedEventReward(GameEventType type, int year) const
{
    return std::ranges::count(ReceivedGameEventRewards, ReceivedGameEventReward{type, year}) > 0;
}

GameEventData& PlayerData::GetGameEventData(int year)
{
    for (auto& data : GameEvents) {
        if (data.Year == year)
            return data;
    }
    auto& data = GameEvents.emplace_back();
    data.Year = year;
    return data;
}

// Promotion codes.

bool PlayerData::WasUsedPromotion(std::string_view code) const
{
    const auto promotion = Promotion::FindPromotion(code);
    return promotion && std::ranges::count(usedPromotionCodes, *promotion) > 0;
}

void PlayerData::SaveUsedPromotion(std::string_view code)
{
    if (const auto promotion = Promotion::FindPromotion(code))
        usedPromotionCodes.push_back(*promotion);
}

// Skills.

int PlayerData::GetSkillLevel(Skill skill) const
{
    const auto entry = std::ranges::find(skills, skill, &SkillData::skill);
    return entry == skills.end() ? 0 : std::min(entry->level, StepOf(skill).ForSale());    // more were sold once
}

void PlayerData::SetSkillLevel(Skill skill, int level)
{
    const auto entry = std::ranges::find(skills, skill, &SkillData::skill);
    if (entry == skills.end())
        skills.push_back({skill, level});
    else
        entry->level = level;
}

int PlayerData::GetSkillLevels(SkillCategory category) const
{
    const auto number = static_cast<size_t>(category) - 1;
    if (number >= std::size(FirstSkills)) {
        Log::Error("Unknown Skill Category: " + EnumName(category));
        return 0;
    }
    int sum = 0;
    for (int i = 0; i < SkillsInCategory; ++i)
        sum += GetSkillLevel(static_cast<Skill>(FirstSkills[number] + i));
    return sum;
}
}
