#pragma once

#include "game/equipment/equipment.h"
#include "game/equipment/weapon_type.h"
#include "game/weapons/weapon_kinds.h"

#include <string>

namespace Korvane::Weapon {
/// Everything about a weapon that is written in a table and not drawn: a field a column of `content/weapons.csv` and
/// `content/weapon_handling.csv`. What they leave empty stays as it is here.
struct WeaponRow {
    Equipment m_EquipmentType = Equipment::None;
    std::string m_WeaponName;    // unique: pools and magazines are found by it
    WeaponType m_WeaponType = WeaponType::Uncategorized;

    // Firing
    WeaponFireType m_WeaponFireType = WeaponFireType::FullAuto;
    WeaponHitDetectionType m_WeaponHitDetectionType = WeaponHitDetectionType::HitScan;
    float m_Damage = 20;    // a pellet
    DamageType m_DamageType = DamageType::Bullet;
    int m_Pellets = 1;
    float m_FireRate = 1;    // seconds between shots, or between bursts
    int m_BurstFireCount = 3;
    float m_BurstFireRate = 1;                  // seconds between the shots of a burst
    float m_Accuracy = 0.1f;                    // spread: at most this much is added to each axis of the direction
    float m_Range = 50;                         // units
    int m_PenetrationCount = 0;                 // further targets of a ray; of an explosion, all targets
    float m_PenetrationDamageFalloff = 0.2f;    // share lost at each
    int m_StoppingPower = 0;                    // percent
    ProjectileType m_ProjectileType = ProjectileType::Grenade;
    float m_ProjectileLaunchPower = 30;
    float m_ExplosionRadius = 5;    // units
    float m_BurningDamage = 40;     // a second, for five seconds

    // Ammunition
    bool m_ConsumeAmmo = true;
    int m_ClipSize = 30;
    int m_MaxAmmo = 120;    // beside the clip
    int m_PickupAmmo = 30;
    WeaponReloadType m_WeaponReloadType = WeaponReloadType::Magazine;
    float m_ReloadTime = 2;    // seconds for a magazine, or for each round that is pushed in
    int m_LoadedBulletsBeforePump = 1;
    OverrideAmmoType m_OverrideAmmoType = OverrideAmmoType::None;

    // Owning and dropping
    Equipment m_EmbeddedSubWeapon = Equipment::None;    // built in below the barrel
    bool m_Embedded = false;                            // is such a one
    bool m_DestroyOnThrow = true;
    bool m_CanPickup = true;
    float m_PickupDistance = 0.75f;    // units

    // Movements
    WeaponAnimationType m_WeaponAnimationType = WeaponAnimationType::Rifle;
    CharacterWeaponReloadAnimationType m_CharacterWeaponReloadAnimationType = CharacterWeaponReloadAnimationType::None;
    WeaponPumpType m_WeaponPumpType = WeaponPumpType::Backward;
    bool m_PlayFireAnimation = true;    // the holder's recoil
    float m_WeaponFireAnimationSpeed = 1;
    bool m_HasFireAnimation = false;    // the weapon's own parts move
    bool m_HasLastFireAnimation = false;
    bool m_HasBoltAnimation = false;
    bool m_HideMagazineOnFire = false;

    // What is seen
    bool m_IntegratedSuppressor = false;
    bool m_DisplayMuzzleflash = true;
    bool m_ContinuousFireWeapon = false;
    bool m_EjectingCaseOnFire = true;
    bool m_EjectingCaseOnPump = false;
    bool m_EjectingCaseOnReload = false;
    int m_EjectingCases = 1;
    float m_EjectingCaseScale = 1;
    bool m_EjectAmmoLinkers = false;
    WeaponCasingType m_OverrideCasingType = WeaponCasingType::None;
    WeaponCasingType m_AmmoOutCasingType = WeaponCasingType::None;
    bool m_ShakeCameraNearBy = false;
    float m_ShakeDistance = 12;    // units
    float m_ShakeAmount = 0.1f;

    // What is heard, by the names that `PickSound` takes
    bool m_PlayContinousFireSound = false;
    std::string m_FireSounds;
    std::string m_SilencerFireSounds;
    std::string m_EmptyFireSound;
    std::string m_ReloadSounds;
    std::string m_PumpSounds;
    std::string m_AmmoOutSound;
    std::string m_MagOutSound;
    std::string m_MagInSound;
    std::string m_BoltPulledSound;
    std::string m_BoltForwardedSound;
    std::string m_CylinderOpenSound;
    std::string m_CylinderCloseSound;
    std::string m_CylinderRotateSound;
};
}
