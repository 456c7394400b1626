#pragma once

#include "game/kinds/damage_info.h"

#include <cstdint>

namespace Korvane {
class BaseCharacterController;
}

namespace Korvane::Weapon {
/// The layers that shots can hit. Obstacles on the layer "Obstacle" only stop the shots of enemies. Obstacles on the layer "AllyObstacle"
/// only stop the shots of players.
namespace WeaponMask {
uint32_t PlayerMask();
uint32_t AllyMask();
uint32_t AllyHealMask();
uint32_t EnemyMask();
uint32_t EnemyHealMask();

uint32_t GetShootingMask(const BaseCharacterController& character);
uint32_t GetHealingMask(const BaseCharacterController& character);
/// Returns the layer of the projectiles that a side launches. It decides which characters they collide with.
int GetProjectileLayerByTeam(UnitTeam team);
/// Returns the projectile layer of the other side, because a healing projectile must collide with the characters of its own side.
int GetHealingProjectileLayerByTeam(UnitTeam team);
}
}
