#include "game/modes/arena/gun_game.h"

#include "engine/core/random.h"
#include "game/player/player_controller.h"

namespace Korvane {
/// Each phase names the weapons from which its one is drawn. The master's draw counts; he tells the others.
void GunGame::OnAwake()
{
    KillCountMode::OnAwake();
    Receive("SyncWeapon", &GunGame::SyncWeapon, From::Master);
    std::vector<Equipment> drawn;
    for (auto& phase : m_Phases) {
        auto fresh = phase.weapons;
        std::erase_if(fresh, [&](Equipment weapon) { return std::ranges::count(drawn, weapon) > 0; });
        drawn.push_back(Random::Pick(fresh.empty() ? phase.weapons : fresh));
        phase.weapons = {drawn.back()};
    }
    m_CurrentWeapon = m_Phases.front().weapons.front();
}

void GunGame::OnPhaseStart(const ArenaPhase& phase)
{
    if (phase.weapons.front() != m_CurrentWeapon)
        Send("SyncWeapon", To::All, phase.weapons.front());
}

/// The dead get it when they come back.
void GunGame::SyncWeapon(Equipment weapon)
{
    m_CurrentWeapon = weapon;
    auto& player = *PlayerController::Instance();
    if (player.Health().Dead())
        return;
    player.RenewKit();
    player.TakeWeapons();
}

PlayerKit GunGame::DescribePlayer() const
{
    auto kit = KillCountMode::DescribePlayer();
    kit.Carry(m_CurrentWeapon, m_CurrentWeapon);
    kit.HasRandomAttachments = true;
    return kit;
}
}
