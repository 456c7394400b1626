#include "game/weapons/weapon_reload.h"

#include "engine/motion/animator.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/reload_props.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"
#include "game/weapons/weapon_motions.h"

namespace Korvane::Weapon {
void WeaponReload::OnCreate() { m_Weapon = Get<WeaponBase>(); }

bool WeaponReload::IsInHand() const
{
    const auto* host = m_Weapon->m_ParentWeapon ? m_Weapon->m_ParentWeapon.Get() : m_Weapon.Get();
    const auto* holder = host->OwnerController();
    return holder && holder->CurrentWeapon() == host;
}

void WeaponReload::Begin()
{
    auto& weapon = *m_Weapon;
    const auto other = weapon.m_ParentWeapon ? weapon.m_ParentWeapon : weapon.m_SubWeapon;
    const bool isBusy = weapon.m_Reloading || (other && other->m_Reloading);    // he has one pair of hands
    if (isBusy || !weapon.CanReload() || !Object().IsActive() || !IsInHand())
        return;
    weapon.m_Reloading = true;
    weapon.ResetOverheat();
    weapon.OnReload().Raise(weapon);
    if (weapon.m_WeaponReloadType == WeaponReloadType::Insert) {
        m_CoInsertReload.Stop();
        m_CoInsertReload = Start(CoInsertReload());
        return;
    }
    const float time = weapon.GetReloadTime();
    if (weapon.OwnerHumanoid()) {    // a vehicle has no hands
        const auto animation = ReloadMotion(weapon);
        PlayHolderReload(animation, GetAnimationLength(animation) / time);
    }
    weapon.Effects().PlayReloadSound();
    weapon.Send("PlayReloadSound", To::Others);
    m_CoResetReload.Stop();
    m_CoResetReload = Start(CoResetReload(time));
}

Routine WeaponReload::CoResetReload(float seconds)
{
    co_await Seconds(seconds);
    auto& weapon = *m_Weapon;
    const int total = weapon.m_CurrentAmmoInClip + weapon.m_CurrentAmmo;
    weapon.m_CurrentAmmoInClip = std::min(weapon.GetClipSize(), total);
    weapon.m_CurrentAmmo = total - weapon.m_CurrentAmmoInClip;
    weapon.EndShotPause();
    weapon.m_Reloading = false;
    weapon.OnReloadFinish().Raise(weapon);
    weapon.SyncAmmo();
    if (weapon.m_HideMagazineOnFire)    // the others saw it fly off, but don't see what his hands do
        weapon.Send("OnMagAttached", To::Others);
}

/// One round after the other, until the tube is full or somebody pulls the trigger.
Routine WeaponReload::CoInsertReload()
{
    auto& weapon = *m_Weapon;
    const float time = weapon.GetReloadTime();
    const auto motions = InsertMotionsOf(weapon);
    const auto speed = [&](HumanoidAnimation animation) { return GetAnimationLength(animation) / time; };
    PlayHolderReload(motions.Start, speed(motions.Start) * 1.1f);
    co_await Seconds(time * 0.1f);
    while (weapon.CanReload() && weapon.m_Reloading) {
        weapon.OnReloadInsert().Raise(weapon);
        PlayHolderReload(motions.Insert, speed(motions.Insert));
        ++weapon.m_CurrentAmmoInClip;
        --weapon.m_CurrentAmmo;
        weapon.SyncAmmo();
        weapon.Effects().PlayReloadSound();
        weapon.Send("PlayReloadSound", To::Others);
        co_await Seconds(time);
    }
    if (!IsInHand())
        co_return;    // it was put away, and his hands are busy with another one
    PlayHolderReload(motions.End, speed(motions.End));
    co_await Seconds(GetAnimationLength(motions.End) * 0.5f);
    if (!weapon.m_PumpSounds.empty())
        weapon.Send("PlayPump", To::All, true, false, true);
    weapon.m_Reloading = false;
    weapon.OnReloadFinish().Raise(weapon);
}

void WeaponReload::Stop()
{
    m_CoResetReload.Stop();
    m_Weapon->m_Reloading = false;    // a round-by-round reload sees this and comes to its end
    if (auto* humanoid = m_Weapon->OwnerHumanoid())
        ReloadProps::BreakOff(*humanoid);
    if (const auto animator = Get<Animator>())
        animator->SetTrigger("Reset");
}

void WeaponReload::PlayHolderReload(HumanoidAnimation animation, float speed)
{
    if (auto* humanoid = m_Weapon->OwnerHumanoid(); humanoid && m_Weapon->m_HasCharacterReloadAnimation)
        humanoid->HumanoidAnimationController().PlayReloadAnimation(animation, m_Weapon->ViewId(), speed);
}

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
