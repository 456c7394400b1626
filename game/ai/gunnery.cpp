#include "game/ai/gunnery.h"

#include "engine/core/time.h"

namespace Korvane::AI {
namespace {
constexpr double MinTurnInterval = 0.25;    // seconds
}

/// Called in each frame in which the target is in range. Fires when the delay before the first shot is over.
void Gunnery::AimAndFire()
{
    if (!m_Target.CanBeShot())
        return;
    m_TimeForReadyAttack += Time::Delta();
    if (m_TimeForReadyAttack >= m_PredelayTimeToAttack)
        m_Unit.FireCurrentWeapon();    // may be called in each frame: the weapon ignores calls between two shots
}

void Gunnery::Face(bool left)
{
    if (Time::Now() >= m_NextTurnAt)
        FaceNow(left);
}

/// Decides that the unit faces this side from now on, even if it has turned a moment ago, and sends this to the other machines. The unit
/// turns its picture itself.
void Gunnery::FaceNow(bool left)
{
    if (m_FacesLeft == left)
        return;
    m_FacesLeft = left;
    m_NextTurnAt = Time::Now() + MinTurnInterval;    // until then, `Face` does nothing
    m_Unit.Send("SyncFlip", To::Others, left);
}
}
