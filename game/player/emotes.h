#pragma once

#include "engine/scene/component.h"

namespace Korvane {
class PlayerController;

/// The gesture that the player has chosen for his perk. It plays to its end, or until he does anything else.
class Emotes : public Component {
public:
    bool IsPlaying() const { return m_IsPlaying; }
    /// For a moment after each.
    bool IsLocked() const { return m_CoLock.IsRunning(); }
    void Play();
    /// The next frame of it.
    void HandleTime();
    void Finish();
    /// The fallen just stops; his body has other things to do.
    void Stop() { m_IsPlaying = false; }

private:
    void OnCreate() override;
    Routine CoLock();

    Ref<PlayerController> m_Player;
    bool m_IsPlaying = false;
    float m_Time = 0, m_EndTime = 0;    // seconds
    RoutineHandle m_CoLock;
};
}
