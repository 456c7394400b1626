#pragma once

#include <cstdint>

namespace Korvane {
/// The side of a character.
enum class UnitTeam : int { Ally = 0, Enemy = 1 };

namespace Weapon {
enum class DamageType : uint8_t {
    Bullet = 0,
    Explosive = 1,
    Flame = 2,
    Burning = 3,
    Healing = 4,
    TakeDown = 50,
    System = 254,    // from the game itself, not from a fight
    Unknown = 255
};
enum class SpecialDamageType : uint8_t { Generic = 0, Critical = 1 };

/// One hit, as `Health::TakeDamage` receives it.
struct DamageInfo {
    int AttackerViewID = 0;                 // 0 if there is no attacker
    int SourceWeaponViewID = 0;             // 0 if the damage comes from something else, e.g. a grenade or a mine
    UnitTeam OwnerTeam = UnitTeam::Ally;    // the attacker's side
    bool OwnedByPlayer = false;             // the attacker is a player
    float Damage = 0;
    Weapon::DamageType DamageType = Weapon::DamageType::Bullet;
    Weapon::SpecialDamageType SpecialDamageType = Weapon::SpecialDamageType::Generic;
    float DamageGiverDistance = 0;    // units from the center of the explosion, or from the muzzle of the gun
    int PiercedTargets = 0;           // number of targets that the bullet has pierced before this one
};
}
}
