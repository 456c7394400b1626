// The player's kit, and the two weapons at the start of each life.

#include "game/battle/in_game_manager.h"
#include "game/equipment/gadget_table.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::WeaponBase;

namespace {
/// Mounts the chosen attachments, and random ones if `addsRandom`. In matches with random attachments, nobody gets embedded sub-weapons.
void MountAttachments(WeaponBase& weapon, bool addsRandom, std::initializer_list<Equipment> chosen)
{
    if (addsRandom)
        weapon.SetRandomAttachments();    // never a sub-weapon
    for (const auto attachment : chosen) {
        if (attachment != Equipment::None)
            weapon.SetAttachmentByEquipment(attachment);
    }
    weapon.SyncAttachments();
    const bool hasEmbeddedWeapon = weapon.m_EmbeddedSubWeapon != Equipment::None;
    if (hasEmbeddedWeapon && !addsRandom)
        weapon.CreateEmbeddedSubWeapon();    // also makes the other machines create it
}
}

void PlayerController::RenewKit()
{
    const auto mode = GameModeBase::Instance();
    m_Kit = mode ? mode->DescribePlayer() : PlayerKit::OfProfile();
}

/// Replaces both weapons by new ones from the kit.
void PlayerController::EquipLoadout()
{
    if (m_AltWeapon)
        m_AltWeapon->DestroyImmediate();
    constexpr bool isCurrentWeapon = true;
    const auto& chosen = m_Kit.Loadout.Equipment;
    auto& primary = CreateWeapon(chosen.primaryWeapon, isCurrentWeapon);    // the other machines put it into the character's hands
    MountAttachments(primary, m_Kit.HasRandomAttachments,
                     {chosen.primaryWeaponGadget1, chosen.primaryWeaponGadget2, chosen.primaryWeaponGadget3, chosen.primaryWeaponGadget4});
    ReplaceWeapon(primary);                       // does the same on this machine, and destroys the previous weapon
    auto& secondWeapon = CreateSecondWeapon();    // with its attachments
    SetAltWeapon(secondWeapon);
    BroadcastAltWeapon();
    for (auto* weapon : {&primary, &secondWeapon})    // some modes limit the basic range, to which upgrades and attachments add
        weapon->m_Range = std::min(weapon->m_Range, m_Kit.MaxWeaponRange);
}

/// Creates the second weapon of the kit, with its attachments. It has only half of its reserve ammo, unless it is a handgun or the player
/// is a specialist.
WeaponBase& PlayerController::CreateSecondWeapon()
{
    constexpr bool isCurrentWeapon = false;    // the character carries it on the body
    const auto& chosen = m_Kit.Loadout.Equipment;
    auto& weapon = CreateWeapon(chosen.secondaryWeapon, isCurrentWeapon);
    const bool hasFullAmmo = m_Kit.Perk.perkType == PerkType::Specialist || IsHandgun(weapon.m_WeaponType);
    if (!hasFullAmmo)
        weapon.m_CurrentAmmo /= 2;
    MountAttachments(
        weapon, m_Kit.HasRandomAttachments,
        {chosen.secondaryWeaponGadget1, chosen.secondaryWeaponGadget2, chosen.secondaryWeaponGadget3, chosen.secondaryWeaponGadget4});
    return weapon;
}

/// Creates a weapon that belongs to this player. `isCurrentWeapon`: whether the other machines put it into the character's hands. On this
/// machine, the caller does that.
WeaponBase& PlayerController::CreateWeapon(Equipment weapon, bool isCurrentWeapon)
{
    auto& created = WeaponBase::Create(weapon);
    created.m_DestroyOnThrow = false;    // otherwise, it would disappear some seconds after the player drops it
    created.SetOwner(Object());
    created.BroadcastOwner(isCurrentWeapon);
    return created;
}

/// Puts this weapon into the character's hands and destroys the one that was there.
void PlayerController::ReplaceWeapon(WeaponBase& weapon)
{
    const Ref previous = CurrentWeapon();
    StopReload();
    PickupWeapon(weapon);
    if (previous && previous != Ref(weapon))
        previous->DestroyImmediate();
}

/// Adds the reserve ammo that skills, gear, attachments and the perk give to both weapons.
void PlayerController::AddBonusAmmo()
{
    for (auto* weapon : Weapons())    // none if the player has died before the start of the match
        weapon->AddReserveAmmo(CountBonusRounds(*weapon));
}

/// Returns how many rounds all bonuses add to the reserve ammo of this weapon. Each bonus is a share of the present reserve.
int PlayerController::CountBonusRounds(const WeaponBase& weapon) const
{
    using namespace GameSettings;
    const int reserveAmmo = weapon.m_CurrentAmmo;    // without the magazine
    const auto roundsOf = [reserveAmmo](float share) { return Weapon::ShareOfRounds(reserveAmmo, share); };
    int rounds = 0;
    for (const float share : m_Kit.GearBonuses(GearStat::MaxAmmo))
        rounds += roundsOf(share);
    if (InGameManager::Instance().HasAbility(AbilityType::ExtraAmmo))
        rounds += roundsOf(AbilityExtraAmmoBonusValue);
    rounds += roundsOf(weapon.GetAttachmentChange(WeaponStat::MaxAmmo));
    if (IsHandgun(weapon.m_WeaponType))
        rounds += roundsOf(m_Kit.LevelBonus(PerkStat::HandgunAmmo));
    const bool isSecondWeapon = &weapon == AltWeapon();
    if (isSecondWeapon)
        rounds += roundsOf(m_Kit.Bonus(Skill::BackupAmmo));
    return rounds;
}
}
