#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/game_mode.h"

#include <optional>

namespace Korvane {
/// How a match went, for those who make and tune it. Times are game seconds.
struct MatchRecord {
    GameMode Mode{};
    Korvane::Difficulty Difficulty{};
    bool IsWon = false;
    float Seconds = 0;    // until it was decided
    int Kills = 0;
    float LeastHealth = 1;          // of all he can have
    float Empty = 0, Unseen = 0;    // seconds with no enemy alive, and with none in the picture
    float LongestCalm = 0;          // without an enemy in the picture or a hit
    std::optional<float> Fall;      // from unhurt to dead, the shortest
    std::string Stages;             // when the player was given each of his tasks

    /// For a table whose columns stand under these words.
    static const char* Head() { return "mode               difficulty  won  seconds  kills  health  empty  unseen  calm  fall"; }
    std::string Row() const;
};

/// Looks on while somebody plays, and tells how each match went when its scene has ended. A match without an end it breaks off.
class MatchWatch : public Component {
public:
    Event<const MatchRecord&>& OnEnded() { return m_OnEnded; }

private:
    void OnFrame() override;
    void Follow();
    void NoteTask();

    Event<const MatchRecord&> m_OnEnded;

    std::optional<MatchRecord> m_Record;
    float m_Calm = 0, m_Health = 0;
    double m_LastUnhurt = 0;
    bool m_WasAlive = false, m_IsOver = false;
    std::string m_Task;
    float m_TaskSince = 0, m_StageSince = 0;
    bool m_WasTold = false;    // by a banner
};
}
