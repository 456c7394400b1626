#pragma once

#include <cstdint>

namespace Korvane {
/// A property of a weapon that players upgrade level by level. Profiles store the number. The keys under which players publish
/// their upgrades in a room contain the name.
enum class WeaponUpgradeType : int32_t {
    None = 0,
    Accuracy = 1,
    Damage = 2,
    Range = 3,
    PenetrationPower = 4,
    PenetrationDamageFallOff = 5,
    ReloadSpeed = 6,
    MaxAmmo = 7,
    ExplosionRadius = 8,
    BurningDamage = 9,
};
}
