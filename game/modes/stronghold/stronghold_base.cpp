#include "game/modes/stronghold/stronghold_base.h"

#include "engine/motion/animator.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/stronghold/stronghold.h"
#include "game/scenery/aircraft.h"

namespace Korvane {
namespace {
constexpr float EngagingDistance = 20;    // units
constexpr float ApproachSeconds = 5, LandingSeconds = 2.1f;
}

void StrongholdBase::OnCreate()
{
    Receive("SpawnReinforcementHelo", &StrongholdBase::SpawnReinforcementHelo, From::Master);
    m_ReinforcementHelo->Object().SetActive(false);
}

void StrongholdBase::Unlock()
{
    m_Unlocked = true;
    Reset();
    CheckRedeployment();
}

void StrongholdBase::CheckRedeployment()
{
    if (!std::exchange(m_MachineGunnerDeployed, true))
        Send("SpawnReinforcementHelo", To::All);
}

Routine StrongholdBase::CoSpawnReinforcementHelo()
{
    co_await Seconds(ApproachSeconds);
    co_await Aircraft::CoLand(m_ReinforcementHelo, m_ReinforcementHelo->Object().Parent()->Position(), LandingSeconds);
    if (IsMaster()) {
        auto& gunner = Stronghold::Instance().Forces().SpawnMachineGunner(m_MGGunnerSpawnPoint->Position());
        WhenDead(gunner, *this, [this] { m_MachineGunnerDeployed = false; });
    }
    co_await Aircraft::CoLeave(m_ReinforcementHelo);
}

void StrongholdBase::OnFrame()
{
    if (IsMaster() && m_Unlocked && m_Status != StrongholdBaseStatus::Breached)
        Watch();
}

/// What is breached stays so until the wave is over.
void StrongholdBase::Watch()
{
    const auto& enemies = InGameUnitManager::Instance().SpawnedEnemies();
    const Vec2 place = Object().Position();
    const auto isPast = [&](const auto& enemy) { return enemy->Object().Position().x < place.x; };
    const auto isNear = [&](const auto& enemy) { return enemy->GetDistance(place) <= EngagingDistance; };
    if (enemies.empty())
        return;
    if (std::ranges::any_of(enemies, isPast)) {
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
    m_Status = static_cast<StrongholdBaseStatus>(std::clamp(state.Read<int>(), 0, 2));
    m_Unlocked = state.Read<bool>();
}
}
