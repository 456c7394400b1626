/*
 * Picks the physics layers for shots and healing from the side of the shooter. Masks combine
 * several layers by name, while a projectile gets the index of a single layer. A player is
 * recognised by his class, everybody else by his team.
 */
#include "game/weapons/weapon_mask.h"

#include "engine/physics/layers.h"
#include "game/player/player_controller.h"

namespace Korvane::Weapon {
uint32_t WeaponMask::PlayerMask() { return Layers::Mask({"Enemy", "Ground", "AllyObstacle"}); }
uint32_t WeaponMask::AllyMask() { return Layers::Mask({"Enemy", "Ground"}); }
uint32_t WeaponMask::AllyHealMask() { return Layers::Mask({"Player", "Ground", "Ally"}); }
uint32_t WeaponMask::EnemyMask() { return Layers::Mask({"Player", "Ground", "Obstacle", "Ally"}); }
uint32_t WeaponMask::EnemyHealMask() { return Layers::Mask({"Enemy", "Ground"}); }

uint32_t WeaponMask::GetShootingMask(const BaseCharacterController& character)
{
    // Must come before the team check, because only the player's mask contains "AllyObstacle".
    if (dynamic_cast<const PlayerController*>(&character))
        return PlayerMask();
    return character.m_UnitTeam == UnitTeam::Ally ? AllyMask() : EnemyMask();
}

uint32_t WeaponMask::GetHealingMask(const BaseCharacterController& character)
{
    // A player heals as an ally, whatever his team field says.
    const bool isAlly = character.m_UnitTeam == UnitTeam::Ally || dynamic_cast<const PlayerController*>(&character);
    return isAlly ? AllyHealMask() : EnemyHealMask();
}

int WeaponMask::GetProjectileLayerByTeam(UnitTeam team)
{
    return Layers::Index(team == UnitTeam::Ally ? "AllyProjectile" : "EnemyProjectile");
}

int WeaponMask::GetHealingProjectileLayerByTeam(UnitTeam team)
{
    // Swaps the side before the lookup: Ally yields "EnemyProjectile", and any other team yields
    // "AllyProjectile".
    return GetProjectileLayerByTeam(team == UnitTeam::Ally ? UnitTeam::Enemy : UnitTeam::Ally);
}
}
