// The two weapons that a player carries, and the weapons on the ground within reach.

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
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::WeaponBase;
using Weapon::WeaponType;

namespace {
constexpr float SwapLockSeconds = 1;          // after a swap, the weapon can't fire for this time
constexpr float LeapLockSeconds = 0.2f;       // at the start of a leap, the player can't fire for this time
constexpr float WeaponNameSeconds = 2;        // when the player takes a weapon, its name is shown for this time
constexpr float DroppedWeaponSeconds = 20;    // how long a dropped weapon with `m_DestroyOnThrow` stays on the ground
}

std::vector<WeaponBase*> PlayerController::Weapons() const
{
    std::vector weapons{CurrentWeapon(), AltWeapon()};
    std::erase(weapons, nullptr);
    return weapons;
}

/// Reads the fire buttons. The weapon and its sub-weapon ("gadget weapon") have two buttons each: one fires to the left, the other to the
/// right.
PlayerController::FireInput PlayerController::ReadFireInput() const
{
    const auto& input = InGameInputManager::Instance();
    const bool hasJustLeapt = Leaping() && m_Agility->LeapingTime() <= LeapLockSeconds;
    const bool canFire = !input.IsOn(BattleInput::Sprint) && !m_TakeDown->IsPerforming() && !hasJustLeapt;
    if (!canFire)
        return {.FacesLeft = m_Flipped, .Fires = false, .FiresGadget = false};

    const bool firesLeft = input.IsOn(BattleInput::FireLeft), firesGadgetLeft = input.IsOn(BattleInput::FireGadgetWeaponLeft);
    const bool fires = firesLeft || input.IsOn(BattleInput::FireRight);
    const bool firesGadget = firesGadgetLeft || input.IsOn(BattleInput::FireGadgetWeaponRight);
    bool facesLeft = m_Flipped;
    if (Leaping())
        facesLeft = m_Agility->IsLeapDirectionLeft();
    else if (firesGadget)
        facesLeft = firesGadgetLeft;
    else if (fires)
        facesLeft = firesLeft;
    return {.FacesLeft = facesLeft, .Fires = fires, .FiresGadget = firesGadget};
}

/// Turns the character and fires, as the fire buttons request.
void PlayerController::HandleFireInput()
{
    const auto input = ReadFireInput();
    m_Flipped = input.FacesLeft;
    // The figure turns before the shot, because the shot flies in the direction of the barrel.
    if (m_Flipped)
        Flip();
    else
        Unflip();
    const bool wantsToFire = input.Fires || input.FiresGadget;
    if (!wantsToFire || m_Supplies->IsThrowingGrenade())
        return;
    m_Emotes->Finish();
    if (input.Fires)    // if both are requested, only the weapon fires
        FireCurrentWeapon();
    else
        FireCurrentGadgetWeapon();
}

/// Called when another weapon comes into the character's hands, also after a swap. Shows its name and ammo. The player's own machine
/// listens to its shots and reloads until it leaves the hands: then all its listeners are removed.
void PlayerController::OnWeaponPickUp(WeaponBase& weapon)
{
    Base::OnWeaponPickUp(weapon);
    ShowWeaponName(weapon);
    CharacterUI().SetAmmoText(weapon, AmmoTextFormat::All);
    if (!IsMine())
        return;
    weapon.OnFire().Add(this, &PlayerController::HandleWeaponFire);
    weapon.OnEmptyFire().Add(this, &PlayerController::HandleWeaponEmptyFire);
    SubscribeToWeapon(weapon);
    if (weapon.m_SubWeapon) {
        weapon.m_SubWeapon->OnFire().Add(this, &PlayerController::HandleGadgetWeaponFire);
        SubscribeToWeapon(*weapon.m_SubWeapon);
    }
    InGameUIManager::Instance().m_FireGadgetWeaponButton->Object().SetActive(weapon.m_SubWeapon != nullptr);
    SetHasBallisticShield(m_Kit.Has(PerkType::Shield));    // also shows the shield in the hand again, on all machines
    HumanoidAnimationController().SetWeaponDrawAnimation(weapon);
}

/// Adds the listeners that the weapon and its sub-weapon both need.
void PlayerController::SubscribeToWeapon(WeaponBase& weapon)
{
    const auto showReload = [this](WeaponBase& reloaded) { CharacterUI().DisplayReloadUI(reloaded.GetReloadTime()); };
    weapon.OnHitOnce().Add(this, &PlayerController::PlayBulletImpactSound);    // called once for each shot that hits
    weapon.OnReload().Add(this, showReload);
    weapon.OnReloadInsert().Add(this, showReload);
}

void PlayerController::OnWeaponDrop(WeaponBase& weapon)
{
    if (weapon.m_DestroyOnThrow && !weapon.DestroyQueued())
        weapon.QueueDestroy(DroppedWeaponSeconds);
}

/// Called after each shot. If neither the magazine nor the reserve has ammo left, uses the backup ammo pack or draws the second weapon.
void PlayerController::HandleWeaponFire(WeaponBase& weapon)
{
    StopReloadOf(weapon.m_SubWeapon.Get());    // the character can't fire and reload at the same time
    const bool isEmpty = weapon.m_ConsumeAmmo && weapon.IsAmmoOut();
    if (!isEmpty)
        return;
    const bool isRefilled = TryUseBackupAmmoPack(weapon);
    if (!isRefilled)
        SwapWeaponIfEmpty(weapon);
}

void PlayerController::HandleWeaponEmptyFire(WeaponBase& weapon) { SwapWeaponIfEmpty(weapon); }

/// Draws the second weapon if it has ammo and the one in hand has none left, not even in reserve.
void PlayerController::SwapWeaponIfEmpty(const WeaponBase& weapon)
{
    const bool hasSecondWeaponAmmo = m_AltWeapon && !m_AltWeapon->IsAmmoOut();
    if (weapon.IsAmmoOut() && hasSecondWeaponAmmo)
        SwapWeapon();
}

void PlayerController::HandleGadgetWeaponFire(WeaponBase& subWeapon) { StopReloadOf(subWeapon.m_ParentWeapon.Get()); }

/// Uses the backup ammo pack, if the player has one. It works once a match and adds half of the weapon's maximum reserve ammo. Returns
/// whether it was used.
bool PlayerController::TryUseBackupAmmoPack(WeaponBase& weapon)
{
    if (!m_Kit.Devices.BackupAmmoPack || m_BackupAmmoPackUsed)
        return false;
    m_BackupAmmoPackUsed = true;
    weapon.AddReserveAmmo(weapon.GetMaxAmmo() / 2);
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
    weapon.Reload();
    return true;
}

void PlayerController::PlayBulletImpactSound(WeaponBase&, Vec2 place)
{
    AudioManager::PlayDistanceSound(place, PickSound("BulletImpactSounds"));
    m_Crosshair->CrossFade("Hit", Animator::WithinOneFrame);
}

/// Adds ammo from a player's ammo box to both weapons. `deployerViewID`: the character of the player who has put down the box. That
/// player's perk may add more ammo.
void PlayerController::GiveAmmo(int deployerViewID, AmmoGiveType ammoGiveType)
{
    for (auto* weapon : Weapons())
        weapon->GiveAmmo(ammoGiveType, deployerViewID);
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
}

// Reloading. Either the weapon or its sub-weapon can be reloaded, but not both at the same time.

/// Reloads the weapon in hand. If it can't be reloaded now, reloads its sub-weapon.
void PlayerController::CheckReload()
{
    auto* weapon = CurrentWeapon();
    if (Leaping() || !weapon)
        return;
    auto* subWeapon = weapon->m_SubWeapon.Get();
    if (weapon->CanReload()) {
        StopReloadOf(subWeapon);    // only one of the two can be reloaded at a time
        ReloadCurrentWeapon();
    } else if (subWeapon && subWeapon->CanReload()) {
        StopReloadOf(weapon);
        subWeapon->Reload();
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

/// Swaps the weapon in hand and the second weapon.
void PlayerController::SwapWeapon()
{
    if (!m_AltWeapon || !CurrentWeapon())
        return;
    StopReload();
    auto& previousWeapon = *CurrentWeapon();
    auto& nextWeapon = *m_AltWeapon;
    previousWeapon.RemoveAllListeners();    // `PickupWeapon` adds them again when the weapon returns to the hands
    SetAltWeapon(previousWeapon);
    BroadcastAltWeapon();
    PickupWeapon(nextWeapon);       // puts it into the character's hands, on this machine
    nextWeapon.BroadcastOwner();    // the other machines do the same
    AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound"));
    m_OnSwapWeapon.Raise(nextWeapon);
    nextWeapon.PreventInstantFire(SwapLockSeconds - m_Kit.Bonus(Skill::QuickDraw));
}

/// Takes the weapon out of the character's hands, because another player has picked it up first, and draws the second one.
void PlayerController::LoseWeapon()
{
    StopReload();
    CurrentWeapon()->RemoveAllListeners();
    m_CurrentWeapon = nullptr;
    const auto secondWeapon = m_AltWeapon;
    m_AltWeapon = nullptr;
    if (!secondWeapon)
        return;
    PickupWeapon(*secondWeapon);       // puts it into the character's hands, on this machine
    secondWeapon->BroadcastOwner();    // the other machines do the same
}

/// Hangs this weapon on the character's body as the second one, on this machine only. `BroadcastAltWeapon` sends it to the others.
void PlayerController::SetAltWeapon(WeaponBase& weapon)
{
    weapon.Initialize();    // does nothing unless the weapon has just come from its pool
    m_AltWeapon = weapon;
    weapon.CancelDestroy();    // otherwise, a weapon that was lying on the ground would disappear after some time
    weapon.SetOwner(Object());
    weapon.DisablePhysics();
    const bool isPistol = weapon.m_WeaponAnimationType == Weapon::WeaponAnimationType::Pistol;
    weapon.Object().SetParent((isPistol ? m_PistolHolder : m_RifleHolder).Get());
    weapon.Object().SetLocalPose({});
    weapon.TurnOffGadgets();
}

/// Sends the second weapon to the other machines. The master owns the object of a weapon, also while a player carries it.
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

/// Whether the player's perk allows to carry this weapon. Nobody may take heavy weapons in modes that ignore perks.
bool PlayerController::MayTake(const WeaponBase& weapon) const
{
    const auto isHeavy = [](const WeaponBase* candidate) { return candidate && candidate->m_WeaponType == WeaponType::HeavyWeapon; };
    if (isHeavy(&weapon) && !m_Kit.AreProfileBonusesCounted())
        return false;
    const bool carriesHeavyWeapon = isHeavy(CurrentWeapon()) || isHeavy(AltWeapon());    // a second one requires a privilege
    return View::EquipmentRules::MayCarry(m_Kit.Perk, weapon.m_WeaponType, carriesHeavyWeapon);
}

/// Offers the player a weapon on the ground that has come into reach, if the player can take it.
void PlayerController::OnWeaponInRange(WeaponBase& weapon)
{
    const bool isUsedUp = weapon.m_DestroyOnThrow && weapon.IsAmmoOut();    // empty, and disappears soon
    const bool isFree = !weapon.Owner() && !weapon.m_ParentWeapon;
    const bool isPlaying = CurrentWeapon() != nullptr;    // players have no weapon before the match and while they are dead
    const bool canBeTaken = isFree && !isUsedUp && weapon.m_CanPickup && isPlaying && MayTake(weapon);
    if (!canBeTaken)
        return;
    std::erase(m_WeaponsInRange, &weapon);    // if it is in the list already, it moves to the end
    m_WeaponsInRange.emplace_back(weapon);
    ShowWeaponInRange();
}

void PlayerController::OnWeaponOutRange(WeaponBase& weapon)
{
    if (std::erase(m_WeaponsInRange, &weapon) > 0)
        ShowWeaponInRange();
}

/// Offers the weapon on the ground that has come into reach last, or hides the button if there is none.
void PlayerController::ShowWeaponInRange() const
{
    const auto& ui = InGameUIManager::Instance();
    if (m_WeaponsInRange.empty())
        ui.HideSwitchWeaponButton();
    else
        ui.ShowSwitchWeaponButton(m_WeaponsInRange.back()->m_WeaponName);
}

/// Drops the weapon in hand and takes the one on the ground.
void PlayerController::SwitchWeapon()
{
    if (Health().Dead() || m_WeaponsInRange.empty())
        return;
    auto& takenWeapon = *m_WeaponsInRange.back();
    OnWeaponOutRange(takenWeapon);    // removes it from the list of weapons on the ground
    StopReload();
    if (CurrentWeapon())
        DropCurrentWeapon();
    PickupWeapon(takenWeapon);       // puts it into the character's hands, on this machine
    takenWeapon.BroadcastOwner();    // the other machines do the same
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
    co_await Seconds(WeaponNameSeconds);
    m_WeaponName->SetText("");
}
}
