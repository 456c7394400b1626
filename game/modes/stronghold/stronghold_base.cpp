#include "game/modes/stronghold/stronghold_base.h"

#include "engine/motion/animator.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/stronghold/stronghold.h"
#include "game/scenery/aircraft.h"

namespace Korvane {
namespace {
constexpr float EngagingDistance = 20;    // units; the status of the base is `Engaging` while an enemy is this near
constexpr float HelicopterDelay = 5;      // seconds until the helicopter with the new gunner appears
constexpr float LandingSeconds = 2.1f;
}

void StrongholdBase::OnCreate()
{
    Receive("SpawnReinforcementHelo", &StrongholdBase::SpawnReinforcementHelo, From::Master);
    m_ReinforcementHelo->Object().SetActive(false);
}

void StrongholdBase::Unlock()
{
    m_Unlocked = true;
    ResetStatus();
    CheckRedeployment();
}

void StrongholdBase::CheckRedeployment()
{
    if (m_MachineGunnerDeployed)
        return;
    m_MachineGunnerDeployed = true;
    Send("SpawnReinforcementHelo", To::All);
}

/// Lets a helicopter bring a machine gunner to the base. All machines show the helicopter, and the master creates the gunner.
Routine StrongholdBase::CoSpawnReinforcementHelo()
{
    co_await Seconds(HelicopterDelay);
    const Vec2 landingPlace = m_ReinforcementHelo->Object().Parent()->Position();
    co_await Aircraft::CoLand(m_ReinforcementHelo, landingPlace, LandingSeconds);
    if (IsMaster()) {
        auto& gunner = Stronghold::Instance().Forces().SpawnMachineGunner(m_MGGunnerSpawnPoint->Position());
        WhenDead(gunner, *this, [this] { m_MachineGunnerDeployed = false; });    // the next one may be sent
    }
    co_await Aircraft::CoLeave(m_ReinforcementHelo);
}

void StrongholdBase::OnFrame()
{
    const bool isBreached = m_Status == StrongholdBaseStatus::Breached;    // lasts until the end of the wave
    if (IsMaster() && m_Unlocked && !isBreached)
        UpdateStatus();
}

/// Derives the status from the positions of the enemies. Must not be called once the base is breached: it would raise `OnBreach` again.
void StrongholdBase::UpdateStatus()
{
    const auto& enemies = InGameUnitManager::Instance().SpawnedEnemies();
    const Vec2 position = Object().Position();
    const auto hasPassed = [&](const auto& enemy) { return enemy->Object().Position().x < position.x; };    // enemies walk to the left
    const auto isNear = [&](const auto& enemy) { return enemy->GetDistance(position) <= EngagingDistance; };
    if (enemies.empty())
        return;    // more may come in this wave; `ResetStatus` is called at its end
    if (std::ranges::any_of(enemies, hasPassed)) {
        m_Status = StrongholdBaseStatus::Breached;
        m_OnBreach.Raise(*this);
    } else {
        m_Status = std::ranges::any_of(enemies, isNear) ? StrongholdBaseStatus::Engaging : StrongholdBaseStatus::Idle;
    }
}

void StrongholdBase::WriteState(StateWriter& state)
{
    state.Write(static_cast<int>(m_Status));
    state.Write(m_Unlocked);
}

void StrongholdBase::ReadState(StateReader& state)
{
    constexpr int FirstStatus = static_cast<int>(StrongholdBaseStatus::Idle), LastStatus = static_cast<int>(StrongholdBaseStatus::Breached);
    m_Status = static_cast<StrongholdBaseStatus>(std::clamp(state.Read<int>(), FirstStatus, LastStatus));
    m_Unlocked = state.Read<bool>();
}
}
