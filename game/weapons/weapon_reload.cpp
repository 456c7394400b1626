// Rounds: how the clip is filled, by the magazine or one by one, and what the pump does between shots.

#include "engine/motion/animator.h"
#include "engine/sound/sound_set.h"
#include "game/characters/character_ui.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/player_perk.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/bonuses.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

#include <algorithm>

namespace Korvane::Weapon {
using namespace GameSettings;

namespace {
constexpr float WaitBeforePump = 0.15f;    // seconds after the shot

int Share(int of, float part) { return static_cast<int>(static_cast<float>(of) * part); }
}

void WeaponBase::SyncAmmo()
{
    if (IsOwnedByLocalPlayer())
        Send("SyncCurrentAmmo", To::Others, m_CurrentAmmoInClip, m_CurrentAmmo);
}

void WeaponBase::SyncCurrentAmmo(int inClip, int inReserve)
{
    m_CurrentAmmoInClip = inClip;
    m_CurrentAmmo = inReserve;
    auto* owner = OwnerController();
    if (IsOwnedByPlayer() && owner->CurrentWeapon() == this)
        owner->CharacterUI().SetAmmoText(*this, AmmoTextFormat::All);
}

void WeaponBase::GiveAmmo(int deployerViewID, AmmoGiveType ammoGiveType)
{
    const int most = GetMaxAmmo();
    int rounds = m_PickupAmmo;
    if (ammoGiveType == AmmoGiveType::Initialize) {
        m_CurrentAmmo = m_MaxAmmo;
    } else if (ammoGiveType == AmmoGiveType::SupportAmmoBox) {
        const auto deployer = NetworkIdentity::Find(deployerViewID);
        if (deployer && PlayerPerk::Of(deployer->Owner()).HasPrivilege(PerkType::Support))
            rounds += Share(rounds, PrivilegeSupportAmmoResupplyBonus);
    } else {
        for (int i = Bonuses::CountGadgets(Equipment::CharacterGadget_MoreAmmoPickup1); i > 0; --i)
            rounds += Share(rounds, CharacterGadgetMoreAmmoPickupBonusValue);
        if (IsAttached(WeaponAttachmentType::AmmoBuckShot))
            rounds -= Share(rounds, GadgetAmmoBuckShotAmmoPickupPenaltyValue);
        rounds += Share(rounds, Bonuses::Of(Skill::Munitionist));
        static constexpr Bonuses::PerkBonus perks[] = {{PerkType::Gunslinger, PerkGunslingerAmmoPickupBonusValue},
                                                       {PerkType::Demolition, PerkDemolitionAmmoPickupBonusValue},
                                                       {PerkType::Marksman, PerkMarksmanAmmoPickupBonusValue}};
        if (Bonuses::Allows(&GameModeBase::AllowPerkBonuses) && IsPerkWeapon())
            rounds += Share(rounds, Bonuses::ForPerk(perks));
    }
    if (m_CurrentAmmo < most)
        m_CurrentAmmo = std::min(most, m_CurrentAmmo + rounds);
    if (m_SubWeapon)
        m_SubWeapon->GiveAmmo(deployerViewID, ammoGiveType);
    SyncAmmo();
}

void WeaponBase::Reload()
{
    const WeaponBase* host = m_ParentWeapon ? m_ParentWeapon.Get() : this;
    if (IsOwnedByLocalPlayer() && PlayerController::Instance()->CurrentWeapon() != host)
        return;
    if (m_Reloading || m_CurrentAmmo < 1 || m_CurrentAmmoInClip >= GetClipSize() || !Object().IsActive() || !Owner())
        return;
    m_Reloading = true;
    m_OverheatCount = 0;
    m_OnReload.Raise(*this);
    if (m_WeaponReloadType == WeaponReloadType::Insert) {
        m_CoInsertReload.Stop();
        m_CoInsertReload = Start(CoInsertReload());
        return;
    }
    const float time = GetReloadTime();
    const auto animation = GetReloadAnimation();
    PlayHolderReload(animation, GetAnimationLength(animation) / time);
    PlayReloadSound();
    Send("PlayReloadSound", To::Others);
    m_CoResetReload.Stop();
    m_CoResetReload = Start(CoResetReload(time));
}

Routine WeaponBase::CoResetReload(float seconds)
{
    co_await Seconds(seconds);
    const int total = m_CurrentAmmoInClip + m_CurrentAmmo;
    m_CurrentAmmoInClip = std::min(GetClipSize(), total);
    m_CurrentAmmo = total - m_CurrentAmmoInClip;
    m_FireLock.IsSet = false;
    m_BurstFired = 0;
    m_BurstFireLock.IsSet = false;
    m_Reloading = false;
    m_OnReloadFinish.Raise(*this);
    SyncAmmo();
}

/// One round after the other, until the tube is full or somebody pulls the trigger.
Routine WeaponBase::CoInsertReload()
{
    const float time = GetReloadTime();
    const auto animations = GetInsertAnimations();
    const auto speed = [&](HumanoidAnimation animation) { return GetAnimationLength(animation) / time; };
    PlayHolderReload(animations.Start, speed(animations.Start) * 1.1f);
    co_await Seconds(time * 0.1f);
    while (m_CurrentAmmo > 0 && m_CurrentAmmoInClip < GetClipSize() && m_Reloading) {
        m_OnReloadInsert.Raise(*this);
        PlayHolderReload(animations.Insert, speed(animations.Insert));
        ++m_CurrentAmmoInClip;
        --m_CurrentAmmo;
        SyncAmmo();
        PlayReloadSound();
        Send("PlayReloadSound", To::Others);
        co_await Seconds(time);
    }
    PlayHolderReload(animations.End, speed(animations.End));
    co_await Seconds(GetAnimationLength(animations.End) * 0.5f);
    if (!m_PumpSounds.empty())
        Send("PlayPump", To::All, true, false, true);
    m_Reloading = false;
    m_OnReloadFinish.Raise(*this);
}

void WeaponBase::StopReload()
{
    m_CoResetReload.Stop();
    m_Reloading = false;    // a round-by-round reload sees this and comes to its end
    if (auto* humanoid = OwnerHumanoid())
        humanoid->HideReloadItems();
    if (const auto animator = Get<Animator>())
        animator->SetTrigger("Reset");
}

void WeaponBase::PlayHolderReload(HumanoidAnimation animation, float speed)
{
    if (auto* humanoid = OwnerHumanoid(); humanoid && m_HasCharacterReloadAnimation)
        humanoid->HumanoidAnimationController().PlayReloadAnimation(animation, ViewId(), speed);
}

float WeaponBase::GetAnimationLength(HumanoidAnimation animation) const
{
    const auto* humanoid = OwnerHumanoid();
    if (!humanoid)
        return 0;
    const auto name = EnumName(animation);
    const float length = humanoid->HumanoidAnimationController().Animator().ClipLength(name);
    if (length <= 0)
        Log::Error("Invalid Animation Name: " + name + " of " + m_WeaponName);
    return length;
}

void WeaponBase::PlayReloadSound()
{
    if (!m_ReloadSounds.empty())
        Play(PickSound(m_ReloadSounds));
    if (m_EjectingCaseOnReload)
        EjectCasings();
}

void WeaponBase::PlayPump(bool isFiringPump, bool ejectCasings, bool stopOnReload)
{
    if (Object().IsActive())
        Start(CoPlayPumpSound(isFiringPump, ejectCasings, stopOnReload));
}

Routine WeaponBase::CoPlayPumpSound(bool isFiringPump, bool ejectCasings, bool stopOnReload)
{
    co_await Seconds(WaitBeforePump);
    if (stopOnReload && m_Reloading)
        co_return;
    if (!m_PumpSounds.empty())
        Play(PickSound(m_PumpSounds));
    if (!isFiringPump)
        co_return;
    if (ejectCasings && m_EjectingCaseOnPump)
        EjectCasings();
    PlayWeaponPumpAnimation();
}

void WeaponBase::PlayWeaponPumpAnimation()
{
    if (m_ParentWeapon)
        return m_ParentWeapon->PlayWeaponPumpAnimation();
    const bool isPistol = m_WeaponAnimationType == WeaponAnimationType::Pistol;
    const char* state = "Pump";
    switch (m_WeaponPumpType) {
    case WeaponPumpType::Backward:
        if (isPistol)
            state = HasOwnerBallisticShield() ? "PumpBoltPistolShield" : "PumpBoltPistol";
        break;
    case WeaponPumpType::Forward: state = "PumpReverse"; break;
    case WeaponPumpType::LeverAction:
        state = m_WeaponAnimationType == WeaponAnimationType::Shotgun ? "PumpLeverShotgun" : "PumpLeverRifle";
        break;
    case WeaponPumpType::BoltAction: state = "PumpBoltRifle"; break;
    case WeaponPumpType::BoltActionBullpup: state = "PumpBoltBullpupRifle"; break;
    }
    if (const auto* humanoid = OwnerHumanoid())
        humanoid->HumanoidAnimationController().Animator().CrossFade(state, 0.01f);
    MoveParts("Pump");
}
}
