#pragma once

#include "game/frame/game_settings.h"
#include "game/kinds/damage_info.h"
#include "game/kinds/weapon_type.h"

#include <vector>

namespace Korvane {
class Health;

/// The rules of damage that weapons, projectiles and explosions share.
namespace DamageGiver {
/// The maximum damage of a fire in a second. It is more than any fire does with all bonuses, so higher
/// values from other machines aren't accepted.
constexpr float MaxBurningDamage = 10 * GameSettings::GrenadeFlameBurningDamage;

/// Sets the target on fire. Does nothing if the target can't burn, or is a player whom fire can't harm. `damage`: for each second.
void GiveBurningDamage(int attackerViewID, int sourceWeaponViewID, Health& target, float damage, bool ownedByPlayer, UnitTeam ownerTeam);
/// Whether the target is a player with the heat-resistant shield, which flames can't pass.
bool HasHeatShield(const Health& target);
/// Returns the share of an explosion's damage that a target takes at this distance: 1 near the center, less towards the edge.
float GetExplosiveDamageDistanceFallOff(float explosionRadius, float distanceToTarget);
/// However many targets a shot or an explosion has hit before, the next one takes at least this share of the full damage.
constexpr float MinDamageShare = 0.2f;
/// A hit on a target, after the same shot or explosion has hit others.
struct PenetratingHit {
    float Damage;                 // if no target had been hit before
    float MinDamage;              // the target takes at least this much
    int PassedTargets;            // targets that were hit before this one
    float LossPerPassedTarget;    // share of the damage
    float BonusOnRemainder;       // this share of the remaining damage is added to it
};
float GetDamageAfterPenetration(const PenetratingHit& hit);
/// Makes the target stumble at random. `stoppingPower`: the chance in percent; the target may still resist.
void TryStumble(Health& target, int stoppingPower);
}

/// Collects the targets that one shot or explosion has killed, and reports them to the match together.
class KillReport {
public:
    /// Does nothing if the target is alive. Soldiers count as killed, everything else as destroyed.
    void AddIfDead(const Health& target);
    /// `countsAsKill`: false if the target counts as destroyed.
    void AddIfDead(const Health& target, bool countsAsKill);
    /// Raises the match's events `OnKilledEnemy` and `OnDestructedObstacle`, if there is something to report.
    void Raise(int attackerViewID, int weaponViewID, Weapon::WeaponType type) const;

private:
    // View ids.
    std::vector<int> m_Killed;
    std::vector<int> m_Destroyed;
};
}
