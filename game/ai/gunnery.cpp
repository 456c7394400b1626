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
    const bool isFirstShotDelayOver = m_TimeForReadyAttack >= m_PredelayTimeToAttack;
    if (isFirstShotDelayOver)
        m_Unit.FireCurrentWeapon();    // does nothing until the weapon is ready for the next shot
}

void Gunnery::Face(bool left)
{
    if (Time::Now() >= m_EarliestNextTurn)
        FaceNow(left);
}

/// Stores the side that the unit faces, and sends it to the other machines. The caller turns the unit's picture.
void Gunnery::FaceNow(bool left)
{
    if (m_FacesLeft == left)
        return;
    m_FacesLeft = left;
    m_EarliestNextTurn = Time::Now() + MinTurnInterval;
    m_Unit.Send("SyncFlip", To::Others, left);
}
}
