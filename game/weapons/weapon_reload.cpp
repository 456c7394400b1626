#include "game/weapons/weapon_reload.h"

#include "engine/motion/animator.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/reload_props.h"
#include "game/weapons/weapon_animations.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"

namespace Korvane::Weapon {
void WeaponReload::OnCreate() { m_Weapon = Get<WeaponBase>(); }

/// Whether the weapon, or the one that it is mounted on, is the current weapon of its holder.
bool WeaponReload::IsInHand() const
{
    const auto* heldWeapon = m_Weapon->m_ParentWeapon ? m_Weapon->m_ParentWeapon.Get() : m_Weapon.Get();
    const auto* holder = heldWeapon->OwnerController();
    return holder && holder->CurrentWeapon() == heldWeapon;
}

/// Starts a reload, unless the weapon or its sub-weapon is being reloaded, is full, has no reserve, or isn't in a hand.
void WeaponReload::Begin()
{
    auto& weapon = *m_Weapon;
    const auto otherWeapon = weapon.m_ParentWeapon ? weapon.m_ParentWeapon : weapon.m_SubWeapon;
    const bool isAlreadyReloading = weapon.m_Reloading || (otherWeapon && otherWeapon->m_Reloading);
    if (isAlreadyReloading || !weapon.CanReload() || !Object().IsActive() || !IsInHand())
        return;
    weapon.m_Reloading = true;
    weapon.ResetOverheat();
    weapon.OnReload().Raise(weapon);
    if (weapon.m_WeaponReloadType == WeaponReloadType::Insert) {    // loaded round by round
        m_CoInsertReload.Stop();    // after a cancelled reload, the old routine may still play the last animation
        m_CoInsertReload = Start(CoInsertReload());
        return;
    }
    const float time = weapon.GetReloadTime();
    if (weapon.OwnerHumanoid()) {
        const auto animation = ReloadAnimationOf(weapon);
        const float speed = GetAnimationLength(animation) / time;    // lets the animation end together with the reload
        PlayHolderReload(animation, speed);
    }
    weapon.Effects().PlayReloadSound();
    weapon.Send("PlayReloadSound", To::Others);
    m_CoResetReload.Stop();
    m_CoResetReload = Start(CoResetReload(time));    // fills the magazine after this time
}

/// Waits for `seconds`, then fills the magazine from the reserve and ends the reload.
Routine WeaponReload::CoResetReload(float seconds)
{
    co_await Seconds(seconds);
    auto& weapon = *m_Weapon;
    const int reserve = weapon.m_CurrentAmmo;
    const int totalAmmo = weapon.m_CurrentAmmoInClip + reserve;
    weapon.m_CurrentAmmoInClip = std::min(weapon.GetClipSize(), totalAmmo);
    weapon.m_CurrentAmmo = totalAmmo - weapon.m_CurrentAmmoInClip;
    weapon.EndShotLocks();    // lets the weapon fire immediately
    weapon.m_Reloading = false;
    weapon.OnReloadFinish().Raise(weapon);
    weapon.SyncAmmo();
    // Shows the magazine again on the other machines. On this one, the reload animation has done it.
    if (weapon.m_HideMagazineOnFire)
        weapon.Send("OnMagAttached", To::Others);
}

namespace {
/// Pumps the weapon on all machines. No casings fly off, because it hasn't fired since it was loaded.
void PumpOnAllMachines(WeaponBase& weapon)
{
    constexpr bool movesParts = true, ejectsCasings = false, stopsOnReload = true;
    weapon.Send("PlayPump", To::All, movesParts, ejectsCasings, stopsOnReload);
}
}

/// Loads one round after the other, until the magazine is full, the reserve is empty, or `Stop` is called. Then plays the end of the
/// animation, if the weapon is still in a hand.
Routine WeaponReload::CoInsertReload()
{
    auto& weapon = *m_Weapon;
    const float secondsPerRound = weapon.GetReloadTime();
    const auto animations = InsertAnimationsOf(weapon);
    // Returns the speed at which the animation lasts as long as one round.
    const auto speedOf = [&](HumanoidAnimation animation) { return GetAnimationLength(animation) / secondsPerRound; };
    constexpr float startSpeedFactor = 1.1f;
    constexpr float startShare = 0.1f;    // of the time for a round; then the first round cuts the start animation short
    PlayHolderReload(animations.Start, speedOf(animations.Start) * startSpeedFactor);
    co_await Seconds(secondsPerRound * startShare);
    while (weapon.CanReload() && weapon.m_Reloading) {
        weapon.OnReloadInsert().Raise(weapon);
        PlayHolderReload(animations.Insert, speedOf(animations.Insert));
        InsertRound();
        co_await Seconds(secondsPerRound);
    }
    const bool wasPutAway = !IsInHand();
    if (wasPutAway)
        co_return;
    PlayHolderReload(animations.End, speedOf(animations.End));
    constexpr float endShare = 0.5f;    // the reload is over after this share of the animation's normal length
    co_await Seconds(GetAnimationLength(animations.End) * endShare);
    const bool hasPump = !weapon.m_PumpSounds.empty();
    if (hasPump)
        PumpOnAllMachines(weapon);
    weapon.m_Reloading = false;
    weapon.OnReloadFinish().Raise(weapon);
}

void WeaponReload::InsertRound()
{
    auto& weapon = *m_Weapon;
    ++weapon.m_CurrentAmmoInClip;
    --weapon.m_CurrentAmmo;    // the reserve
    weapon.SyncAmmo();
    weapon.Effects().PlayReloadSound();
    weapon.Send("PlayReloadSound", To::Others);
}

/// Cancels the reload. Rounds that were inserted one by one stay in the weapon.
void WeaponReload::Stop()
{
    m_CoResetReload.Stop();           // this routine would fill the magazine at the end of the reload
    m_Weapon->m_Reloading = false;    // also ends the loop in `CoInsertReload`
    if (auto* humanoid = m_Weapon->OwnerHumanoid())
        ReloadProps::Cancel(*humanoid);
    if (const auto animator = Get<Animator>())
        animator->SetTrigger("Reset");    // the weapon's parts go back to their places
}

/// `speed`: 1 is the normal speed of the animation.
void WeaponReload::PlayHolderReload(HumanoidAnimation animation, float speed)
{
    auto* humanoid = m_Weapon->OwnerHumanoid();
    if (humanoid && m_Weapon->m_HasCharacterReloadAnimation)
        humanoid->HumanoidAnimationController().PlayReloadAnimation(animation, m_Weapon->ViewId(), speed);
}

/// Returns how long an animation of the weapon's holder is, in seconds. Returns 0 if the holder isn't a humanoid or has no such animation.
float WeaponReload::GetAnimationLength(HumanoidAnimation animation) const
{
    const auto* humanoid = m_Weapon->OwnerHumanoid();
    if (!humanoid)
        return 0;
    const auto name = EnumName(animation);
    const float length = humanoid->HumanoidAnimationController().Animator().ClipLength(name);
    if (length <= 0)
        Log::Error("Invalid Animation Name: " + name + " of " + m_Weapon->m_WeaponName);
    return length;
}
}
