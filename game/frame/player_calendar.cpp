// The functions of the profile for daily missions and rewards, seasonal events, promotion codes and skills.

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
constexpr int64_t MaxDaySeconds = 25 * 60 * 60;    // the longest day: that on which daylight saving time ends

/// The number of the first skill of each category. The other skills of the category have the following numbers.
constexpr int FirstSkills[] = {0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 200, 210};
constexpr int SkillsPerCategory = 4;

template <class T>
void AddOnce(std::vector<T>& list, T value)
{
    if (std::find(list.begin(), list.end(), value) == list.end())
        list.push_back(value);
}

/// Whether the stored end of a day is more than a day ahead. This happens if the machine's clock was wrong when the end was stored. Waiting
/// for such an end could take years.
bool IsTooFarAhead(const std::optional<int64_t>& endOfDay) { return endOfDay && *endOfDay > Time::UnixSeconds() + MaxDaySeconds; }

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

void PlayerData::KeepMissionsUntilMidnight()
{
    missionExpireTime = NextMidnight();
    PlayerDataManager::Instance().Save();
}

/// Resets the daily missions if a new day has begun since the last call.
void PlayerData::UpdateDailyMissions()
{
    const auto endOfDay = LocalTime::Read(missionExpireTime);
    const bool isNewProfile = missionExpireTime.empty();
    const bool wasStoredWithWrongClock = IsTooFarAhead(endOfDay);    // midnight is never more than a day away
    if (isNewProfile || wasStoredWithWrongClock) {
        KeepMissionsUntilMidnight();    // nothing is reset, since it isn't known whether a new day has begun
        return;
    }
    const bool isSameDay = endOfDay && *endOfDay > Time::UnixSeconds();
    if (isSameDay)
        return;
    if (!endOfDay)
        Log::Error("Failed to parse mission expire time");
    ResetDailyMissions();
    KeepMissionsUntilMidnight();
    PlayerDataManager::Instance().OnDailyMissionReset().Raise();
}

int64_t PlayerData::GetDailyMissionTimeSpanToReset() const
{
    return LocalTime::Read(missionExpireTime).value_or(Time::UnixSeconds()) - Time::UnixSeconds();
}

std::span<const DailyReward> PlayerData::GetDailyRewards() { return Rewards; }

const DailyReward& PlayerData::GetTodayReward() const
{
    return Rewards[static_cast<size_t>(std::clamp(dailyRewardIndex, 0, static_cast<int>(std::size(Rewards)) - 1))];
}

/// From now until midnight, the player can get one reward.
void PlayerData::StartRewardDay()
{
    dailyRewardResetTime = NextMidnight();
    receivedTodayReward = userConfirmedTodayReward = false;
    PlayerDataManager::Instance().Save();
}

/// Called if `dailyRewardResetTime` was stored while the machine's clock was wrong. Gives no reward until tomorrow, so that players can't
/// get additional rewards by changing the clock.
void PlayerData::SkipRewardUntilTomorrow()
{
    dailyRewardResetTime = NextMidnight();
    receivedTodayReward = userConfirmedTodayReward = true;
    PlayerDataManager::Instance().Save();
}

/// Adds the reward to the player's money, but not to the account book, which doesn't list daily rewards.
void PlayerData::GiveDailyReward()
{
    const auto& reward = GetTodayReward();
    int& money = reward.RewardType == DailyRewardType::Gold ? gold : cash;
    money = AddWithoutOverflow(money, reward.Amount);
    receivedTodayReward = true;
    PlayerDataManager::Instance().Save();
}

/// Gives the player today's reward, once a day. After a missed day, only restarts the calendar, and must be called again for the reward.
void PlayerData::UpdateDailyReward()
{
    const auto endOfRewardDay = LocalTime::Read(dailyRewardResetTime);
    const bool wasStoredWithWrongClock = IsTooFarAhead(endOfRewardDay);    // midnight is never more than a day away
    if (wasStoredWithWrongClock) {
        SkipRewardUntilTomorrow();
        return;
    }
    const int64_t now = Time::UnixSeconds();
    const bool isNewDay = endOfRewardDay && now >= *endOfRewardDay;
    const bool hasMissedDay = isNewDay && now >= LocalTime::NextMidnight(*endOfRewardDay);    // the day after the reward day is over, too
    if (hasMissedDay) {
        dailyRewardIndex = 0;
        StartRewardDay();
        return;
    }
    if (isNewDay) {
        StartRewardDay();
        dailyRewardIndex = (dailyRewardIndex + 1) % static_cast<int>(std::size(Rewards));
    } else if (!endOfRewardDay) {
        if (!dailyRewardResetTime.empty())    // empty in a new profile
            Log::Error("Failed to parse the reset time of the daily reward");
        StartRewardDay();
    }
    if (!receivedTodayReward)
        GiveDailyReward();
}

bool PlayerData::HasReceivedEventReward(GameEventType type, int year) const
{
    return std::ranges::count(ReceivedGameEventRewards, ReceivedGameEventReward{type, year}) > 0;
}

/// Returns the player's progress in the seasonal events of `year`. Adds an empty entry if the profile has none yet.
GameEventData& PlayerData::GetGameEventData(int year)
{
    for (auto& data : GameEvents) {
        if (data.Year == year)
            return data;
    }
    auto& added = GameEvents.emplace_back();
    added.Year = year;
    return added;
}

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

int PlayerData::GetSkillLevel(Skill skill) const
{
    const auto entry = std::ranges::find(skills, skill, &SkillData::skill);
    if (entry == skills.end())
        return 0;
    return std::min(entry->level, SkillStepOf(skill).MaxLevelForSale());    // older profiles can hold levels that are no longer for sale
}

void PlayerData::SetSkillLevel(Skill skill, int level)
{
    const auto entry = std::ranges::find(skills, skill, &SkillData::skill);
    if (entry == skills.end())
        skills.push_back({skill, level});
    else
        entry->level = level;
}

/// Returns the sum of the levels of all skills in the category.
int PlayerData::GetSkillLevels(SkillCategory category) const
{
    const auto categoryIndex = static_cast<size_t>(category) - 1;    // the categories are numbered from 1
    if (categoryIndex >= std::size(FirstSkills)) {
        Log::Error("Unknown Skill Category: " + EnumName(category));
        return 0;
    }
    const int firstSkill = FirstSkills[categoryIndex];
    int sum = 0;
    for (int skill = firstSkill; skill < firstSkill + SkillsPerCategory; ++skill)
        sum += GetSkillLevel(static_cast<Skill>(skill));
    return sum;
}
}
