#include "game/weapons/weapon_animations.h"

#include "game/modes/framework/game_mode_base.h"
#include "game/weapons/weapon_base.h"

namespace Korvane::Weapon {
using A = HumanoidAnimation;    // short, for the tables of animations below

HumanoidAnimation AnimationFor(const WeaponBase& weapon, WeaponAction action)
{
    // The animations of a weapon type begin with `Idle` and follow each other in the order of `WeaponAction`.
    const auto animationFrom = [action](HumanoidAnimation idle) {
        return static_cast<HumanoidAnimation>(static_cast<int>(idle) + static_cast<int>(action));
    };
    // In the menus, a figure with a shield holds its weapon like one without.
    const bool carriesShieldInMatch = weapon.HasOwnerBallisticShield() && GameModeBase::Instance();
    if (carriesShieldInMatch)
        return animationFrom(A::IdlePistolShield);
    switch (weapon.m_WeaponAnimationType) {
    case WeaponAnimationType::Pistol: return animationFrom(A::IdlePistol);
    case WeaponAnimationType::Rifle: return animationFrom(A::IdleRifle);
    case WeaponAnimationType::Shotgun: return animationFrom(A::IdleShotgun);
    case WeaponAnimationType::RocketLauncher: return animationFrom(A::IdleRocketLauncher);
    case WeaponAnimationType::Minigun: return animationFrom(A::IdleMinigun);
    case WeaponAnimationType::Zombie:
        if (action == WeaponAction::Idle || action == WeaponAction::Draw)
            return A::IdleZombie;
        if (action == WeaponAction::Fire)
            return A::FireZombie;
        if (action == WeaponAction::Stumble)
            return A::StumbleZombie;
        break;
    case WeaponAnimationType::Revolver:          // no weapon has this type
    case WeaponAnimationType::Vehicle: break;    // no figure holds the weapon of a vehicle
    }
    Log::Error("Unknown Weapon Animation Type : " + EnumName(weapon.m_WeaponAnimationType));
    return animationFrom(A::IdlePistol);
}

HumanoidAnimation ReloadAnimationOf(const WeaponBase& weapon)
{
    // The animation is named after the reload style: "ReloadPistolKG9" for "PistolKG9", and "ReloadPistolShieldKG9" with a shield.
    std::string style = EnumName(weapon.m_CharacterWeaponReloadAnimationType);
    if (weapon.HasOwnerBallisticShield()) {
        for (const std::string_view handgun : {"Revolver", "Pistol"}) {
            if (style.starts_with(handgun))
                style.insert(handgun.size(), "Shield");
        }
    }
    if (const auto animation = EnumValue<HumanoidAnimation>("Reload" + style))
        return *animation;
    Log::Error("Unknown Weapon Animation Type : " + EnumName(weapon.m_WeaponAnimationType) + ", with the reload style " + style + " of " +
               weapon.m_WeaponName);
    return AnimationFor(weapon, WeaponAction::Idle);
}

/// Returns the animations of a figure that reloads this weapon round by round: the start, one for each round, and the end.
InsertAnimations InsertAnimationsOf(const WeaponBase& weapon)
{
    using Style = CharacterWeaponReloadAnimationType;
    const bool hasShield = weapon.HasOwnerBallisticShield();
    const A revolverStart = hasShield ? A::ReloadRevolverShieldAmmoInsertStart : A::ReloadRevolverAmmoInsertStart;
    const A revolverEnd = hasShield ? A::ReloadRevolverShieldAmmoInsertEnd : A::ReloadRevolverAmmoInsertEnd;
    switch (weapon.m_CharacterWeaponReloadAnimationType) {
    case Style::RevolverAmmoInsert:
        return {revolverStart, hasShield ? A::ReloadRevolverShieldAmmoInsert : A::ReloadRevolverAmmoInsert, revolverEnd};
    case Style::RevolverAmmoEjectAndInsert:
        return {revolverStart, hasShield ? A::ReloadRevolverShieldAmmoEjectAndInsert : A::ReloadRevolverAmmoEjectAndInsert, revolverEnd};
    case Style::ShotgunAmmoInsert: return {A::ReloadShotgunAmmoInsertStart, A::ReloadShotgunAmmoInsert, A::ReloadShotgunAmmoInsertEnd};
    case Style::ShotgunAmmoEjectAndInsert:
        return {A::ReloadShotgunAmmoInsertStart, A::ReloadShotgunAmmoEjectAndInsert, A::ReloadShotgunAmmoInsertEnd};
    case Style::ShotgunBullpupAmmoInsert:
        return {A::ReloadShotgunBullpupAmmoInsertStart, A::ReloadShotgunBullpupAmmoInsert, A::ReloadShotgunBullpupAmmoInsertEnd};
    case Style::ShotgunLeverActionAmmoInsert:
        return {A::ReloadShotgunLeverActionAmmoInsertStart, A::ReloadShotgunLeverActionAmmoInsert,
                A::ReloadShotgunLeverActionAmmoInsertEnd};
    case Style::ShotgunSpas12:
        return {A::ReloadShotgunSpas12AmmoInsertStart, A::ReloadShotgunSpas12AmmoInsert, A::ReloadShotgunSpas12AmmoInsertEnd};
    case Style::ShotgunNS2000:
        return {A::ReloadShotgunNS2000AmmoInsertStart, A::ReloadShotgunNS2000AmmoInsert, A::ReloadShotgunNS2000AmmoInsertEnd};
    case Style::RifleLeverActionAmmoInsert:
        return {A::ReloadRifleLeverActionAmmoInsertStart, A::ReloadRifleLeverActionAmmoInsert, A::ReloadRifleLeverActionAmmoInsertEnd};
    case Style::GrenadeLauncherAmmoEjectAndInsert:
        return {A::ReloadGrenadeLauncherAmmoInsertStart, A::ReloadGrenadeLauncherAmmoEjectAndInsert, A::ReloadGrenadeLauncherAmmoInsertEnd};
    case Style::GrenadeLauncher3GL:
        return {A::ReloadGrenadeLauncher3GLAmmoInsertStart, A::ReloadGrenadeLauncher3GLAmmoInsert,
                A::ReloadGrenadeLauncher3GLAmmoInsertEnd};
    case Style::GrenadeLauncherGM94:
        return {A::ReloadGrenadeLauncherGM94AmmoInsertStart, A::ReloadGrenadeLauncherGM94AmmoInsert,
                A::ReloadGrenadeLauncherGM94AmmoInsertEnd};
    case Style::UnderBarrelMasterKey:
        return {A::ReloadUnderBarrelMasterKeyAmmoInsertStart, A::ReloadUnderBarrelMasterKeyAmmoInsert,
                A::ReloadUnderBarrelMasterKeyAmmoInsertEnd};
    default:
        Log::Line("Invalid CharacterWeaponReloadAnimationType: " + EnumName(weapon.m_CharacterWeaponReloadAnimationType) + ", " +
                  weapon.m_WeaponName);
        return {A::Idle, A::Idle, A::Idle};
    }
}
}
