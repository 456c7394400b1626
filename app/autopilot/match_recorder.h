#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

#include <optional>

namespace Korvane {
/// Facts about a match that help to tune its mode. All durations are game seconds.
struct MatchRecord {
    GameMode Mode{};
    Korvane::Difficulty Difficulty{};
    bool IsWon = false;
    float Seconds = 0;    // length of the match, without the time in which the local player was dead
    int TeamKills = 0;
    float MinHealth = 1;                       // lowest health of the local player, as a share of the maximum
    float SecondsWithoutEnemies = 0;           // no enemy was alive
    float SecondsWithoutVisibleEnemies = 0;    // no enemy was on the screen
    float LongestCalm = 0;                     // longest time in which no enemy was in view and the local player wasn't hit
    std::optional<float> FastestDeath;         // shortest time from full health to death; null if the player never died
    std::string Stages;                        // the values of `Seconds` at which the player got a new task, separated by spaces

    /// Returns the headings of the columns in `Row`. "empty" and "unseen" are the shares of the match without living and without visible
    /// enemies, "calm" is `LongestCalm`, "fall" is `FastestDeath`.
    static const char* ColumnHeadings() { return "mode               difficulty  won  seconds  kills  health  empty  unseen  calm  fall"; }
    std::string Row() const;
};

/// Records each match that is played on this machine. Ends a match that takes too long.
class MatchRecorder : public Component {
public:
    /// Raised when the scene of a finished match has ended.
    Event<const MatchRecord&>& OnEnded() { return m_OnEnded; }

private:
    void OnFrame() override;
    void StartRecord();
    void UpdateRecord();
    void UpdateFastestDeathOfPlayer();
    void UpdateDurations();
    void UpdateStages();
    bool IsNewTask(const std::string& task) const;

    Event<const MatchRecord&> m_OnEnded;

    std::optional<MatchRecord> m_Record;    // of the current match
    bool m_IsOverForPlayer = false;         // the match has ended, or the local player is dead
    float m_CalmSeconds = 0;                // since the local player was last hit or an enemy was last in view
    float m_LastHealth = 0;
    double m_LastFullHealthAt = 0;    // game seconds
    bool m_WasAlive = false;

    std::string m_Task;                                   // the last result of `GetTask`
    float m_TaskUnchangedSince = 0, m_LastStageAt = 0;    // seconds since the start of the match
    bool m_WasNoticeShown = false;
};
}
