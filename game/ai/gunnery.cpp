#include "game/ai/gunnery.h"

#include "engine/core/time.h"

namespace Korvane::AI {
namespace {
constexpr double BetweenTurns = 0.25;    // seconds
}

bool Gunnery::AimAndFire()
{
    if (!m_Target.CanBeShot())
        return false;
    m_TimeForReadyAttack += Time::Delta();
    if (m_TimeForReadyAttack >= m_PredelayTimeToAttack)
        m_Unit.FireCurrentWeapon();    // the weapon knows its own rate
    return true;
}

void Gunnery::Face(bool left)
{
    if (Time::Now() >= m_MayTurnAt)
        Turn(left);
}

void Gunnery::Turn(bool left)
{
    if (std::exchange(m_FacesLeft, left) == left)
        return;
    m_MayTurnAt = Time::Now() + BetweenTurns;
    m_Unit.Send("SyncFlip", To::Others, left);
}
}
