#pragma once

#include "game/ai/target.h"

namespace Korvane::AI {
/// How a unit of the computer fights, whatever it is: it takes the closest opponent, faces his side, and fires once it has
/// been ready long enough. The master decides; the others only hear which side it faces.
class Gunnery {
public:
    Gunnery(BaseCharacterController& unit, float attackDistance) : m_AttackDistance(attackDistance), m_Unit(unit) {}

    float m_AttackDistance;                 // units
    float m_PredelayTimeToAttack = 0.5f;    // seconds in range before the first shot

    const AI::Target& Target() const { return m_Target; }
    void ChooseTarget(Flight highest) { m_Target = AI::Target::Closest(m_Unit, highest); }
    bool IsTargetLeft() const { return m_Target.IsLeftOf(m_Unit); }

    // In each frame with a target: it aims, or something keeps it from that. Returns whether there is somebody to shoot at.
    bool AimAndFire();
    void LowerWeapon() { m_TimeForReadyAttack = 0; }

    /// Called in each frame. Whoever has just turned round can't turn again for a moment, or he would tremble between two opponents.
    /// The other machines hear of it by the call "SyncFlip", which the unit receives and hands on to `FollowFacing`.
    void Face(bool left);
    /// At once.
    void Turn(bool left);
    void FollowFacing(bool left) { m_FacesLeft = left; }
    bool FacesLeft() const { return m_FacesLeft; }

private:
    BaseCharacterController& m_Unit;
    AI::Target m_Target;
    float m_TimeForReadyAttack = 0;    // seconds
    bool m_FacesLeft = false;
    double m_MayTurnAt = 0;
};
}
