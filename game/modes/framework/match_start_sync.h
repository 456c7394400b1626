#pragma once

#include "engine/room/network_component.h"

namespace Korvane {
/// Starts an online match at the same time on all machines: each waits until all players have loaded the battle, but only some seconds.
/// Players who need longer are placed beside the others in the running match. The component lies on the object of the game mode.
class MatchStartSync : public NetworkComponent {
public:
    /// Reports to the room that this machine has loaded the battle. Ends when the match may begin here.
    Routine CoAwaitPlayers();
    /// Whether the match had begun before this machine had loaded the battle.
    bool HasLoadedLate() const { return m_HasLoadedLate; }

private:
    void OnCreate() override;
    void AllowBegin() { m_MayBegin = true; }
    void HandleLatePlayer(int player);
    void JoinRunningMatch();

    bool m_MayBegin = false;
    bool m_HasLoadedLate = false;
};
}
