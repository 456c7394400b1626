#pragma once

#include "engine/room/network_component.h"

namespace Korvane {
/// Brings friends together before their match, on the object of its mode. Whoever is ready reads for whom he waits; nobody keeps
/// the others from beginning, and who comes later is led to them.
class Muster : public NetworkComponent {
public:
    /// This machine's battle stands. Ends when the match begins for everybody.
    Routine CoAwaitFriends();
    /// The others have begun without him.
    bool IsLate() const { return m_IsLate; }

private:
    void OnCreate() override;
    void Begin() { m_MayBegin = true; }
    void LeadToOthers(int player);
    void JoinRunningMatch();

    bool m_MayBegin = false, m_IsLate = false;
};
}
