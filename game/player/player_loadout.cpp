// What the player brings into the match, and the two weapons that he begins each life with.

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
/// With what chance has mounted on it, or with what he has chosen for it.
void FitOut(WeaponBase& weapon, bool byChance, std::initializer_list<Equipment> gadgets)
{
    if (byChance)
        weapon.SetRandomAttachments();
    for (const auto gadget : gadgets) {
        if (gadget != Equipment::None)
            weapon.SetAttachmentByEquipment(gadget, false);
    }
    weapon.SyncAttachments();
    if (!byChance && weapon.m_EmbeddedSubWeapon != Equipment::None)
        weapon.CreateEmbeddedSubWeapon();
}
}

void PlayerController::RenewKit()
{
    const auto mode = GameModeBase::Instance();
    m_Kit = mode ? mode->DescribePlayer() : PlayerKit::OfProfile();
}

void PlayerController::TakeWeapons()
{
    if (m_AltWeapon)
        m_AltWeapon->DestroyImmediate();
    const auto& chosen = m_Kit.Loadout.Equipment;
    auto& primary = CreateWeapon(chosen.primaryWeapon, true);
    FitOut(primary, m_Kit.HasRandomAttachments,
           {chosen.primaryWeaponGadget1, chosen.primaryWeaponGadget2, chosen.primaryWeaponGadget3, chosen.primaryWeaponGadget4});
    ReplaceWeapon(primary);

    auto& secondary = CreateWeapon(chosen.secondaryWeapon, false);
    if (m_Kit.Perk.perkType != PerkType::Specialist && !IsHandgun(secondary.m_WeaponType))
        secondary.m_CurrentAmmo /= 2;
    FitOut(secondary, m_Kit.HasRandomAttachments,
           {chosen.secondaryWeaponGadget1, chosen.secondaryWeaponGadget2, chosen.secondaryWeaponGadget3, chosen.secondaryWeaponGadget4});
    SetAltWeapon(secondary);
    BroadcastAltWeapon();
    for (auto* weapon : {&primary, &secondary})
        weapon->m_Range = std::min(weapon->m_Range, m_Kit.LongestRange);
}

WeaponBase& PlayerController::CreateWeapon(Equipment weapon, bool intoHand)
{
    auto& made = WeaponBase::Create(weapon);
    made.m_DestroyOnThrow = false;
    made.SetOwner(Object());
    made.BroadcastOwner(intoHand);
    return made;
}

void PlayerController::ReplaceWeapon(WeaponBase& weapon)
{
    const Ref before = CurrentWeapon();
    StopReload();
    PickupWeapon(weapon);
    if (before && before != Ref(weapon))
        before->DestroyImmediate();
}

void PlayerController::TakeSpareRounds()
{
    for (auto* weapon : {CurrentWeapon(), AltWeapon()}) {
        if (!weapon)    // who falls before the fight begins has none
            continue;
        weapon->m_CurrentAmmo += CountSpareRounds(*weapon);
        weapon->SyncAmmo();
    }
}

int PlayerController::CountSpareRounds(const WeaponBase& weapon) const
{
    using namespace GameSettings;
    const auto share = [&](float part) { return static_cast<int>(static_cast<float>(weapon.m_CurrentAmmo) * part); };
    int rounds = 0;
    for (const float part : m_Kit.Gear(GearStat::MaxAmmo))
        rounds += share(part);
    if (InGameManager::Instance().HasAbility(AbilityType::ExtraAmmo))
        rounds += share(AbilityExtraAmmoBonusValue);
    rounds += share(weapon.GetGadgetChange(WeaponStat::MaxAmmo));
    if (IsHandgun(weapon.m_WeaponType))
        rounds += share(m_Kit.Of(PerkStat::HandgunAmmo));
    return &weapon == AltWeapon() ? rounds + share(m_Kit.Of(Skill::BackupAmmo)) : rounds;
}
}
