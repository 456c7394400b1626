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
/// What must be earned before a difficulty can be chosen; `Easy` is always open.
constexpr Content DifficultyKeys[] = {NormalDifficulty,    HardDifficulty,           ExtremeDifficulty,
                                      NightmareDifficulty, UltraNightmareDifficulty, HellsHighwayDifficulty};

bool IsInMenus() { return Scenes::ActiveName() == "Start" && View::ViewManager::CurrentView(); }
}

void Career::OnStart()
{
    Get<MatchWatch>()->OnEnded().Add(this, [this](const MatchRecord& record) {
        m_Last = record;
        const auto& result = GlobalData::GameResultData;
        m_Opened.clear();
        for (const auto content : result ? result->UnlockedContent : std::vector<Content>())
            m_Opened += " " + EnumName(content);
    });
    Start(CoLive());
}

Routine Career::CoLive()
{
    std::printf("match  %s  earned   cash  weapon                bought before | opened\n", MatchRecord::Head());
    for (int match = 0; match < m_Matches; ++match) {
        co_await Until(&IsInMenus);
        co_await CoGoShopping();
        if (match == 0)
            GlobalData::GameMode = GameMode::Tutorial;
        else
            ChooseMatch();
        const int cash = PlayerDataManager::SavedData().cash;
        MatchStart::LoadMatch();
        co_await Until([this] { return m_Last.has_value(); });
        m_Earned = PlayerDataManager::SavedData().cash - cash;    // new levels pay as well
        Tell(match);
        auto& trial = m_Trials[{m_Last->Mode, m_Last->Difficulty}];
        ++trial.Matches;
        trial.IsWon |= m_Last->IsWon;
        m_Last.reset();
        m_Bought.clear();
        co_await Until([] { return Scenes::ActiveName() == "GameResult" || IsInMenus(); });
        if (!IsInMenus())
            SceneLoader::LoadScene("Start");
    }
    Loop::Quit();
}

void Career::ChooseMatch() const
{
    const auto& earned = PlayerDataManager::SavedData().playableContent;
    std::optional<Trial> least;
    for (int level = 0; level <= static_cast<int>(Difficulty::HellsHighway); ++level) {
        if (level > 0 && !earned.IsUnlocked(DifficultyKeys[level - 1]))
            break;
        for (const auto& facts : Modes()) {
            const auto lock = LockOf(facts.Mode);
            if (facts.Tab == GameModeType::Others || !MatchStart::IsPlayable(facts.Mode) || (lock && !earned.IsUnlocked(*lock)))
                continue;
            const auto difficulty = static_cast<Difficulty>(level);
            const auto known = m_Trials.find({facts.Mode, difficulty});
            const Trial trial = known == m_Trials.end() ? Trial() : known->second;
            if (least && std::pair(trial.IsWon, trial.Matches) >= std::pair(least->IsWon, least->Matches))
                continue;
            least = trial;
            GlobalData::GameMode = facts.Mode;
            GlobalData::Difficulty = difficulty;
        }
    }
}

void Career::Tell(int match) const
{
    auto& profile = PlayerDataManager::SavedData();
    const auto weapon = profile.GetPerkEquipment(GlobalData::GetCurrentPerkType()).Equipment.primaryWeapon;
    std::printf("%5d  %s  %6d %6d  %-20s %s |%s\n", match + 1, m_Last->Row().c_str(), m_Earned, profile.cash, EnumName(weapon).c_str(),
                m_Bought.c_str(), m_Opened.c_str());
    std::fflush(stdout);
}
}
