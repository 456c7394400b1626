#pragma once

#include "engine/scene/component.h"

namespace Korvane {
class PlayerController;
struct PlayerKit;

/// The strength of a player's legs, on his object: sprints and leaps take stamina, and it comes back by itself.
class Agility : public Component {
public:
    float Stamina() const { return m_Stamina; }
    void DrainStamina(float amount) { m_Stamina = std::max(m_Stamina - amount, 0.0f); }
    /// At the end of each frame.
    void UpdateStamina(bool rests);
    /// Rested.
    void BeginLife(const PlayerKit& kit);

    bool Leaping() const { return m_Leaping; }
    bool LeapsLeft() const { return m_LeapLeft; }
    float LeapingTime() const { return m_LeapingTime; }    // seconds
    /// `speed` is that of `CharacterMovementController::Move`. Who is too tired stays where he is.
    void TryEvasiveJump(bool left, float speed);
    /// In each frame of a leap; returns how fast it carries him.
    float HandleLeapMovement();
    void StopLeap() { m_Leaping = false; }

private:
    void OnCreate() override;

    Ref<PlayerController> m_Player;
    float m_MaxStamina = 100, m_StaminaRecoveryAmount = 20;    // a second
    float m_Stamina = 100;
    bool m_Leaping = false, m_LeapLeft = false;
    float m_LeapingTime = 0, m_LeapingEndTime = 0;    // seconds
    float m_CurrentLeapingSpeed = 0;
};
}
