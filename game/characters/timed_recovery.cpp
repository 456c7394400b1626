#include "game/characters/timed_recovery.h"

#include "engine/core/time.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
/// Restores points of health or armor every `m_Duration` seconds, until they are full. Works only on the machine of the object's owner,
/// during a match.
void TimedRecovery::OnFrame()
{
    const bool hasPlayer = PlayerController::Instance() != nullptr;    // false in test scenes, where a match begins without one
    if (!Get<Health>()->IsMine() || !hasPlayer || !InGameManager::HasBegun())
        return;
    m_Time = IsRecovering() ? m_Time + Time::Delta() : 0;
    if (m_Time < m_Duration)
        return;
    m_Time = 0;
    Recover();
}

bool TimedRecovery::IsPlayerNear() const
{
    const auto isNear = [this](const auto& player) { return player->GetDistance(Object().Position()) <= m_Distance; };
    return std::ranges::any_of(InGameManager::Instance().GetAlivePlayers(), isNear);
}

bool AutoHeal::IsFull() const { return Get<Health>()->IsFull(); }

void AutoHeal::Recover()
{
    const auto health = Get<Health>();
    health->Heal(health->ViewId(), m_Amount, HealthHealType::Regeneration);
}

bool AutoRepair::IsFull() const { return Get<Armor>()->IsFull(); }

void AutoRepair::Recover()
{
    const auto armor = Get<Armor>();
    armor->Repair(armor->ViewId(), m_Amount, ArmorRepairType::Regeneration);
}
}
