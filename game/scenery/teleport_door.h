#pragma once

#include "engine/scene/component.h"

class Animator;

namespace Korvane {
/// A door that teleports the local player to another door.
class TeleportDoor : public Component {
public:
    Ref<TeleportDoor> m_DestinationDoor;    // set by the level
    float m_ReusingTime = 10;               // seconds for which this door is locked after the player has come out of it
    float m_ActiveDistance = 1;             // units; the door teleports a player who is at most this far away
    float m_ReactiveDistance = 1;           // units; a player who came out here must first go this far away before the door works again

    /// Teleports the local player from the other door to this one.
    void TeleportPlayer();

private:
    void OnStart() override;
    void OnFrame() override;
    void PlayOpenAnimation();

    Ref<Animator> m_Animator;
    bool m_BlockUntilMoveAway = false;    // the player has come out here and is still near
    bool m_Locked = false;
};
}
