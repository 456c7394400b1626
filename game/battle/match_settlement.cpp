// The end of a match: pays the reward, updates the local player's profile, and opens the next scene.

#include "game/battle/content_unlocks.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/match_achievements.h"
#include "game/battle/match_counters.h"
#include "game/battle/match_rewards.h"
#include "game/characters/player_perk.h"
#include "game/frame/application_events.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/leaderboard_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/scene_loader.h"
#include "game/frame/toast.h"
#include "game/kinds/modes.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr float DefeatNoticeSeconds = 8;
constexpr int MinKillsForBoost = 10;    // a lost match with fewer kills doesn't raise the rewards of the next matches

/// Whether the match pays a reward and leads to the result screen.
bool IsPaid(GameMode mode, bool isCleared, int kills)
{
    switch (mode) {
    case GameMode::ShootingRange: return false;
    case GameMode::Tutorial: {
        const bool isFirstCompletion = PrefsData::ShowTutorialReward.Get();    // false if the player has completed the tutorial before
        return kills > 0 && isCleared && isFirstCompletion;
    }
    case GameMode::StealthTutorial: return kills > 0 && !isCleared;    // clearing it unlocks the stealth modes instead
    default: return kills > 0 || isCleared;
    }
}

std::optional<GameEventType> CurrentSeason()
{
    if (GlobalData::IsChristmas())
        return GameEventType::Christmas;
    if (GlobalData::IsHalloween())
        return GameEventType::Halloween;
    return std::nullopt;
}

/// Collects what the reward depends on. The caller adds the facts about the players in the room.
MatchFacts CollectFacts(const InGameManager& match, GameModeBase& mode)
{
    auto& profile = PlayerDataManager::SavedData();
    const auto* stealth = mode.As<StealthModeBase>();
    return {
        .GameMode = GlobalData::GameMode,
        .Difficulty = GlobalData::Difficulty,
        .GameLength = GlobalData::GameLength,
        .Season = CurrentSeason(),
        .PaidKills = match.Bodycount(),           // all kills of the team
        .KillsForLifetimeTotal = mode.Kills(),    // each mode decides which kills count for this total
        .IsCleared = mode.IsCleared(),
        .IsInStealth = stealth && stealth->m_StealthStatus == StealthStatus::Stealth,
        .RewardOfMode = mode.Facts().Reward,
        .BountyCash = mode.ExtraCashReward(),
        .BountyEXP = mode.ExtraEXPReward(),
        .PerkBonusEXP = match.m_PerkBonusEXP,
        .CollectedCashItems = match.m_CollectedCash,
        .RewardBoost = GlobalData::GetRewardBoost(),
        .Loadout = profile.GetPerkEquipment(*GlobalData::ActivePerk),
        .RichmanLevel = profile.GetSkillLevel(Skill::Richman),
        .MilitarySchoolLevel = profile.GetSkillLevel(Skill::MilitarySchool),
        .HasVeteran = match.HasAbility(AbilityType::Veteran),    // bought by the local player; always false in a room
        .HasKnowledgeBoost = profile.itemKnowledgeBoost,
        .IsTaskForceMember = profile.IsTaskForceMember(),
    };
}

/// Gives experience to the perk. Returns the cash for its new levels.
int GainExperience(PerkData& perk, int exp)
{
    auto& log = XPLogManager::XPLog();
    log.CreateXPTransaction(XPTransactionType::GameClearReward, perk.perkType, exp);
    int cash = 0;
    for (const auto& reached : perk.AddEXP(exp)) {
        // The level-up has used up this experience.
        log.CreateXPTransaction(XPTransactionType::LevelUpReset, perk.perkType, reached.RequiredEXP);
        cash += reached.Cash;
        ApplicationEvents::OnLevelUp.Raise(reached.Level);
    }
    return cash;
}

void PayCash(TransactionType reason, int cash)
{
    if (cash > 0)
        PlayerDataManager::SavedData().AddCash(reason, cash);
}

/// Adds the kills, the match itself and the seasonal items that were collected in it to the counters in the profile.
void UpdateCounters(InGameManager& match, const GameModeBase& mode, const MatchFacts& result)
{
    auto& profile = PlayerDataManager::SavedData();
    CountLifetimeKills(profile, mode.GameMode(), result.KillsForLifetimeTotal);
    const bool isLesson = mode.Facts().Is(ModeTrait::Lesson);
    if (!isLesson) {
        profile.UpdateDailyMissions();    // midnight may have passed
        CountForDailyMissions(profile, result.PaidKills, MultiplayerManager::IsMultiplayerMatch);
    }
    if (const auto season = CurrentSeason()) {
        const int countedGifts =
            CountSeasonalItems(profile, *season, GlobalData::WorldDateTime, match.m_CollectedSouls, match.m_CollectedGifts);
        match.m_CollectedGifts = countedGifts;    // only some gifts count on each day; the match forgets the others
    }
}

void UnlockAchievements(GameModeBase& mode, bool hasReachedPaidLevel)
{
    const auto* stealth = mode.As<StealthModeBase>();
    const MatchEnd matchEnd{.GameMode = GlobalData::GameMode,
                            .Difficulty = GlobalData::Difficulty,
                            .IsCleared = mode.IsCleared(),
                            .WentLoud = stealth && stealth->m_StealthStatus == StealthStatus::Loud,
                            .HasReachedPaidLevel = hasReachedPaidLevel};
    for (const auto achievement : EarnedAchievements(matchEnd, PlayerDataManager::SavedData(), PlayerDataManager::ActivePerk()))
        AchievementManager::Unlock(achievement);
}

/// Unlocks the stealth modes in the profile.
void UnlockStealthModes()
{
    auto& profile = PlayerDataManager::SavedData();
    if (profile.StealthTutorialPlayed)
        return;    // they are unlocked already
    profile.StealthTutorialPlayed = true;
    PlayerDataManager::Instance().Save();
}

/// Shows why a match without pay was lost and, in modes that pay for kills, that there is no pay without kills.
void ShowUnpaidDefeat(const GameModeBase& mode, MissionFailureType failure)
{
    std::string text = GameModeBase::GetMissionFailureText(failure);
    const bool paysForKills = !mode.Facts().Is(ModeTrait::Practice);
    if (paysForKills)
        text += "\n" + LanguageManager::Data().game.NoKillsNoPay;
    Toast::Show(text, DefeatNoticeSeconds);
}

/// Updates what the room knows about the local player: the match is over.
void ReportMatchEnd()
{
    MultiplayerManager::GameOver = true;
    MultiplayerManager::ReadyToPlay = false;
    MultiplayerManager::IsChangingEquipment = false;
    const bool isStillInRoom = MultiplayerManager::IsMultiplayer();
    if (isStillInRoom)
        MultiplayerManager::UpdatePlayerCustomProperties();    // sends these values
}
}

InGameManager::Team InGameManager::Team::InRoom()
{
    const auto isPrivilegedTactician = [](const PlayerPerk& perk) { return perk.perkType == PerkType::Tactician && perk.HasPrivilege(); };
    const auto players = RoomClient::Main().Players();
    const auto perks = PlayerPerk::OfTeam();
    return {.Players = static_cast<int>(players.size()),
            .PrivilegedTacticians = static_cast<int>(std::ranges::count_if(perks, isPrivilegedTactician))};
}

/// Ends the match: pays the reward and opens the next scene.
void InGameManager::GameOver()
{
    if (m_GameOver) {
        Log::Warning("Game is already over.");
        return;
    }
    m_GameOver = true;
    Dialog::CloseQuestions();    // for example, whether the player wants to leave the match
    m_OnGameOver.Raise();
    if (MultiplayerManager::IsMultiplayerMatch)
        ReportMatchEnd();
    const auto mode = GameModeBase::Instance();    // null in test scenes without a game mode
    if (mode && IsPaid(GlobalData::GameMode, mode->IsCleared(), m_Bodycount)) {
        ApplyResult(*mode);
        AudioManager::PlayMusic(Sound("GameResultMusic"));
        SceneLoader::LoadScene("GameResult");
        return;
    }
    if (mode) {
        const bool hasClearedStealthTutorial = GlobalData::GameMode == GameMode::StealthTutorial && mode->IsCleared();
        if (hasClearedStealthTutorial)
            UnlockStealthModes();    // instead of a reward: clearing this tutorial isn't paid
        if (const auto failure = mode->Failure())
            ShowUnpaidDefeat(*mode, *failure);
    }
    SceneLoader::LoadScene("Start");    // the main menu
}

/// Pays the reward and updates the profile. The order matters: the reward is calculated before this match raises the rewards of the next
/// ones, the result screen needs the perk as it was before the match, and achievements need the updated profile.
void InGameManager::ApplyResult(GameModeBase& mode)
{
    auto& profile = PlayerDataManager::SavedData();
    auto& perk = PlayerDataManager::ActivePerk();
    const bool isLesson = mode.Facts().Is(ModeTrait::Lesson);

    PrefsData::LimitedSaleCount.Set(PrefsData::LimitedSaleCount.Get() + 1);    // matches since the last discount offer
    ++profile.totalGamePlayed;
    if (MultiplayerManager::IsMultiplayerMatch)
        ++profile.TotalMultiplayerPlayed;
    std::vector<Content> unlocked;
    if (!isLesson)
        unlocked =
            UnlockContent(profile.playableContent, mode.GameMode(), mode.IsCleared(), GlobalData::Difficulty, GlobalData::GameSpawnSpeed);

    auto facts = CollectFacts(*this, mode);
    const Team team = m_TeamAtVictory ? *m_TeamAtVictory : Team::InRoom();
    facts.PrivilegedTacticians = team.PrivilegedTacticians;
    if (MultiplayerManager::IsMultiplayerMatch) {
        facts.OnlinePlayers = std::max(team.Players, 1);    // the local player counts even after leaving the room
        // Not `m_PlayTime`: in a room, the match also goes on while the player has the pause menu open.
        LimitByPlayTime(facts, static_cast<float>(Time::Now() - m_BeganAt));
    }
    const auto rewards = CalculateRewards(facts);
    const bool raisesBoost = m_Bodycount >= MinKillsForBoost || mode.IsCleared();
    if (!isLesson && raisesBoost)
        ++GlobalData::GenuineGamePlay;    // raises the rewards of the next matches until the game is closed
    PayCash(TransactionType::GameClearReward, rewards.RewardCash + rewards.ExtraCash);
    GlobalData::GameResultData = {
        .GameMode = mode.GameMode(),
        .Difficulty = GlobalData::Difficulty,
        .Kills = m_Bodycount,
        .Carnages = m_CarnageCount,
        .RewardCash = rewards.RewardCash,
        .ExtraCash = rewards.ExtraCash,
        .RewardEXP = rewards.RewardEXP,
        .ExtraEXP = rewards.ExtraEXP,
        // The perk as it was before the match. The result screen shows its progress from there.
        .PerkType = perk.perkType,
        .PerkLevel = perk.level,
        .PerkEXP = perk.exp,
        .PerkTier = perk.tier,
        .PlayTime = m_PlayTime,
        .UnlockedContent = std::move(unlocked),
        .IsCleared = mode.IsCleared(),
    };
    const int levelUpCash = GainExperience(perk, rewards.RewardEXP + rewards.ExtraEXP);
    PayCash(TransactionType::LevelupReward, levelUpCash);

    UpdateCounters(*this, mode, facts);
    PlayerDataManager::Instance().Save();
    const bool hasReachedPaidLevel = levelUpCash > 0;
    UnlockAchievements(mode, hasReachedPaidLevel);
    if (!MultiplayerManager::IsMultiplayerMatch)
        LeaderboardManager::Upload(mode.GameMode(), GlobalData::Difficulty, m_Score);
}
}
