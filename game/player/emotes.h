#pragma once

#include "engine/scene/component.h"
#include "game/kinds/equipment.h"
#include "game/kinds/humanoid_animation.h"

namespace Korvane {
class PlayerController;

/// The gesture that the player has chosen for his perk. It plays to its end, or until he does anything else.
class Emotes : public Component {
public:
    /// None is `Idle`; what is no emote is, too, with an error line.
    static HumanoidAnimation GetEmotesAnimation(Equipment emote);
    /// Seconds; 0 for what is no emote.
    static float GetEmotesAnimationLength(Equipment emote);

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
