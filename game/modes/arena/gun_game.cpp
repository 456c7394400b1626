#include "game/modes/arena/gun_game.h"

#include "engine/core/random.h"
#include "game/player/player_controller.h"

namespace Korvane {
/// Chooses a random weapon for each phase from those in the table; no weapon is chosen twice, if possible. All machines do this, but the
/// players get the weapons that the master has chosen: it sends them at the beginning of each further phase.
void GunGame::OnAwake()
{
    KillCountMode::OnAwake();
    Receive("SyncWeapon", &GunGame::SyncWeapon, From::Master);
    std::vector<Equipment> chosenWeapons;
    for (auto& phase : m_Phases) {
        auto unusedWeapons = phase.weapons;
        std::erase_if(unusedWeapons, [&](Equipment weapon) { return std::ranges::count(chosenWeapons, weapon) > 0; });
        const Equipment chosen = Random::Pick(unusedWeapons.empty() ? phase.weapons : unusedWeapons);
        chosenWeapons.push_back(chosen);
        phase.weapons = {chosen};
    }
    // Needs no `Send`: the table has only one weapon for the first phase, so all machines have chosen the same.
    m_CurrentWeapon = m_Phases.front().weapons.front();
}

void GunGame::OnPhaseStart(const ArenaPhase& phase)
{
    if (phase.weapons.front() != m_CurrentWeapon)
        Send("SyncWeapon", To::All, phase.weapons.front());
}

/// Gives the local player the weapon of the new phase. Runs on all machines.
void GunGame::SyncWeapon(Equipment weapon)
{
    m_CurrentWeapon = weapon;
    auto& player = *PlayerController::Instance();
    if (player.Health().Dead())
        return;               // the player gets the weapon with the next respawn
    player.RenewKit();        // calls `DescribePlayer`, which returns the new weapon
    player.EquipLoadout();    // replaces the weapons that the player carries
}

PlayerKit GunGame::DescribePlayer() const
{
    auto kit = KillCountMode::DescribePlayer();
    kit.SetWeapons(m_CurrentWeapon, m_CurrentWeapon);
    kit.HasRandomAttachments = true;
    return kit;
}
}
