#pragma once

#include <cstdint>

namespace Korvane {
/// What players improve on a weapon, level by level. Profiles keep the number, friends hear the name.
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
