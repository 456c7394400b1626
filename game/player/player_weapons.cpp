// The two weapons that a player carries, and those at his feet.

#include "engine/drawing/world_label.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/authority.h"
#include "game/characters/character_ui.h"
#include "game/equipment/equipment_rules.h"
#include "game/frame/audio_manager.h"
#include "game/player/agility.h"
#include "game/player/emotes.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/player/take_down.h"

namespace Korvane {
using Weapon::WeaponBase;
using Weapon::WeaponType;

namespace {
constexpr float SwapLockSeconds = 1;
constexpr float BlindLeapSeconds = 0.2f;    // in which he can't fire
constexpr float WeaponNameSeconds = 2, ThrownWeaponSeconds = 20;
}

/// A gadget's button turns him after the weapon's; a leap has its own way.
PlayerController::FireInput PlayerController::ReadFireInput() const
{
    const auto& input = InGameInputManager::Instance();
    if (input.Is(BattleInput::Sprint) || m_TakeDown->IsPerforming() || (Leaping() && m_Agility->LeapingTime() <= BlindLeapSeconds))
        return {m_Flipped, false, false};
    const bool left = input.Is(BattleInput::FireLeft), gadgetLeft = input.Is(BattleInput::FireGadgetWeaponLeft);
    const bool fires = left || input.Is(BattleInput::FireRight);
    const bool firesGadget = gadgetLeft || input.Is(BattleInput::FireGadgetWeaponRight);
    const bool turned = firesGadget ? gadgetLeft : fires ? left : m_Flipped;
    return {Leaping() ? m_Agility->LeapsLeft() : turned, fires, firesGadget};
}

void PlayerController::HandleFireInput()
{
    const auto wanted = ReadFireInput();
    m_Flipped = wanted.FacesLeft;
    m_Flipped ? Flip() : Unflip();    // before the shot, which leaves along the barrel
    if (m_Supplies->IsThrowingGrenade() || (!wanted.Fires && !wanted.FiresGadget))
        return;
    m_Emotes->Finish();
    wanted.Fires ? FireCurrentWeapon() : FireCurrentGadgetWeapon();
}

void PlayerController::OnWeaponPickUp(WeaponBase& weapon)
{
    Base::OnWeaponPickUp(weapon);
    ShowWeaponName(weapon);
    CharacterUI().SetAmmoText(weapon, AmmoTextFormat::All);
    if (!IsMine())
        return;
    weapon.OnFire().Add(this, &PlayerController::HandleWeaponFire);
    weapon.OnEmptyFire().Add(this, &PlayerController::HandleWeaponEmptyFire);
    ListenTo(weapon);
    if (weapon.m_SubWeapon) {
        weapon.m_SubWeapon->OnFire().Add(this, &PlayerController::HandleGadgetWeaponFire);
        ListenTo(*weapon.m_SubWeapon);
    }
    InGameUIManager::Instance().m_FireGadgetWeaponButton->Object().SetActive(weapon.m_SubWeapon != nullptr);
    SetHasBallisticShield(m_Kit.Has(PerkType::Shield));
    HumanoidAnimationController().SetWeaponDrawAnimation(weapon);
}

void PlayerController::ListenTo(WeaponBase& weapon)
{
    const auto showReload = [this](WeaponBase& reloaded) { CharacterUI().DisplayReloadUI(reloaded.GetReloadTime()); };
    weapon.OnHitOnce().Add(this, &PlayerController::PlayBulletImpactSound);
    weapon.OnReload().Add(this, showReload);
    weapon.OnReloadInsert().Add(this, showReload);
}

void PlayerController::OnWeaponDrop(WeaponBase& weapon)
{
    if (weapon.m_DestroyOnThrow && !weapon.DestroyQueued())
        weapon.QueueDestroy(ThrownWeaponSeconds);
}

void PlayerController::HandleWeaponFire(WeaponBase& weapon)
{
    StopReloadOf(weapon.m_SubWeapon.Get());
    if (weapon.m_ConsumeAmmo && weapon.IsAmmoOut() && !UseBackupAmmoPack(weapon))
        HandleWeaponEmptyFire(weapon);
}

void PlayerController::HandleWeaponEmptyFire(WeaponBase& weapon)
{
    if (weapon.IsAmmoOut() && m_AltWeapon && !m_AltWeapon->IsAmmoOut())
        SwapWeapon();
}

void PlayerController::HandleGadgetWeaponFire(WeaponBase& subWeapon) { StopReloadOf(subWeapon.m_ParentWeapon.Get()); }

/// Once a match, half of all that the weapon can take.
bool PlayerController::UseBackupAmmoPack(WeaponBase& weapon)
{
    if (!m_Kit.Devices.BackupAmmoPack || std::exchange(m_BackupAmmoPackUsed, true))
        return false;
    weapon.m_CurrentAmmo += weapon.GetMaxAmmo() / 2;
    weapon.SyncAmmo();
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
    weapon.Reload();
    return true;
}

void PlayerController::PlayBulletImpactSound(WeaponBase&, Vec2 place)
{
    AudioManager::PlayDistanceSound(place, PickSound("BulletImpactSounds"));
    m_Crosshair->CrossFade("Hit", 0.01f);
}

void PlayerController::GiveAmmo(int deployerViewID, AmmoGiveType ammoGiveType)
{
    for (auto* weapon : {CurrentWeapon(), AltWeapon()}) {
        if (weapon)
            weapon->GiveAmmo(deployerViewID, ammoGiveType);
    }
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
}

// Reloading: the weapon or what hangs below its barrel, never both.

void PlayerController::CheckReload()
{
    auto* weapon = CurrentWeapon();
    if (Leaping() || !weapon)
        return;
    auto* below = weapon->m_SubWeapon.Get();
    if (weapon->CanReload()) {
        StopReloadOf(below);
        ReloadCurrentWeapon();
    } else if (below && below->CanReload()) {
        StopReloadOf(weapon);
        below->Reload();
    }
}

void PlayerController::StopReload()
{
    HideReloadItems();
    StopReloadOf(CurrentWeapon());
    if (CurrentWeapon())
        StopReloadOf(CurrentWeapon()->m_SubWeapon.Get());
}

void PlayerController::StopReloadOf(WeaponBase* weapon)
{
    if (!weapon || !weapon->m_Reloading)
        return;
    CharacterUI().HideReloadUI();
    weapon->StopReload();
}

// The second weapon.

void PlayerController::SwapWeapon()
{
    if (!m_AltWeapon || !CurrentWeapon())
        return;
    StopReload();
    auto& holstered = *CurrentWeapon();
    auto& drawn = *m_AltWeapon;
    holstered.RemoveAllListeners();
    SetAltWeapon(holstered);
    BroadcastAltWeapon();
    PickupWeapon(drawn);
    drawn.BroadcastOwner(true);
    AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound"));
    m_OnSwapWeapon.Raise(drawn);
    drawn.PreventInstantFire(SwapLockSeconds - m_Kit.Of(Skill::QuickDraw));
}

void PlayerController::LoseWeapon()
{
    StopReload();
    CurrentWeapon()->RemoveAllListeners();
    m_CurrentWeapon = nullptr;
    if (const auto second = std::exchange(m_AltWeapon, nullptr)) {
        PickupWeapon(*second);
        second->BroadcastOwner(true);
    }
}

void PlayerController::SetAltWeapon(WeaponBase& weapon)
{
    weapon.Initialize();
    m_AltWeapon = weapon;
    weapon.CancelDestroy();
    weapon.SetOwner(Object());
    weapon.DisablePhysics();
    const bool isPistol = weapon.m_WeaponAnimationType == Weapon::WeaponAnimationType::Pistol;
    weapon.Object().SetParent((isPistol ? m_PistolHolder : m_RifleHolder).Get());
    weapon.Object().SetLocalPose({});
    weapon.TurnOffGadgets();
}

void PlayerController::BroadcastAltWeapon()
{
    if (const auto identity = m_AltWeapon->Get<NetworkIdentity>())
        identity->SetOwner(RoomClient::Main().MasterNumber());
    Send("SyncAltWeapon", To::Others, m_AltWeapon->ViewId());
}

void PlayerController::SyncAltWeapon(int weaponViewID)
{
    const auto identity = NetworkIdentity::Find(weaponViewID);
    const auto weapon = identity ? identity->Get<WeaponBase>() : nullptr;
    if (weapon && Authority::MayTake(Caller(), weapon->Owner()))
        SetAltWeapon(*weapon);
}

// On the ground.

/// Heavy weapons are for those who have learned to carry them, so for nobody where that doesn't count.
bool PlayerController::MayTake(const WeaponBase& weapon) const
{
    const auto isHeavy = [](const WeaponBase* held) { return held && held->m_WeaponType == WeaponType::HeavyWeapon; };
    if (isHeavy(&weapon) && !m_Kit.HasMerits())
        return false;
    return View::EquipmentRules::MayCarry(m_Kit.Perk, weapon.m_WeaponType, isHeavy(CurrentWeapon()) || isHeavy(AltWeapon()));
}

void PlayerController::OnWeaponInRange(WeaponBase& weapon)
{
    const bool isThrownAway = weapon.m_DestroyOnThrow && weapon.IsAmmoOut();
    if (weapon.Owner() || weapon.m_ParentWeapon || isThrownAway || !CurrentWeapon() || !weapon.m_CanPickup || !MayTake(weapon))
        return;
    OnWeaponOutRange(weapon);    // never twice
    m_WeaponsInRange.emplace_back(weapon);
    ShowWeaponInRange();
}

void PlayerController::OnWeaponOutRange(WeaponBase& weapon)
{
    if (std::erase(m_WeaponsInRange, &weapon) > 0)
        ShowWeaponInRange();
}

void PlayerController::ShowWeaponInRange() const
{
    const auto& display = InGameUIManager::Instance();
    m_WeaponsInRange.empty() ? display.HideSwitchWeaponButton() : display.ShowSwitchWeaponButton(m_WeaponsInRange.back()->m_WeaponName);
}

void PlayerController::SwitchWeapon()
{
    if (Health().Dead() || m_WeaponsInRange.empty())
        return;
    auto& taken = *m_WeaponsInRange.back();
    OnWeaponOutRange(taken);
    StopReload();
    if (CurrentWeapon())
        DropCurrentWeapon();
    PickupWeapon(taken);
    taken.BroadcastOwner(true);
    AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound"));
}

void PlayerController::ShowWeaponName(const WeaponBase& weapon)
{
    m_CoShowWeaponName.Stop();
    if (m_WeaponName)
        m_CoShowWeaponName = Start(CoShowWeaponName(weapon.m_WeaponName));
}

Routine PlayerController::CoShowWeaponName(std::string name)
{
    m_WeaponName->SetText(std::move(name));
    m_WeaponName->SetVisible(true);
    co_await Seconds(WeaponNameSeconds);
    m_WeaponName->SetVisible(false);
}
}
