#include "game/battle/in_game_manager.h"
#include "game/equipment/equipment_helper.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/bonuses.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

// What the player at this machine carries into the match.

namespace Korvane {
using Weapon::WeaponBase;
using Weapon::WeaponType;

namespace {
const PerkEquipment& Loadout() { return PlayerDataManager::SavedData().GetPerkEquipment(GlobalData::ActivePerk->perkType); }

bool IsHandgun(const WeaponBase& weapon)
{
    return weapon.m_WeaponType == WeaponType::Pistol || weapon.m_WeaponType == WeaponType::Revolver ||
           weapon.m_WeaponType == WeaponType::MachinePistol;
}

void Attach(WeaponBase& weapon, std::initializer_list<Equipment> gadgets)
{
    for (const auto gadget : gadgets) {
        if (gadget != Equipment::None)
            weapon.SetAttachmentByEquipment(gadget, false);
    }
    weapon.SyncAttachments();
    if (weapon.m_EmbeddedSubWeapon != Equipment::None)
        weapon.CreateEmbeddedSubWeapon();
}

WeaponBase& CreateFor(PlayerController& player, Equipment weapon, bool intoHand)
{
    auto& made = GameModeBase::CreateWeapon(weapon);
    made.SetOwner(player.Object());
    made.BroadcastOwner(intoHand);
    return made;
}
}

Equipment GameModeBase::GetPrimaryWeapon() const { return Loadout().Equipment.primaryWeapon; }
Equipment GameModeBase::GetSecondaryWeapon() const { return Loadout().Equipment.secondaryWeapon; }
Equipment GameModeBase::GetGrenade() const { return Loadout().Grenade; }
Equipment GameModeBase::GetMed() const { return Loadout().Med; }
Equipment GameModeBase::GetPlayerHeadGear() const { return Loadout().Hat; }
Equipment GameModeBase::GetPlayerBackGear() const { return Loadout().Back; }
Color GameModeBase::GetPlayerColor() const { return ColorUtil::HexToColor(PlayerDataManager::SavedData().playerColor); }

Equipment GameModeBase::GetCharacterGadget(int place) const
{
    const auto& loadout = Loadout();
    const Equipment worn[] = {loadout.CharacterGadget1, loadout.CharacterGadget2, loadout.CharacterGadget3, loadout.CharacterGadget4};
    return worn[place - 1];
}

int GameModeBase::CountGadgets(Equipment firstLevel) const
{
    int count = 0;
    for (int place = 1; place <= 4; ++place)
        count += static_cast<int>(GetCharacterGadget(place)) == static_cast<int>(firstLevel) + place - 1;
    return count;
}

void GameModeBase::SetupWeapons()
{
    auto& player = *PlayerController::Instance();
    auto& primary = CreateFor(player, GetPrimaryWeapon(), true);
    OnPrimaryWeaponCreated(primary);
    SwitchWeapon(primary);

    auto& secondary = CreateFor(player, GetSecondaryWeapon(), false);
    if (GlobalData::ActivePerk->perkType != PerkType::Specialist && !IsHandgun(secondary))
        secondary.m_CurrentAmmo /= 2;
    OnSecondaryWeaponCreated(secondary);
    player.SetAltWeapon(secondary);
    player.BroadcastAltWeapon();
}

void GameModeBase::OnPrimaryWeaponCreated(WeaponBase& weapon)
{
    const auto& chosen = Loadout().Equipment;
    Attach(weapon, {chosen.primaryWeaponGadget1, chosen.primaryWeaponGadget2, chosen.primaryWeaponGadget3, chosen.primaryWeaponGadget4});
}

void GameModeBase::OnSecondaryWeaponCreated(WeaponBase& weapon)
{
    const auto& chosen = Loadout().Equipment;
    Attach(weapon,
           {chosen.secondaryWeaponGadget1, chosen.secondaryWeaponGadget2, chosen.secondaryWeaponGadget3, chosen.secondaryWeaponGadget4});
}

WeaponBase& GameModeBase::CreateWeapon(Equipment weapon)
{
    auto& made = WeaponBase::Create(weapon);
    made.m_DestroyOnThrow = false;
    return made;
}

void GameModeBase::SwitchWeapon(WeaponBase& weapon)
{
    auto& player = *PlayerController::Instance();
    const Ref before = player.CurrentWeapon();
    player.PickupWeapon(weapon);
    if (before && before != Ref(weapon))
        before->DestroyImmediate();
}

void GameModeBase::ApplyAmmoBonus() const
{
    const auto& player = *PlayerController::Instance();
    for (auto* weapon : {player.CurrentWeapon(), player.AltWeapon()}) {
        if (weapon)    // who falls before the fight begins has none
            ApplyAmmoBonus(*weapon);
    }
}

void GameModeBase::ApplyAmmoBonus(WeaponBase& weapon) const
{
    const int spare = weapon.m_CurrentAmmo;
    const auto share = [spare](float part) { return static_cast<int>(static_cast<float>(spare) * part); };
    const auto& match = InGameManager::Instance();
    const auto perk = GlobalData::ActivePerk->perkType;

    int bonus = CountGadgets(Equipment::CharacterGadget_ExtraAmmo1) * share(GameSettings::CharacterGadgetExtraAmmoBonusValue);
    if (match.HasAbility(AbilityType::ExtraAmmo))
        bonus += share(GameSettings::AbilityExtraAmmoBonusValue);
    if (weapon.m_WeaponType == WeaponType::Shotgun && weapon.IsAttached(Weapon::WeaponAttachmentType::ShellCarrier))
        bonus += share(GameSettings::GadgetShellCarrierAmmoBonusValue);
    if (AllowPerkBonuses() && perk == PerkType::Support)
        bonus += share(GameSettings::PerkSupportExtraAmmoBonusValue);
    if (AllowPerkBonuses() && perk == PerkType::Gunslinger && IsHandgun(weapon))
        bonus += share(GameSettings::PerkGunslingerAmmoBonusValue);
    if (AllowSkills() && PlayerController::Instance()->AltWeapon() == &weapon)
        bonus += share(Bonuses::Learned(Skill::BackupAmmo));
    weapon.m_CurrentAmmo += bonus;
    weapon.SyncAmmo();
}

void GameModeBase::ApplyPerkWeapons(std::vector<Equipment>& weapons)
{
    const auto own = EquipmentHelper::GetPerkWeapons(GlobalData::ActivePerk->perkType);
    weapons.insert(weapons.end(), own.begin(), own.end());
}
}
