#pragma once

#include "engine/core/enum_name.h"

namespace Korvane::Weapon {
/// The category of a weapon. Kills are counted by category, so barrels, grenades and everything else that kills have one, too.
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

/// Whether soldiers hold the weapon in one hand, which leaves the other hand free for a shield.
constexpr bool IsHandgun(WeaponType type)
{
    return type == WeaponType::Pistol || type == WeaponType::Revolver || type == WeaponType::MachinePistol;
}

constexpr bool IsLauncher(WeaponType type) { return type == WeaponType::GrenadeLauncher || type == WeaponType::RocketLauncher; }

/// Where on a weapon an attachment is mounted. Each position holds one attachment.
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
template <>
struct EnumRange<Korvane::Weapon::WeaponAttachmentPosition> {
    static constexpr int Min = -1;
    static constexpr int Max = 7;
};
