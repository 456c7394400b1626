#include "app/autopilot/match_watch.h"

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
constexpr float LongestMatch = 2400;    // seconds: whoever neither wins nor loses gives up

bool SeesEnemy()
{
    const auto camera = Camera::Main();
    return camera && std::ranges::any_of(InGameUnitManager::FindLiving(UnitTeam::Enemy), [view = camera->View()](const auto& enemy) {
               return view.Contains(enemy->Object().Position() + Vec2{0, 1});
           });
}

/// What is left to do. Some missions tell it in a list of their own.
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

std::string MatchRecord::Row() const
{
    const auto fall = Fall ? std::to_string(*Fall).substr(0, 4) : "-";
    const auto share = [this](float seconds) { return static_cast<double>(100 * seconds / std::max(Seconds, 1.0f)); };
    char row[200];
    std::snprintf(row, sizeof row, "%-18s %-10s  %-3s  %7.0f  %5d  %5.0f%%  %4.0f%%  %5.0f%%  %4.0f  %4s", EnumName(Mode).c_str(),
                  EnumName(Difficulty).c_str(), IsWon ? "yes" : "no", static_cast<double>(Seconds), Kills,
                  static_cast<double>(100 * LeastHealth), share(Empty), share(Unseen), static_cast<double>(LongestCalm), fall.c_str());
    return row;
}

void MatchWatch::OnFrame()
{
    if (GameModeBase::Instance() && PlayerController::Instance() && InGameManager::HasBegun()) {
        Follow();
    } else if (m_Record) {
        const auto record = *std::exchange(m_Record, std::nullopt);
        if (m_IsOver)    // when a friend joins, it begins anew for all
            m_OnEnded.Raise(record);
    }
}

void MatchWatch::Follow()
{
    const auto& mode = *GameModeBase::Instance();
    const auto& health = PlayerController::Instance()->Health();
    if (!m_Record) {
        m_Record.emplace();
        m_Record->Mode = mode.GameMode();
        m_Record->Difficulty = GlobalData::Difficulty;
        m_Calm = 0;
        m_Task.clear();
    }
    m_Record->IsWon = mode.Clear();
    m_Record->Kills = InGameManager::Instance().Bodycount();
    m_IsOver = mode.IsGameOver() || health.Dead();
    if (health.FullHealth())
        m_LastUnhurt = Time::Now();
    const bool isAlive = health.Alive();
    if (std::exchange(m_WasAlive, isAlive) && !isAlive)
        m_Record->Fall = std::min(m_Record->Fall.value_or(1000), static_cast<float>(Time::Now() - m_LastUnhurt));
    if (!isAlive || mode.IsGameOver())
        return;
    NoteTask();
    m_Record->Seconds += Time::Delta();
    const bool isSeen = SeesEnemy();
    m_Record->Empty += InGameUnitManager::FindLiving(UnitTeam::Enemy).empty() ? Time::Delta() : 0;
    m_Record->Unseen += isSeen ? 0 : Time::Delta();
    const bool wasHit = health.Value() < std::exchange(m_Health, health.Value());
    m_Record->LeastHealth = std::min(m_Record->LeastHealth, health.Value() / health.MaxValue());
    m_Calm = wasHit || isSeen ? 0 : m_Calm + Time::Delta();
    m_Record->LongestCalm = std::max(m_Record->LongestCalm, m_Calm);
    if (m_Record->Seconds >= LongestMatch && !std::exchange(m_IsOver, true))
        InGameManager::Instance().GameOver();
}

/// A banner tells him, or a line that stays. What only counts down in a hurry is no new task, nor is what is told twice.
void MatchWatch::NoteTask()
{
    constexpr float shortestStage = 15, sameNews = 5;    // seconds
    const auto words = [](std::string text) {
        std::erase_if(text, [](char letter) { return letter >= '0' && letter <= '9'; });
        return text;
    };
    const float now = m_Record->Seconds;
    const auto task = GetTask();
    const bool isTold = DisplayNotices::Instance().TellsNews();
    const bool isNew = task != m_Task && (words(task) != words(m_Task) || now > m_TaskSince + shortestStage);
    if ((isNew || (isTold && !m_WasTold)) && (m_Record->Stages.empty() || now > m_StageSince + sameNews)) {
        m_Record->Stages += std::to_string(std::lround(now)) + " ";
        m_StageSince = now;
    }
    if (task != m_Task)
        m_TaskSince = now;
    m_Task = task;
    m_WasTold = isTold;
}
}
