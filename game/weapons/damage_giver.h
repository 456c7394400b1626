#pragma once

#include "game/frame/game_settings.h"
#include "game/kinds/damage_info.h"
#include "game/kinds/weapon_type.h"

#include <vector>

namespace Korvane {
class Health;

/// What all that deals damage has in common.
namespace DamageGiver {
/// Points a tick: more than any fire does to anybody, so no friend's machine is believed beyond it.
constexpr float WorstBurning = 10 * GameSettings::GrenadeFlameBurningDamage;

/// Five seconds of fire, a tick a second. Some players don't burn.
void GiveBurningDamage(int attackerViewID, int sourceWeaponViewID, Health& target, float damage, bool ownedByPlayer, UnitTeam ownerTeam);
/// Whether he carries the shield that nothing burns behind.
bool StopsFlames(const Health& target);
/// How much of an explosion reaches a target at this distance: all of it near the centre.
float GetExplosiveDamageDistanceFallOff(float explosionRadius, float distanceToTarget);
/// What a shot or a blast still does to somebody behind others: each of them takes a share (`fallOff`), the shooter's skill gives
/// some back (`bonus`), and a fifth of the whole always gets through.
float GetDamageBehind(int others, float damage, float whole, float fallOff, float bonus);
/// Throws a survivor off balance, if the hit is hard enough (percent) and he doesn't stand it.
void TryStumble(Health& target, int stoppingPower);
}

/// What one shot or blast has killed and destroyed, to be told to the match once.
class KillReport {
public:
    /// Soldiers are killed, everything else is destroyed.
    void AddIfDead(const Health& target);
    void AddIfDead(const Health& target, bool isKill);
    void Raise(int attackerViewID, int weaponViewID, Weapon::WeaponType type) const;

private:
    std::vector<int> m_Killed, m_Destroyed;    // view ids
};
}
