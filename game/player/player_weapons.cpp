// The two weapons that a player carries, and those at his feet.

#include "engine/drawing/world_label.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/character_ui.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Weapon::WeaponBase;
using Weapon::WeaponType;

namespace {
constexpr float SwapLockSeconds = 1, ShortestSwapLock = 0.4f, QuickDrawStep = 0.5f;
constexpr float BlindLeapSeconds = 0.2f;    // in which he can't fire
constexpr float WeaponNameSeconds = 2, ThrownWeaponSeconds = 20;

void PlayPickup()
{
    if (AudioManager::HasInstance())
        AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound"));
}
}

void PlayerController::HandleFireInput()
{
    const auto& input = InGameInputManager::Instance();
    const bool canFire = !input.Is(BattleInput::Sprint) && !(m_Leaping && m_LeapingTime <= BlindLeapSeconds);
    const bool left = canFire && input.Is(BattleInput::FireLeft), right = canFire && input.Is(BattleInput::FireRight);
    if (m_Leaping)
        m_Flipped = m_LeapLeft;
    else if (left || right)
        m_Flipped = left;
    m_Flipped ? Flip() : Unflip();    // before the shot, which leaves along the barrel
    if ((left || right) && !m_IsThrowingGrenade)
        FireCurrentWeapon();
}

void PlayerController::OnWeaponPickUp(WeaponBase& weapon)
{
    Base::OnWeaponPickUp(weapon);
    ShowWeaponName(weapon);
    if (!IsMine())
        return;
    const auto showReload = [this](WeaponBase& reloaded) { CharacterUI().DisplayReloadUI(reloaded.GetReloadTime()); };
    weapon.OnFire().Add(this, &PlayerController::SwapIfEmpty);
    weapon.OnEmptyFire().Add(this, &PlayerController::SwapIfEmpty);
    weapon.OnReload().Add(this, showReload);
    weapon.OnReloadInsert().Add(this, showReload);
    HumanoidAnimationController().SetWeaponDrawAnimation(weapon);
}

void PlayerController::OnWeaponDrop(WeaponBase& weapon)
{
    if (weapon.m_DestroyOnThrow && !weapon.DestroyQueued())
        weapon.QueueDestroy(ThrownWeaponSeconds);
}

void PlayerController::SwapIfEmpty(WeaponBase& weapon)
{
    if (weapon.IsAmmoOut() && m_AltWeapon && !m_AltWeapon->IsAmmoOut())
        SwapWeapon();
}

void PlayerController::StopReload()
{
    CharacterUI().HideReloadUI();
    HideReloadItems();
    if (CurrentWeapon())
        CurrentWeapon()->StopReload();
}

void PlayerController::CheckReload()
{
    if (!m_Leaping && CurrentWeapon() && CurrentWeapon()->CanReload())
        ReloadCurrentWeapon();
}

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
    PlayPickup();
    m_OnSwapWeapon.Raise(drawn);
    const int quickDraw = InGameManager::Instance().GetSkillLevel(Skill::QuickDraw);
    drawn.PreventInstantFire(std::max(SwapLockSeconds - QuickDrawStep * static_cast<float>(quickDraw), ShortestSwapLock));
    drawn.ResetOverheat();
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
    weapon.Object().SetLocalPose({}, {}, {1, 1, 1});
    const auto sprite = weapon.Object().Find("Sprite");
    if (sprite && weapon.m_SpriteHolderPosition != Vec3{})
        sprite->SetLocalPosition(weapon.m_SpriteHolderPosition);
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
    if (const auto weapon = identity ? identity->Get<WeaponBase>() : nullptr)
        SetAltWeapon(*weapon);
}

// On the ground.

/// Heavy weapons are for those who have learned to carry them, and two perks have their own rules.
bool PlayerController::MayTake(const WeaponBase& weapon) const
{
    const auto* perk = GlobalData::ActivePerk;
    const auto type = weapon.m_WeaponType;
    if (type == WeaponType::HeavyWeapon) {
        const auto mode = GameModeBase::Instance();
        if (!perk || (mode && !mode->AllowPerkBonuses()))
            return false;
        const auto isHeavy = [](const WeaponBase* held) { return held && held->m_WeaponType == WeaponType::HeavyWeapon; };
        const bool hasOne = isHeavy(CurrentWeapon()) || isHeavy(AltWeapon());
        return perk->perkType == PerkType::HeavyWeapon ? !hasOne || perk->HasPrivilege() : perk->perkType == PerkType::Juggernaut && !hasOne;
    }
    if (perk && perk->perkType == PerkType::CQCSpecialist)
        return type != WeaponType::GrenadeLauncher && type != WeaponType::RocketLauncher && type != WeaponType::FlameWeapon;
    if (perk && perk->perkType == PerkType::Shield)
        return type == WeaponType::Pistol || type == WeaponType::Revolver || type == WeaponType::MachinePistol;
    return true;
}

void PlayerController::OnWeaponInRange(WeaponBase& weapon)
{
    const bool isThrownAway = weapon.m_DestroyOnThrow && weapon.IsAmmoOut();
    if (weapon.Owner() || weapon.m_ParentWeapon || isThrownAway || !CurrentWeapon() || !weapon.m_CanPickup || !MayTake(weapon))
        return;
    OnWeaponOutRange(weapon);    // never twice
    weapon.OnBeforeDestroy().Add(this, &PlayerController::HandleWeaponDestroy);
    m_WeaponsInRange.emplace_back(weapon);
    ShowWeaponInRange();
}

void PlayerController::OnWeaponOutRange(WeaponBase& weapon)
{
    if (std::erase(m_WeaponsInRange, &weapon) == 0)
        return;
    weapon.OnBeforeDestroy().Remove(this, &PlayerController::HandleWeaponDestroy);
    ShowWeaponInRange();
}

void PlayerController::ShowWeaponInRange() const
{
    const auto& display = InGameUIManager::Instance();
    if (m_WeaponsInRange.empty())
        display.HideSwitchWeaponButton();
    else
        display.ShowSwitchWeaponButton(m_WeaponsInRange.back()->m_WeaponName);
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
    PlayPickup();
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
