// The end of a match: what it brings the player at this machine, and where he goes.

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
constexpr float DefeatSeconds = 8;    // for the reason of a defeat without a result
constexpr int GenuineKills = 10;      // with fewer, a lost match doesn't raise the next rewards

/// A lost match without a kill pays nothing, and little is paid where the player only learns.
bool IsPaid(bool isCleared, int kills)
{
    switch (GlobalData::GameMode) {
    case GameMode::ShootingRange: return false;
    case GameMode::Tutorial: return kills > 0 && isCleared && PrefsData::ShowTutorialReward.Get();
    case GameMode::StealthTutorial: return kills > 0 && !isCleared;
    default: return kills > 0 || isCleared;
    }
}

std::optional<GameEventType> CurrentSeason()
{
    if (GlobalData::IsChristmas())
        return GameEventType::Christmas;
    return GlobalData::IsHalloween() ? std::optional(GameEventType::Halloween) : std::nullopt;
}

MatchFacts CollectFacts(const InGameManager& match, GameModeBase& mode)
{
    auto& profile = PlayerDataManager::SavedData();
    const auto* stealth = mode.As<StealthModeBase>();
    return {
        .GameMode = GlobalData::GameMode,
        .Difficulty = GlobalData::Difficulty,
        .GameLength = GlobalData::GameLength,
        .Season = CurrentSeason(),
        .Kills = match.Bodycount(),
        .LifetimeKills = mode.Kills(),
        .IsCleared = mode.Clear(),
        .IsInStealth = stealth && stealth->m_StealthStatus == StealthStatus::Stealth,
        .Pays = mode.Facts().Pays,
        .ExtraCashReward = mode.ExtraCashReward(),
        .ExtraEXPReward = mode.ExtraEXPReward(),
        .PerkBonusEXP = match.m_PerkBonusEXP,
        .CollectedCash = match.m_CollectedCash,
        .RewardBoost = GlobalData::GetRewardBoost(),
        .Loadout = profile.GetPerkEquipment(*GlobalData::ActivePerk),
        .RichmanLevel = profile.GetSkillLevel(Skill::Richman),
        .MilitarySchoolLevel = profile.GetSkillLevel(Skill::MilitarySchool),
        .HasVeteran = match.HasAbility(AbilityType::Veteran),
        .HasKnowledgeBoost = profile.itemKnowledgeBoost,
        .IsTaskForceMember = profile.IsTaskForceMember(),
    };
}

/// Returns the cash that its new levels are worth.
int GainExperience(PerkData& perk, int exp)
{
    auto& log = XPLogManager::XPLog();
    log.CreateXPTransaction(XPTransactionType::GameClearReward, perk.perkType, exp);
    int cash = 0;
    for (const auto& reached : perk.Gain(exp)) {
        log.CreateXPTransaction(XPTransactionType::LevelUpReset, perk.perkType, reached.RequiredEXP);
        cash += reached.Cash;
        ApplicationEvents::OnLevelUp.Raise(reached.Level);
    }
    return cash;
}

void Pay(TransactionType cause, int cash)
{
    if (cash > 0)
        PlayerDataManager::SavedData().AddCash(cause, cash);
}

/// Toward his life, the day and the season.
void Count(InGameManager& match, const GameModeBase& mode, const MatchFacts& facts)
{
    auto& profile = PlayerDataManager::SavedData();
    CountLifetimeKills(profile, mode.GameMode(), facts.LifetimeKills);
    if (!mode.Facts().Is(ModeTrait::Lesson)) {
        profile.UpdateDailyMissions();    // midnight may have passed
        CountDailyMissions(profile, facts.Kills, MultiplayerManager::IsMultiplayerMatch);
    }
    if (const auto season = CurrentSeason())
        CountSeason(profile, *season, GlobalData::WorldDateTime, match.m_CollectedSouls, match.m_CollectedGifts);
}

void UnlockAchievements(GameModeBase& mode, bool hasLeveledUp)
{
    const auto* stealth = mode.As<StealthModeBase>();
    const MatchEnd end{.GameMode = GlobalData::GameMode,
                       .Difficulty = GlobalData::Difficulty,
                       .IsCleared = mode.Clear(),
                       .WentLoud = stealth && stealth->m_StealthStatus == StealthStatus::Loud,
                       .HasLeveledUp = hasLeveledUp};
    for (const auto achievement : EarnedAchievements(end, PlayerDataManager::SavedData(), PlayerDataManager::ActivePerk()))
        AchievementManager::Unlock(achievement);
}

/// What pays nothing has no result to show: only the reason of a defeat is told.
void TellWithoutResult(const GameModeBase& mode)
{
    auto& profile = PlayerDataManager::SavedData();
    if (GlobalData::GameMode == GameMode::StealthTutorial && mode.Clear() && !std::exchange(profile.StealthTutorialPlayed, true))
        PlayerDataManager::Instance().Save();
    const auto failure = mode.Failure();
    if (!failure)
        return;
    const bool couldPay = !mode.Facts().Is(ModeTrait::Practice);
    Toast::Show(GameModeBase::GetMissionFailureText(*failure) + (couldPay ? "\n" + LanguageManager::Data().game.NoKillsNoPay : ""),
                DefeatSeconds);
}
}

InGameManager::Comrades InGameManager::Comrades::InRoom()
{
    const auto players = RoomClient::Main().Players();
    return {.Players = static_cast<int>(players.size()),
            .PrivilegedTacticians = static_cast<int>(std::ranges::count_if(
                PlayerPerk::OfTeam(), [](const PlayerPerk& perk) { return perk.perkType == PerkType::Tactician && perk.HasPrivilege(); }))};
}

void InGameManager::GameOver()
{
    if (m_GameOver) {
        Log::Warning("Game is already over.");
        return;
    }
    m_GameOver = true;
    Dialog::WithdrawQuestion();    // such as whether to leave
    m_OnGameOver.Raise();
    if (MultiplayerManager::IsMultiplayerMatch) {
        MultiplayerManager::GameOver = true;
        MultiplayerManager::ReadyToPlay = MultiplayerManager::IsChangingEquipment = false;
        if (MultiplayerManager::IsMultiplayer())
            MultiplayerManager::UpdatePlayerCustomProperties();
    }
    const auto mode = GameModeBase::Instance();    // a trial ground has none
    if (!mode || !IsPaid(mode->Clear(), m_Bodycount)) {
        if (mode)
            TellWithoutResult(*mode);
        SceneLoader::LoadScene("Start");
        return;
    }
    Settle(*mode);
    AudioManager::PlayMusic(Sound("GameResultMusic"));
    SceneLoader::LoadScene("GameResult");
}

/// The order counts: a reward is worked out before the match itself raises the next ones, the result shows the perk as it was before
/// the match, and achievements look at the profile as it is now.
void InGameManager::Settle(GameModeBase& mode)
{
    auto& profile = PlayerDataManager::SavedData();
    auto& perk = PlayerDataManager::ActivePerk();
    const bool isLesson = mode.Facts().Is(ModeTrait::Lesson);

    PrefsData::LimitedSaleCount.Set(PrefsData::LimitedSaleCount.Get() + 1);
    ++profile.totalGamePlayed;
    profile.TotalMultiplayerPlayed += MultiplayerManager::IsMultiplayerMatch;
    std::vector<Content> unlocked;
    if (!isLesson)
        unlocked =
            UnlockContent(profile.playableContent, mode.GameMode(), mode.Clear(), GlobalData::Difficulty, GlobalData::GameSpawnSpeed);

    auto facts = CollectFacts(*this, mode);
    const auto [players, tacticians] = m_WonWith ? *m_WonWith : Comrades::InRoom();
    facts.PrivilegedTacticians = tacticians;
    if (MultiplayerManager::IsMultiplayerMatch) {
        facts.OnlinePlayers = std::max(players, 1);    // he himself is left, if nobody else
        LimitToTime(facts, m_PlayTime);
    }
    const auto rewards = CalculateRewards(facts);
    if (!isLesson && (m_Bodycount >= GenuineKills || mode.Clear()))
        ++GlobalData::GenuineGamePlay;
    Pay(TransactionType::GameClearReward, rewards.RewardCash + rewards.ExtraCash);
    GlobalData::GameResultData = {
        .GameMode = mode.GameMode(),
        .Difficulty = GlobalData::Difficulty,
        .Kills = m_Bodycount,
        .Carnages = m_CarnageCount,
        .RewardCash = rewards.RewardCash,
        .ExtraCash = rewards.ExtraCash,
        .RewardEXP = rewards.RewardEXP,
        .ExtraEXP = rewards.ExtraEXP,
        .PerkType = perk.perkType,
        .PerkLevel = perk.level,
        .PerkEXP = perk.exp,
        .PerkTier = perk.tier,
        .PlayTime = m_PlayTime,
        .UnlockedContent = std::move(unlocked),
        .IsCleared = mode.Clear(),
    };
    const int levelupCash = GainExperience(perk, rewards.RewardEXP + rewards.ExtraEXP);
    Pay(TransactionType::LevelupReward, levelupCash);

    Count(*this, mode, facts);
    PlayerDataManager::Instance().Save();
    UnlockAchievements(mode, levelupCash > 0);
    if (!MultiplayerManager::IsMultiplayerMatch)
        LeaderboardManager::Upload(mode.GameMode(), GlobalData::Difficulty, m_Score);
}
}
