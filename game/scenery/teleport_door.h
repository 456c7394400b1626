#pragma once

#include "engine/scene/component.h"

class Animator;

namespace Korvane {
/// A door that leads the player at this machine to its partner.
class TeleportDoor : public Component {
public:
    Ref<TeleportDoor> m_DestinationDoor;
    float m_ReusingTime = 10;        // seconds a door is locked after somebody came out of it
    float m_ActiveDistance = 1;      // units
    float m_ReactiveDistance = 1;    // units he must go away before it takes him again

    /// Brings him out of this door.
    void TeleportPlayer();

private:
    void OnStart() override;
    void OnFrame() override;
    void PlayOpenAnimation();

    Ref<Animator> m_Animator;
    bool m_BlockUntilMoveAway = false;
    bool m_Locked = false;
};
}
