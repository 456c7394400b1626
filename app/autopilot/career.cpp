#include "app/autopilot/career.h"

#include "engine/loop.h"
#include "engine/scene/scenes.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"
#include "game/menus/match_start.h"
#include "game/menus/view_manager.h"

#include <cstdio>

namespace Korvane {
namespace {
using enum Content;
/// What unlocks each difficulty above `Easy`.
constexpr Content DifficultyContent[] = {NormalDifficulty,    HardDifficulty,           ExtremeDifficulty,
                                         NightmareDifficulty, UltraNightmareDifficulty, HellsHighwayDifficulty};

/// Whether a career plays this mode. The tab `Others` contains the tutorials and the shooting range.
bool IsPartOfCareer(const ModeFacts& facts) { return facts.Tab != GameModeType::Others && MatchStart::IsPlayable(facts.Mode); }

std::vector<Difficulty> GetUnlockedDifficulties()
{
    std::vector<Difficulty> unlocked = {Difficulty::Easy};    // never locked
    for (const auto content : DifficultyContent) {            // one for each of the other difficulties
        if (!PlayerDataManager::SavedData().playableContent.IsUnlocked(content))
            break;
        const int next = static_cast<int>(unlocked.back()) + 1;
        unlocked.push_back(static_cast<Difficulty>(next));
    }
    return unlocked;
}

/// Returns the unlocked modes that a career plays.
std::vector<GameMode> GetUnlockedModes()
{
    std::vector<GameMode> unlocked;
    for (const auto& facts : Modes()) {
        const auto lock = RequiredContentOf(facts.Mode);    // null if the mode is never locked
        const bool isUnlocked = !lock || PlayerDataManager::SavedData().playableContent.IsUnlocked(*lock);
        if (isUnlocked && IsPartOfCareer(facts))
            unlocked.push_back(facts.Mode);
    }
    return unlocked;
}

bool IsInMenus() { return Scenes::ActiveName() == "Start" && View::ViewManager::CurrentView(); }
}

/// Stores the result of each match when it ends, and starts the matches.
void Career::OnStart()
{
    Get<MatchRecorder>()->OnEnded().Add(this, [this](const MatchRecord& record) {
        m_LastMatch = record;
        m_UnlockedContent.clear();
        const auto& result = GlobalData::GameResultData;
        if (!result)    // the result screen has already taken it
            return;
        for (const auto content : result->UnlockedContent)
            m_UnlockedContent += " " + EnumName(content);
    });
    Start(CoPlayMatches());
}

/// Plays `m_MatchCount` matches and prints a row for each. Before each match, the player buys things in the menus.
Routine Career::CoPlayMatches()
{
    // "opened": the modes and other content that the match has unlocked
    std::printf("match  %s  earned   cash  weapon                bought before | opened\n", MatchRecord::ColumnHeadings());
    for (int match = 0; match < m_MatchCount; ++match) {
        co_await Until(&IsInMenus);
        co_await CoGoShopping();
        if (match == 0)    // new players begin with the tutorial
            GlobalData::GameMode = GameMode::Tutorial;
        else
            ChooseMatch();
        const int cashBefore = PlayerDataManager::SavedData().cash;
        MatchStart::LoadMatch();
        co_await Until([this] { return m_LastMatch.has_value(); });         // until the match has ended
        m_EarnedCash = PlayerDataManager::SavedData().cash - cashBefore;    // includes the rewards for level-ups
        PrintMatch(match);
        auto& attempts = m_Attempts[{m_LastMatch->Mode, m_LastMatch->Difficulty}];
        ++attempts.Count;
        attempts.IsWon |= m_LastMatch->IsWon;
        m_LastMatch.reset();
        m_ChosenItems.clear();    // `CoGoShopping` lists the next purchases there
        // A match without a reward leads to the menus at once, without the result screen.
        co_await Until([] { return Scenes::ActiveName() == "GameResult" || IsInMenus(); });
        if (!IsInMenus())
            SceneLoader::LoadScene("Start");    // leaves the result screen for the menus
    }
    Loop::Quit();
}

/// Chooses an unlocked mode and an unlocked difficulty: if possible, a combination that the player hasn't won yet. Among several, chooses
/// the one with the fewest attempts.
void Career::ChooseMatch() const
{
    const auto isPreferred = [](const Attempts& attempts, const Attempts& other) {
        if (attempts.IsWon != other.IsWon)
            return !attempts.IsWon;
        return attempts.Count < other.Count;
    };
    const auto attemptsAt = [this](GameMode mode, Difficulty difficulty) {
        const auto known = m_Attempts.find({mode, difficulty});
        return known == m_Attempts.end() ? Attempts() : known->second;
    };
    std::optional<Attempts> attemptsAtChosen;
    for (const auto difficulty : GetUnlockedDifficulties()) {
        for (const auto mode : GetUnlockedModes()) {
            const Attempts attempts = attemptsAt(mode, difficulty);
            if (!attemptsAtChosen || isPreferred(attempts, *attemptsAtChosen)) {
                attemptsAtChosen = attempts;
                GlobalData::GameMode = mode;
                GlobalData::Difficulty = difficulty;
            }
        }
    }
}

void Career::PrintMatch(int index) const
{
    auto& profile = PlayerDataManager::SavedData();
    const auto weapon = profile.GetPerkEquipment(GlobalData::GetCurrentPerkType()).Equipment.primaryWeapon;
    std::printf("%5d  %s  %6d %6d  %-20s %s |%s\n", index + 1, m_LastMatch->Row().c_str(), m_EarnedCash, profile.cash,
                EnumName(weapon).c_str(), m_ChosenItems.c_str(), m_UnlockedContent.c_str());
    std::fflush(stdout);
}
}
