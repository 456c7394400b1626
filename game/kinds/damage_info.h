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
    System = 254,
    Unknown = 255
};
enum class SpecialDamageType : uint8_t { Generic = 0, Critical = 1 };

/// One hit.
struct DamageInfo {
    int AttackerViewID = 0;        // 0: nobody
    int SourceWeaponViewID = 0;    // 0: a grenade, a mine, an explosion, fire
    UnitTeam OwnerTeam = UnitTeam::Ally;
    bool OwnedByPlayer = false;
    float Damage = 0;
    Weapon::DamageType DamageType = Weapon::DamageType::Bullet;
    Weapon::SpecialDamageType SpecialDamageType = Weapon::SpecialDamageType::Generic;
    float DamageGiverDistance = 0;    // units from the centre of an explosion
    int Passed = 0;                   // others that the shot has gone through before
};
}
}
