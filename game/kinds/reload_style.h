#pragma once

#include <cstdint>

namespace Korvane {
// clang-format off
/// How a weapon is reloaded. It decides the animation of the soldier, that of the weapon, and what the hands hold meanwhile.
enum class CharacterWeaponReloadAnimationType : uint8_t {
    None = 0, Revolver, RevolverAmmoInsert, RevolverAmmoEjectAndInsert, RevolverBreakAction, RevolverRifle,
    ShotgunAmmoInsert, ShotgunAmmoEjectAndInsert, ShotgunBullpupAmmoInsert, ShotgunBreakAction,
    ShotgunBreakActionDoubleBarrel, ShotgunBreakActionTripleBarrel, ShotgunBreakActionRifle,
    ShotgunLeverActionAmmoInsert, ShotgunAK, ShotgunAR, ShotgunAA12, ShotgunSpas12, ShotgunUSAS12, ShotgunNS2000,
    ShotgunSix12, ShotgunMAG7, ShotgunBullpupAR,
    RifleAK = 30, RifleAR, RifleBullpup, RifleBullpupBoltAction, RifleG36, RifleG3, RifleAUG, RifleG11,
    RifleAKBullpup, RifleLeverActionAmmoInsert, RifleM1Garand, RifleC96Carbine, RiflePedersenDevice,
    RifleM1921Thompson, RifleMP7, RifleIonRepeater, RiflePistolCarbine, RifleUZI, RifleAR57,
    Pistol = 50, PistolKG9, PistolToggleAction, PistolVP9, PistolC96, PistolUZI,
    RifleBreakAction = 60, RifleBreakActionDoubleBarrel, RifleBreakActionShotgun,
    GrenadeLauncherBreakAction = 70, GrenadeLauncherBreakActionDoubleBarrel, GrenadeLauncherTiltingBarrel,
    GrenadeLauncherM203, GrenadeLauncherDP64, GrenadeLauncherAmmoEjectAndInsert, GrenadeLauncher3GL,
    GrenadeLauncherGM94,
    RocketLauncherDisposable = 90, RocketLauncherFrontWarhead, RocketLauncherBehindWarhead, RocketLauncherCarlGustaf,
    LMGOpenBolt = 100,
    HeavyWeaponMG = 105, HeavyWeaponMinigun, HeavyWeaponTankCannon, HeavyWeaponVillarPerosa,
    FlameWeapon = 110, FlameWeaponBullpup,
    SniperRifle = 120, SniperRifleCrossbow, SniperRifleBoysATR, SniperRifleSharpsRifle, SniperRifleStripperClip,
    UnderBarrelM203 = 130, UnderBarrelGP25, UnderBarrelSix12, UnderBarrelMasterKey,
};
}
// clang-format on
