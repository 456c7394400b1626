#pragma once

#include "engine/scene/component.h"

namespace Korvane {
class PlayerController;

/// Plays the emote that the player has equipped. It ends by itself, or as soon as the player does something else.
class Emotes : public Component {
public:
    bool IsPlaying() const { return m_IsPlaying; }
    /// Whether the cooldown after the start of the last emote still runs.
    bool IsLocked() const { return m_CoCooldown.IsRunning(); }
    /// Plays the equipped emote, if there is one.
    void Play();
    /// Called in each frame of an emote. Finishes the emote when its animation has ended.
    void UpdateTime();
    /// Ends the emote, if one plays. Lets the character hold the weapon again, and the shield, if there is one.
    void Finish();
    /// Ends the emote when the character has died. Plays no other animation, unlike `Finish`.
    void Stop() { m_IsPlaying = false; }

private:
    void OnCreate() override;
    Routine CoCooldown();

    Ref<PlayerController> m_Player;
    bool m_IsPlaying = false;
    float m_Time = 0, m_EndTime = 0;    // seconds since the start of the emote
    RoutineHandle m_CoCooldown;
};
}
