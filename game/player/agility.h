#pragma once

#include "engine/scene/component.h"

namespace Korvane {
class PlayerController;
struct PlayerKit;

/// The stamina of a player's character, and its leaps. Tactical sprints and leaps use stamina, ordinary sprints don't. It recovers
/// by itself.
class Agility : public Component {
public:
    float Stamina() const { return m_Stamina; }
    void DrainStamina(float amount) { m_Stamina = std::max(m_Stamina - amount, 0.0f); }
    /// Called at the end of each frame. Recovers stamina if `canRecover`, but never during a leap, and updates the stamina bar.
    void UpdateStamina(bool canRecover);
    /// Fills the stamina and reads from the kit what the character can do in this life.
    void BeginLife(const PlayerKit& kit);

    bool Leaping() const { return m_Leaping; }
    bool IsLeapDirectionLeft() const { return m_LeapLeft; }
    float LeapingTime() const { return m_LeapingTime; }    // seconds since the leap began
    /// Starts a leap, unless the stamina is too low or the character holds no weapon. `speed`: 1 is 10 units a second.
    void TryEvasiveJump(bool left, float speed);
    /// Called in each frame of a leap. Returns the speed of the leap: 1 is 10 units a second to the right, -1 to the left.
    float HandleLeapMovement();
    void StopLeap() { m_Leaping = false; }

private:
    void OnCreate() override;

    Ref<PlayerController> m_Player;
    float m_MaxStamina = 100;
    float m_StaminaRecoveryAmount = 20;    // points a second
    float m_Stamina = 100;
    bool m_Leaping = false, m_LeapLeft = false;
    float m_LeapingTime = 0;
    float m_LeapingEndTime = 0;    // the length of a leap, in seconds
    float m_CurrentLeapingSpeed = 0;
};
}
