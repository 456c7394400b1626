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
enum class WeaponReloadType : int { Magazine, Insert };
enum class WeaponHitDetectionType : int { HitScan, Projectile };
enum class WeaponAnimationType : int { Pistol, Rifle, Shotgun, RocketLauncher, Minigun, Revolver, Zombie = 500, Vehicle = 1000 };
enum class ProjectileType : int { Grenade, Rocket, Flame, HealingGrenade };
enum class OverrideAmmoType : int { None, Grenade };
enum class WeaponPumpType : int { Backward, Forward, LeverAction, BoltAction, BoltActionBullpup };

/// What makes one weapon differ from another: a row of the armoury's table. These are a weapon's raw values; what counts
/// in battle comes from the `Get...` operations of `WeaponBase`.
struct WeaponData {
    std::string m_WeaponName;    // also of its pool and of its magazine in a hand
    Equipment m_EquipmentType{};
    Weapon::WeaponType m_WeaponType = Weapon::WeaponType::Uncategorized;

    // Handling.
    Weapon::WeaponAnimationType m_WeaponAnimationType = WeaponAnimationType::Rifle;
    Weapon::WeaponFireType m_WeaponFireType = WeaponFireType::FullAuto;
    Weapon::WeaponHitDetectionType m_WeaponHitDetectionType = WeaponHitDetectionType::HitScan;
    float m_FireRate = 1;    // seconds between two shots
    int m_BurstFireCount = 3;
    float m_BurstFireRate = 1;    // seconds between the shots of a burst
    float m_Accuracy = 0.1f;      // spread on each axis: larger is worse
    float m_Range = 50;           // units
    bool m_PlayFireAnimation = true;
    float m_WeaponFireAnimationSpeed = 1;

    // What a hit does.
    float m_Damage = 20;    // of one pellet
    Weapon::DamageType m_DamageType = Weapon::DamageType::Bullet;
    int m_StoppingPower = 0;    // percent
    int m_Pellets = 1;
    int m_PenetrationCount = 0;                 // further targets
    float m_PenetrationDamageFalloff = 0.2f;    // share lost at each
    float m_ExplosionRadius = 5;                // units
    float m_BurningDamage = 40;                 // a second
    Weapon::ProjectileType m_ProjectileType = ProjectileType::Grenade;
    float m_ProjectileLaunchPower = 30;

    // Ammunition.
    int m_ClipSize = 30;
    int m_MaxAmmo = 120;    // in reserve
    int m_PickupAmmo = 30;
    bool m_ConsumeAmmo = true;
    Weapon::WeaponReloadType m_WeaponReloadType = WeaponReloadType::Magazine;
    float m_ReloadTime = 2;    // seconds for a magazine, or for one round
    bool m_HasCharacterReloadAnimation = false;
    CharacterWeaponReloadAnimationType m_CharacterWeaponReloadAnimationType = CharacterWeaponReloadAnimationType::None;
    Weapon::OverrideAmmoType m_OverrideAmmoType = OverrideAmmoType::None;
    int m_LoadedBulletsBeforePump = 1;
    Weapon::WeaponPumpType m_WeaponPumpType = WeaponPumpType::Backward;

    // In the world.
    bool m_DestroyOnThrow = true;
    bool m_CanPickup = true;
    float m_PickupDistance = 0.75f;    // units
    bool m_Embedded = false;           // built into another weapon
    Equipment m_EmbeddedSubWeapon{};

    // How it looks when it works.
    bool m_HasFireAnimation = false, m_HasLastFireAnimation = false, m_HasBoltAnimation = false;
    bool m_HideMagazineOnFire = false;
    bool m_DisplayMuzzleflash = true;
    bool m_IntegratedSuppressor = false;
    bool m_ContinuousFireWeapon = false;
    bool m_PlayContinuousFireSound = false;
    bool m_ShakeCameraNearBy = false;
    float m_ShakeDistance = 12;    // units
    float m_ShakeAmount = 0.1f;
    bool m_EjectingCaseOnFire = true, m_EjectingCaseOnPump = false, m_EjectingCaseOnReload = false;
    float m_EjectingCaseScale = 1;
    int m_EjectingCases = 1;
    WeaponCasingType m_OverrideCasingType = WeaponCasingType::None;
    bool m_EjectAmmoLinkers = false;
    WeaponCasingType m_AmmoOutCasingType = WeaponCasingType::None;

    // How it sounds. A set's variants are drawn anew each time.
    std::string m_FireSounds, m_SilencerFireSounds, m_ReloadSounds, m_PumpSounds;
    Sound m_EmptyFireSound, m_AmmoOutSound;
    Sound m_CylinderOpenSound, m_CylinderCloseSound, m_CylinderRotateSound, m_MagInSound, m_MagOutSound, m_BoltPulledSound,
        m_BoltForwardedSound;
};
}
