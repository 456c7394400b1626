#pragma once

#include "game/kinds/damage_info.h"

#include <cstdint>

namespace Korvane {
class BaseCharacterController;
}

namespace Korvane::Weapon {
/// Whom the shots of each side meet. "Obstacle" stops the enemies' shots only, "AllyObstacle" the player's.
namespace WeaponMask {
uint32_t PlayerMask();
uint32_t AllyMask();
uint32_t AllyHealMask();
uint32_t EnemyMask();
uint32_t EnemyHealMask();

uint32_t GetShootingMask(const BaseCharacterController& character);
uint32_t GetHealingMask(const BaseCharacterController& character);
int GetProjectileLayerByTeam(UnitTeam team);
/// The other side's: a healing projectile meets its own people.
int GetHealingProjectileLayerByTeam(UnitTeam team);
}
}
