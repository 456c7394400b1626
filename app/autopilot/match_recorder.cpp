#include "app/autopilot/match_recorder.h"

#include "app/autopilot/sight.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/interface/label.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/siege/siege_mission.h"
#include "game/modes/stealth/search_and_destroy.h"
#include "game/player/player_controller.h"

#include <cstdio>

namespace Korvane {
namespace {
constexpr float MaxMatchSeconds = 2400;    // after this time, the recorder ends the match

bool IsEnemyInView()
{
    const auto camera = Camera::Main();
    if (!camera)
        return false;
    const Rect view = camera->VisibleArea();
    const auto isInView = [view](const auto& enemy) { return view.Contains(BodyCenter(enemy->Object().Position())); };
    return std::ranges::any_of(InGameUnitManager::FindLiving(UnitTeam::Enemy), isInView);
}

std::string RemoveDigits(std::string text)
{
    std::erase_if(text, [](char letter) { return letter >= '0' && letter <= '9'; });
    return text;
}

/// Returns the current task as the display shows it. Some missions also show a list of what is left to do.
std::string GetTask()
{
    const auto mode = GameModeBase::Instance();
    auto task = DisplayNotices::Instance().m_ObjectiveText->Text();
    if (const auto siege = mode->As<SiegeMission>())
        task += siege->m_RemainFloorText->Text();
    if (const auto search = mode->As<SearchAndDestroy>())
        task += search->m_ObjectiveDescriptionText->Text();
    return task;
}
}

/// Returns the record as a row of a table, with the columns of `ColumnHeadings`.
std::string MatchRecord::Row() const
{
    const auto fastestDeath = FastestDeath ? std::to_string(*FastestDeath).substr(0, 4) : "-";    // seconds, such as "12.5"
    const auto percentOfMatch = [this](float seconds) { return static_cast<double>(100 * seconds / std::max(Seconds, 1.0f)); };
    char row[200];
    std::snprintf(row, sizeof row, "%-18s %-10s  %-3s  %7.0f  %5d  %5.0f%%  %4.0f%%  %5.0f%%  %4.0f  %4s", EnumName(Mode).c_str(),
                  EnumName(Difficulty).c_str(), IsWon ? "yes" : "no", static_cast<double>(Seconds), TeamKills,
                  static_cast<double>(100 * MinHealth), percentOfMatch(SecondsWithoutEnemies), percentOfMatch(SecondsWithoutVisibleEnemies),
                  static_cast<double>(LongestCalm), fastestDeath.c_str());
    return row;
}

/// Records the match while it is played. Raises `OnEnded` when its scene has ended, unless the match only starts again.
void MatchRecorder::OnFrame()
{
    const bool isInMatch = GameModeBase::Instance() && PlayerController::Instance() && InGameManager::HasBegun();
    if (isInMatch) {
        if (!m_Record)
            StartRecord();
        UpdateRecord();
    } else if (m_Record) {
        const MatchRecord record = *m_Record;
        m_Record.reset();
        if (m_IsOverForPlayer)    // otherwise `TrialRoom` only opens the scene again, because another program has joined
            m_OnEnded.Raise(record);
    }
}

void MatchRecorder::StartRecord()
{
    m_Record.emplace();
    m_Record->Mode = GameModeBase::Instance()->GameMode();
    m_Record->Difficulty = GlobalData::Difficulty;
    m_CalmSeconds = 0;
    m_Task.clear();
}

/// Adds the present frame to the record. Ends the match if it takes too long.
void MatchRecorder::UpdateRecord()
{
    const auto& mode = *GameModeBase::Instance();
    const auto& health = PlayerController::Instance()->Health();
    m_Record->IsWon = mode.IsCleared();
    m_Record->TeamKills = InGameManager::Instance().Bodycount();
    m_IsOverForPlayer = mode.IsGameOver() || health.Dead();    // false again if the player respawns
    UpdateFastestDeathOfPlayer();
    if (m_IsOverForPlayer)
        return;

    m_Record->MinHealth = std::min(m_Record->MinHealth, health.Value() / health.MaxValue());
    UpdateStages();
    UpdateDurations();
    const bool takesTooLong = m_Record->Seconds >= MaxMatchSeconds;
    if (takesTooLong) {
        InGameManager::Instance().GameOver();    // leaves the scene after this frame, so this was the last call for this match
        m_IsOverForPlayer = true;
    }
}

/// When the local player has just died, records how long this took from full health.
void MatchRecorder::UpdateFastestDeathOfPlayer()
{
    const auto& health = PlayerController::Instance()->Health();
    if (health.IsFull())
        m_LastFullHealthAt = Time::Now();
    const bool isAlive = health.Alive();
    const bool hasJustDied = m_WasAlive && !isAlive;
    m_WasAlive = isAlive;
    if (!hasJustDied)
        return;
    const auto dyingSeconds = static_cast<float>(Time::Now() - m_LastFullHealthAt);
    m_Record->FastestDeath = std::min(m_Record->FastestDeath.value_or(dyingSeconds), dyingSeconds);
}

/// Adds this frame to the length of the match, and to the times without enemies or fights.
void MatchRecorder::UpdateDurations()
{
    m_Record->Seconds += Time::Delta();
    if (InGameUnitManager::FindLiving(UnitTeam::Enemy).empty())
        m_Record->SecondsWithoutEnemies += Time::Delta();
    const bool isEnemyInView = IsEnemyInView();
    if (!isEnemyInView)
        m_Record->SecondsWithoutVisibleEnemies += Time::Delta();
    const float health = PlayerController::Instance()->Health().Value();
    const bool wasHit = health < m_LastHealth;
    m_LastHealth = health;
    m_CalmSeconds = wasHit || isEnemyInView ? 0 : m_CalmSeconds + Time::Delta();
    m_Record->LongestCalm = std::max(m_Record->LongestCalm, m_CalmSeconds);
}

/// Whether this text of the display tells the player a new task.
bool MatchRecorder::IsNewTask(const std::string& task) const
{
    const bool hasNewWords = RemoveDigits(task) != RemoveDigits(m_Task);
    // A new number only counts if the text was the same for a while before. So a countdown isn't a new task each second.
    constexpr float minUnchangedSeconds = 15;
    const bool hasNewNumber = task != m_Task && m_Record->Seconds > m_TaskUnchangedSince + minUnchangedSeconds;
    return hasNewWords || hasNewNumber;
}

/// Adds the current time to `Stages` when the player gets a new task: a new notice appears, or the text of the task changes.
void MatchRecorder::UpdateStages()
{
    constexpr float repetitionSeconds = 5;    // a notice and a new text within this time are about the same task
    const float now = m_Record->Seconds;
    const std::string task = GetTask();
    const bool isNoticeShown = DisplayNotices::Instance().IsShowingNotice();
    const bool isNewNotice = isNoticeShown && !m_WasNoticeShown;
    const bool isRepetition = !m_Record->Stages.empty() && now <= m_LastStageAt + repetitionSeconds;
    if ((IsNewTask(task) || isNewNotice) && !isRepetition) {
        m_Record->Stages += std::to_string(std::lround(now)) + " ";
        m_LastStageAt = now;
    }
    if (task != m_Task)    // even if only a number has changed, such as that of a countdown
        m_TaskUnchangedSince = now;
    m_Task = task;
    m_WasNoticeShown = isNoticeShown;
}
}
