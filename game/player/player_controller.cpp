#include "game/player/player_controller.h"

namespace Korvane {
void PlayerController::OnInitialize()
{
    if (IsMine())
        s_Instance = *this;
    HumanoidBaseController::OnInitialize();
}

void PlayerController::SetInvulnerable(float seconds) { m_InvulnerableUntil = Time::Now() + static_cast<double>(seconds); }

float PlayerController::CalculateHealthDamage(const NetworkIdentity* attacker, float value, Weapon::DamageType damageType)
{
    return Time::Now() < m_InvulnerableUntil ? 0 : HumanoidBaseController::CalculateHealthDamage(attacker, value, damageType);
}

void PlayerController::Teleport(Vec3 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
}
}
