/*
 * Defines the numbered choices that tell weapons apart: how they fire, reload, hit, pump, throw
 * casings and animate their holder. The firing, casing and reload code branches on these values.
 * The two declarations at the end replace the general name conversions for one type, so code that
 * converts that type must include them before its first use.
 */
#pragma once

#include "engine/core/enum_name.h"

// What a weapon is chosen from, beside its category. The numbers are sent to other players.

namespace Korvane::Weapon {
// With PumpAction, `PlayFireVFX` counts the shots and plays the pump after each
// `m_LoadedBulletsBeforePump` of them.
enum class WeaponFireType : int32_t { SemiAuto = 0, FullAuto = 1, PumpAction = 2, Burst = 3 };
// Magazine waits once and then fills the clip in one go. Insert runs a loop that adds a round at a
// time, so a cancelled reload keeps the rounds already inserted.
enum class WeaponReloadType : int32_t { Magazine = 0, Insert = 1 };
/// Rays, or something that flies.
enum class WeaponHitDetectionType : int32_t { HitScan = 0, Projectile = 1 };
/// How its holder stands, fires and runs with it.
enum class WeaponAnimationType : int32_t {
    Pistol = 0,
    Rifle = 1,
    Shotgun = 2,
    RocketLauncher = 3,
    Minigun = 4,
    Revolver = 5,
    // A value added here also needs a row in the table `AnimationTypes`; otherwise its name is a
    // number and can't be read back.
    Zombie = 500,
    Vehicle = 1000,
};
enum class ProjectileType : int32_t { Grenade = 0, Rocket = 1, Flame = 2, HealingGrenade = 3 };
/// What the reloading hand holds instead of the weapon's magazine.
enum class OverrideAmmoType : int32_t { None = 0, Grenade = 1 };
enum class WeaponPumpType : int32_t {
    Backward = 0,
    Forward = 1,
    LeverAction = 2,
    BoltAction = 3,
    BoltActionBullpup = 4
};
enum class WeaponCasingType : int32_t {
    Pistol = 0,
    Rifle = 1,
    Shotgun = 2,
    // Thrown in addition to the casing, once per casing, if the weapon has `m_EjectAmmoLinkers`
    // set.
    AmmoLinker = 3,
    Grenade = 4,
    M1GarandEmptyClip = 5,
    GrenadeSafetyPin = 6,
    TankShell = 7,
    AutoCannonShell = 8,
    // Not zero, so a zeroed field means Pistol rather than no casing. As an override it doesn't
    // suppress casings: it lets `EjectCasings` choose by the weapon's type.
    None = 255,
};
enum class DamageType : int32_t {
    Bullet = 0,
    Explosive = 1,
    Flame = 2,
    Burning = 3,
    Healing = 4,
    TakeDown = 50,
    System = 254,
    Unknown = 255,
};
}

namespace Korvane {
/// The movements of a reload, which also tell what the hands hold meanwhile.
enum class CharacterWeaponReloadAnimationType : int32_t {
    None = 0,
    Revolver = 1,
    RevolverAmmoInsert = 2,
    RevolverAmmoEjectAndInsert = 3,
    RevolverBreakAction = 4,
    RevolverRifle = 5,
    ShotgunAmmoInsert = 6,
    ShotgunAmmoEjectAndInsert = 7,
    ShotgunBullpupAmmoInsert = 8,
    ShotgunBreakAction = 9,
    ShotgunBreakActionDoubleBarrel = 10,
    ShotgunBreakActionTripleBarrel = 11,
    ShotgunBreakActionRifle = 12,
    ShotgunLeverActionAmmoInsert = 13,
    ShotgunAK = 14,
    ShotgunAR = 15,
    ShotgunAA12 = 16,
    ShotgunSpas12 = 17,
    ShotgunUSAS12 = 18,
    ShotgunNS2000 = 19,
    ShotgunSix12 = 20,
    ShotgunMAG7 = 21,
    ShotgunBullpupAR = 22,
    // The numbers run in blocks with gaps between them. The shotgun block ends at 22 and this one
    // starts at 30, so 23 to 29 are free for additions that leave the existing numbers alone.
    RifleAK = 30,
    RifleAR = 31,
    RifleBullpup = 32,
    RifleBullpupBoltAction = 33,
    RifleG36 = 34,
    RifleG3 = 35,
    RifleAUG = 36,
    RifleG11 = 37,
    RifleAKBullpup = 38,
    RifleLeverActionAmmoInsert = 39,
    RifleM1Garand = 40,
    RifleC96Carbine = 41,
    RiflePedersenDevice = 42,
    RifleM1921Thompson = 43,
    RifleMP7 = 44,
    RifleIonRepeater = 45,
    RiflePistolCarbine = 46,
    RifleUZI = 47,
    RifleAR57 = 48,
    Pistol = 50,
    PistolKG9 = 51,
    PistolToggleAction = 52,
    PistolVP9 = 53,
    PistolC96 = 54,
    PistolUZI = 55,
    RifleBreakAction = 60,
    RifleBreakActionDoubleBarrel = 61,
    RifleBreakActionShotgun = 62,
    GrenadeLauncherBreakAction = 70,
    GrenadeLauncherBreakActionDoubleBarrel = 71,
    GrenadeLauncherTiltingBarrel = 72,
    GrenadeLauncherM203 = 73,
    GrenadeLauncherDP64 = 74,
    GrenadeLauncherAmmoEjectAndInsert = 75,
    GrenadeLauncher3GL = 76,
    GrenadeLauncherGM94 = 77,
    // With this value, `OnCaseEject` drops the whole spent tube instead of casings.
    RocketLauncherDisposable = 90,
    RocketLauncherFrontWarhead = 91,
    RocketLauncherBehindWarhead = 92,
    RocketLauncherCarlGustaf = 93,
    LMGOpenBolt = 100,
    HeavyWeaponMG = 105,
    HeavyWeaponMinigun = 106,
    HeavyWeaponTankCannon = 107,
    HeavyWeaponVillarPerosa = 108,
    FlameWeapon = 110,
    FlameWeaponBullpup = 111,
    SniperRifle = 120,
    SniperRifleCrossbow = 121,
    SniperRifleBoysATR = 122,
    SniperRifleSharpsRifle = 123,
    SniperRifleStripperClip = 124,
    UnderBarrelM203 = 130,
    UnderBarrelGP25 = 131,
    UnderBarrelSix12 = 132,
    UnderBarrelMasterKey = 133,
};
}

// Its numbers lie too far apart for the usual names.
template <>
std::string EnumName(Korvane::Weapon::WeaponAnimationType type);
// Returns nothing for an unknown name, so callers must check the result before they use it.
template <>
std::optional<Korvane::Weapon::WeaponAnimationType> EnumValue(std::string_view name);
