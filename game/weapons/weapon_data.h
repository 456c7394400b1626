#pragma once

#include "engine/core/math.h"
#include "engine/sound/sound.h"
#include "game/kinds/casing_type.h"
#include "game/kinds/damage_info.h"
#include "game/kinds/equipment.h"
#include "game/kinds/reload_style.h"
#include "game/kinds/weapon_type.h"

#include <string>

namespace Korvane::Weapon {
enum class WeaponFireType : int { SemiAuto, FullAuto, PumpAction, Burst };
enum class WeaponReloadType : int { Magazine, Insert };    // `Insert`: round by round
enum class WeaponHitDetectionType : int { HitScan, Projectile };
enum class WeaponAnimationType : int { Pistol, Rifle, Shotgun, RocketLauncher, Minigun, Revolver, Zombie = 500, Vehicle = 1000 };
enum class ProjectileType : int { Grenade, Rocket, Flame, HealingGrenade };
enum class OverrideAmmoType : int { None, Grenade };
enum class WeaponPumpType : int { Backward, Forward, LeverAction, BoltAction, BoltActionBullpup };

/// The data of one weapon: the values of its row in `content/weapons.csv`, and of the row in `content/weapon_handling.csv` that this row
/// names. These are the raw values. The getters of `WeaponBase` return those that count in battle, with all bonuses.
struct WeaponData {
    std::string m_WeaponName;    // also the name of the object pool, and of the magazine in a figure's hand
    Equipment m_EquipmentType{};
    Weapon::WeaponType m_WeaponType = Weapon::WeaponType::Uncategorized;

    // Handling.
    Weapon::WeaponAnimationType m_WeaponAnimationType = WeaponAnimationType::Rifle;
    Weapon::WeaponFireType m_WeaponFireType = WeaponFireType::FullAuto;
    Weapon::WeaponHitDetectionType m_WeaponHitDetectionType = WeaponHitDetectionType::HitScan;
    float m_FireRate = 1;    // seconds between two shots
    int m_BurstFireCount = 3;
    float m_BurstFireRate = 1;          // seconds between the shots of a burst
    float m_Accuracy = 0.1f;            // spread: how far a shot can deviate on each axis, in units for each unit of distance; 0 is perfect
    float m_Range = 50;                 // units
    bool m_PlayFireAnimation = true;    // whether the holder plays an animation for each shot
    float m_WeaponFireAnimationSpeed = 1;    // speed of the holder's animation; 1 is normal

    // What a hit does.
    float m_Damage = 20;    // of one pellet
    Weapon::DamageType m_DamageType = Weapon::DamageType::Bullet;
    int m_StoppingPower = 0;    // chance in percent that a hit makes the target stumble
    int m_Pellets = 1;
    int m_PenetrationCount = 0;                 // how many targets a bullet can go through; how many an explosion or a flame can hit
    float m_PenetrationDamageFalloff = 0.2f;    // the damage falls by this share with each target
    float m_ExplosionRadius = 5;                // units
    float m_BurningDamage = 40;                 // each second, while the target burns
    Weapon::ProjectileType m_ProjectileType = ProjectileType::Grenade;
    float m_ProjectileLaunchPower = 30;    // units a second

    // Ammo.
    int m_ClipSize = 30;
    int m_MaxAmmo = 120;    // in reserve
    int m_PickupAmmo = 30;
    bool m_ConsumeAmmo = true;
    Weapon::WeaponReloadType m_WeaponReloadType = WeaponReloadType::Magazine;
    float m_ReloadTime = 2;    // seconds for a magazine, or for each round
    bool m_HasCharacterReloadAnimation = false;
    CharacterWeaponReloadAnimationType m_CharacterWeaponReloadAnimationType = CharacterWeaponReloadAnimationType::None;
    Weapon::OverrideAmmoType m_OverrideAmmoType =
        OverrideAmmoType::None;           // what the hand shows during a reload, in place of the usual ammo
    int m_LoadedBulletsBeforePump = 1;    // number of shots after which the weapon is pumped
    Weapon::WeaponPumpType m_WeaponPumpType = WeaponPumpType::Backward;

    // In the world.
    bool m_DestroyOnThrow = true;    // the weapon is removed some time after it was dropped
    bool m_CanPickup = true;
    float m_PickupDistance = 0.75f;     // units
    bool m_Embedded = false;            // whether this is the built-in sub-weapon of another weapon
    Equipment m_EmbeddedSubWeapon{};    // the weapon that is built into this one

    // Visible effects.
    bool m_HasFireAnimation = false;        // parts of the weapon move when it fires
    bool m_HasLastFireAnimation = false;    // they move differently for the last round of a magazine
    bool m_HasBoltAnimation = false;
    bool m_HideMagazineOnFire = false;    // hides the part "Magazine", which is the rocket or bolt that flies away
    bool m_DisplayMuzzleflash = true;
    bool m_IntegratedSuppressor = false;
    bool m_ContinuousFireWeapon = false;       // shows a flame for as long as it fires
    bool m_PlayContinuousFireSound = false;    // loops the sound `m_FireSounds` for as long as it fires
    bool m_ShakeCameraNearBy = false;
    float m_ShakeDistance = 12;    // units
    float m_ShakeAmount = 0.1f;
    bool m_EjectingCaseOnFire = true, m_EjectingCaseOnPump = false, m_EjectingCaseOnReload = false;
    float m_EjectingCaseScale = 1;
    int m_EjectingCases = 1;
    WeaponCasingType m_OverrideCasingType = WeaponCasingType::None;    // `None`: depends on the weapon type
    bool m_EjectAmmoLinkers = false;                                   // the links of an ammo belt fly off with the casings
    WeaponCasingType m_AmmoOutCasingType = WeaponCasingType::None;     // flies off after the last round, like the clip of an M1 Garand

    // Sounds. The strings are names of sound sets; one sound of the set is chosen at random each time.
    std::string m_FireSounds, m_SilencerFireSounds, m_ReloadSounds, m_PumpSounds;
    Sound m_EmptyFireSound, m_AmmoOutSound;
    Sound m_CylinderOpenSound, m_CylinderCloseSound, m_CylinderRotateSound, m_MagInSound, m_MagOutSound, m_BoltPulledSound,
        m_BoltForwardedSound;
};
}
