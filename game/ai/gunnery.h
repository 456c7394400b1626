#pragma once

#include "game/ai/target.h"

namespace Korvane::AI {
/// The aiming of an AI unit, used by soldiers and vehicles. The unit takes the closest opponent as its target, turns to it, and starts to
/// fire after a delay. All this runs on the master; the other machines only receive the side that the unit faces.
class Gunnery {
public:
    Gunnery(BaseCharacterController& unit, float attackDistance) : m_AttackDistance(attackDistance), m_Unit(unit) {}

    float m_AttackDistance;                 // units
    float m_PredelayTimeToAttack = 0.5f;    // seconds for which the target must be in range before the first shot

    const AI::Target& Target() const { return m_Target; }
    /// Takes the closest opponent as the target. Opponents that fly higher than `maxFlight` are ignored.
    void UpdateTarget(FlightLevel maxFlight) { m_Target = AI::Target::Closest(m_Unit, maxFlight); }
    bool IsTargetLeft() const { return m_Target.IsLeftOf(m_Unit); }

    // In each frame in which the unit has a target, it calls one of these two functions.
    /// Fires if the delay before the first shot is over. Does nothing if the target can't be shot.
    void AimAndFire();
    /// Starts the delay before the first shot again, because the unit can't fire now.
    void RestartFirstShotDelay() { m_TimeForReadyAttack = 0; }

    /// Turns the unit to this side. Ignored if it has turned a moment ago, because a unit between two opponents would turn in each frame.
    void Face(bool left);
    /// Turns the unit to this side, even if it has turned a moment ago. Sends "SyncFlip" to the other machines, where the unit must then
    /// call `SetFacing`.
    void FaceNow(bool left);
    /// Stores the side that the master has sent.
    void SetFacing(bool left) { m_FacesLeft = left; }
    bool FacesLeft() const { return m_FacesLeft; }

private:
    BaseCharacterController& m_Unit;
    AI::Target m_Target;
    float m_TimeForReadyAttack = 0;    // seconds for which the target has been in range
    bool m_FacesLeft = false;
    double m_EarliestNextTurn = 0;    // earliest time of the next turn, on the clock of `Time::Now`
};
}
