#pragma once

#include "engine/core/enum_name.h"

namespace Korvane::Weapon {
/// The category of a weapon, and of whatever else kills.
enum class WeaponType : int32_t {
    Uncategorized = -1,
    Pistol = 0,
    Revolver = 1,
    MachinePistol = 2,
    SMG = 10,
    AssaultRifle = 20,
    LMG = 31,
    Shotgun = 41,
    DMR = 51,
    SniperRifle = 61,
    GrenadeLauncher = 70,
    RocketLauncher = 80,
    HeavyWeapon = 91,
    HealingWeapon = 92,
    FlameWeapon = 101,
    Melee = 150,
    ExplosiveBarrel = 160,
    HandGrenade = 170,
    ReactiveArmor = 171,
    OffensiveGrenade = 172,
};

/// One hand is enough for it, so the other can hold a shield.
constexpr bool IsHandgun(WeaponType type)
{
    return type == WeaponType::Pistol || type == WeaponType::Revolver || type == WeaponType::MachinePistol;
}

constexpr bool IsLauncher(WeaponType type) { return type == WeaponType::GrenadeLauncher || type == WeaponType::RocketLauncher; }

/// Where on a weapon a gadget sits; each place holds one.
enum class WeaponAttachmentPosition : int32_t {
    Invalid = -1,
    Sight = 0,
    Grip = 1,
    Muzzle = 2,
    HandGuard = 3,
    Magazine = 4,
    Stock = 5,
    Ammo = 6,
    Body = 7,
};
}

template <>
struct EnumRange<Korvane::Weapon::WeaponType> {
    static constexpr int Min = -1;
    static constexpr int Max = 172;
};
namespace Korvane {
}
template <>
struct EnumRange<Korvane::Weapon::WeaponAttachmentPosition> {
    static constexpr int Min = -1;
    static constexpr int Max = 7;
};
namespace Korvane {
}
