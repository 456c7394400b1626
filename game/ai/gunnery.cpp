#include "game/ai/gunnery.h"

#include "engine/core/time.h"

namespace Korvane::AI {
namespace {
constexpr double MinTurnInterval = 0.25;    // seconds
}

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

void Gunnery::FaceNow(bool left)
{
    if (m_FacesLeft == left)
        return;
    m_FacesLeft = left;
    m_NextTurnAt = Time::Now() + MinTurnInterval;
    m_Unit.Send("SyncFlip", To::Others, left);
}
}
