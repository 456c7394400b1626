#include "game/progression/loadout.h"

#include "game/equipment/equipment_helper.h"
#include "game/equipment/item_table.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/progression/weapon_texts.h"

namespace Korvane::View::Loadout {
namespace {
using enum EquipmentSelectMode;
constexpr const auto& Texts = LanguageManager::Data().equipmentView;
using Weapons = WeaponEquipment;
using Gear = PerkEquipment;

constexpr Equipment DefaultWeapon = Equipment::Weapon_Glock17;
constexpr const char* NoTitle = "";

constexpr LoadoutSlot AllSlots[] = {
    {PrimaryWeapon, &Texts.startingWeapon, &Texts.none, &Weapons::primaryWeapon},
    {PrimaryWeaponGadget1, &Texts.weaponGadget1, &Texts.empty, &Weapons::primaryWeaponGadget1},
    {PrimaryWeaponGadget2, &Texts.weaponGadget2, &Texts.empty, &Weapons::primaryWeaponGadget2},
    {PrimaryWeaponGadget3, &Texts.weaponGadget3, &Texts.empty, &Weapons::primaryWeaponGadget3},
    {PrimaryWeaponGadget4, &Texts.weaponGadget4, &Texts.empty, &Weapons::primaryWeaponGadget4},
    {Armor, &Texts.armor, &Texts.noArmor, nullptr, &Gear::Armor},
    {Med, &Texts.med, &Texts.noMed, nullptr, &Gear::Med},
    {Grenade, &Texts.grenade, &Texts.noGrenade, nullptr, &Gear::Grenade},
    {DedicatedEquipment, &Texts.DedicatedEquipment, &Texts.none, nullptr, &Gear::DedicatedEquipment},
    {Hat, &Texts.hat, &Texts.noHat, nullptr, &Gear::Hat},
    {Back, &Texts.backEquipment, &Texts.noBack, nullptr, &Gear::Back},
    {CharacterGadget1, &Texts.characterGadget1, &Texts.noGadget, nullptr, &Gear::CharacterGadget1},
    {CharacterGadget2, &Texts.characterGadget2, &Texts.noGadget, nullptr, &Gear::CharacterGadget2},
    {CharacterGadget3, &Texts.characterGadget3, &Texts.noGadget, nullptr, &Gear::CharacterGadget3},
    {CharacterGadget4, &Texts.characterGadget4, &Texts.noGadget, nullptr, &Gear::CharacterGadget4},
    {Emotes, &Texts.Emotes, &Texts.NoEmotes, nullptr, &Gear::Emotes},
    {SecondaryWeapon, &Texts.startingWeapon, &Texts.none, &Weapons::secondaryWeapon},
    {SecondaryWeaponGadget1, &Texts.weaponGadget1, &Texts.empty, &Weapons::secondaryWeaponGadget1},
    {SecondaryWeaponGadget2, &Texts.weaponGadget2, &Texts.empty, &Weapons::secondaryWeaponGadget2},
    {SecondaryWeaponGadget3, &Texts.weaponGadget3, &Texts.empty, &Weapons::secondaryWeaponGadget3},
    {SecondaryWeaponGadget4, &Texts.weaponGadget4, &Texts.empty, &Weapons::secondaryWeaponGadget4},
};

/// The fields that store a weapon and its gadgets.
struct WeaponFields {
    Equipment Weapons::* Weapon;
    std::array<Equipment Weapons::*, 4> Gadgets;
};
constexpr WeaponFields Primary = {
    &Weapons::primaryWeapon,
    {&Weapons::primaryWeaponGadget1, &Weapons::primaryWeaponGadget2, &Weapons::primaryWeaponGadget3, &Weapons::primaryWeaponGadget4}};
constexpr WeaponFields Secondary = {&Weapons::secondaryWeapon,
                                    {&Weapons::secondaryWeaponGadget1, &Weapons::secondaryWeaponGadget2, &Weapons::secondaryWeaponGadget3,
                                     &Weapons::secondaryWeaponGadget4}};

void SetWeaponWithoutGadgets(Weapons& weapons, const WeaponFields& fields, Equipment weapon)
{
    weapons.*fields.Weapon = weapon;
    for (const auto gadget : fields.Gadgets)
        weapons.*gadget = Equipment::None;
}

/// Returns all types of weapons, beginning with those that suit the perk.
std::vector<Weapon::WeaponType> WeaponTypesFor(PerkType perk)
{
    const auto perkTypes = EquipmentRules::GetPerkWeaponTypes(perk);
    std::vector types(perkTypes.begin(), perkTypes.end());
    for (const auto type : EquipmentRules::WeaponTypes()) {
        const bool isPerkType = std::ranges::find(perkTypes, type) != perkTypes.end();
        if (!isPerkType)
            types.push_back(type);
    }
    return types;
}

/// Returns the weapons that the player may put into the slot, in a group for each type.
std::vector<Group> GetWeapons(const LoadoutSlot& slot, const PerkEquipment& loadout, const PerkData& perk)
{
    const auto& otherSlot = slot.IsOfSecondary() ? Primary : Secondary;
    const Equipment otherWeapon = loadout.Equipment.*otherSlot.Weapon;
    std::vector<Group> groups;
    for (const auto type : WeaponTypesFor(perk.perkType)) {
        if (!EquipmentRules::MayCarry(perk, type, slot.IsOfSecondary()))
            continue;
        auto weapons = EquipmentRules::GetWeaponEquipmentList(type);
        if (otherWeapon != DefaultWeapon)    // the only weapon that a player can carry twice
            std::erase(weapons, otherWeapon);
        groups.push_back({WeaponTexts::GetWeaponCategoryText(type), EquipmentRules::SortByPrice(std::move(weapons))});
    }
    return groups;
}

/// Returns the gadgets for the free positions on the weapon, in a group for each position.
std::vector<Group> GetGadgets(const LoadoutSlot& slot, const PerkEquipment& loadout)
{
    const auto& fields = slot.IsOfSecondary() ? Secondary : Primary;
    const Equipment weapon = loadout.Equipment.*fields.Weapon;
    std::vector<Equipment> mountedGadgets;    // also that of `slot`: the player must remove it before choosing another for its position
    for (const auto gadget : fields.Gadgets)
        mountedGadgets.push_back(loadout.Equipment.*gadget);
    std::vector<Group> groups = {{NoTitle, {Equipment::None}}};    // `None` leaves the position empty
    for (const auto gadget : EquipmentRules::GetGadgetsForFreePositions(weapon, mountedGadgets)) {
        if (gadget == Equipment::None)    // is in the first group already
            continue;
        const std::string title = WeaponTexts::GetWeaponAttachmentCategoryText(EquipmentRules::GetGadgetAttachmentPosition(gadget));
        auto group = std::ranges::find(groups, title, &Group::Title);
        if (group == groups.end())    // the first gadget for this position
            group = groups.insert(groups.end(), {title, {}});
        group->Items.push_back(gadget);
    }
    for (auto& group : groups)
        group.Items = EquipmentRules::SortByPrice(std::move(group.Items));
    return groups;
}
}

std::span<const LoadoutSlot> Slots() { return AllSlots; }

const LoadoutSlot& GetSlot(EquipmentSelectMode type)
{
    const auto* slot = std::ranges::find(AllSlots, type, &LoadoutSlot::Type);
    if (slot == std::end(AllSlots))
        throw Error("Invalid EquipmentSelectMode: " + EnumName(type));
    return *slot;
}

std::vector<Group> GetChoices(const LoadoutSlot& slot, const PerkEquipment& loadout, const PerkData& perk)
{
    if (slot.IsWeapon())
        return GetWeapons(slot, loadout, perk);
    if (slot.IsWeaponGadget())
        return GetGadgets(slot, loadout);
    return {{NoTitle, EquipmentRules::SortByPrice(EquipmentRules::GetEquipment(slot.Type, perk.perkType))}};
}

void Put(PerkEquipment& loadout, const LoadoutSlot& slot, Equipment item)
{
    if (slot.IsWeapon())
        SetWeaponWithoutGadgets(loadout.Equipment, slot.IsOfSecondary() ? Secondary : Primary, item);
    else
        slot.ItemIn(loadout) = item;
}

void SwapWeapons(WeaponEquipment& weapons)
{
    std::swap(weapons.*Primary.Weapon, weapons.*Secondary.Weapon);
    for (size_t i = 0; i < Primary.Gadgets.size(); ++i)
        std::swap(weapons.*Primary.Gadgets[i], weapons.*Secondary.Gadgets[i]);
}

/// Puts the default pistol in place of each weapon that the perk may not carry, and of a second copy of the primary weapon.
void ReplaceForbiddenWeapons(WeaponEquipment& weapons, const PerkData& perk)
{
    constexpr bool InPrimarySlot = false, InSecondarySlot = true;
    const Equipment primary = weapons.primaryWeapon, secondary = weapons.secondaryWeapon;
    const bool mayCarryPrimary = EquipmentRules::MayCarry(perk, FindItem(primary)->Type, InPrimarySlot);
    const bool mayCarrySecondary = EquipmentRules::MayCarry(perk, FindItem(secondary)->Type, InSecondarySlot);
    const bool isForbiddenCopy = primary == secondary && primary != DefaultWeapon;    // a second default pistol may stay, with its gadgets
    if (!mayCarryPrimary)
        SetWeaponWithoutGadgets(weapons, Primary, DefaultWeapon);
    if (!mayCarrySecondary || isForbiddenCopy)
        SetWeaponWithoutGadgets(weapons, Secondary, DefaultWeapon);
}

void CorrectPerkGear(PerkEquipment& loadout)
{
    if (loadout.PerkType == PerkType::FieldMedic && loadout.Grenade != Equipment::Grenade_NanoHealingGrenade)
        loadout.Grenade = Equipment::None;
    if (loadout.DedicatedEquipment == Equipment::None)
        loadout.DedicatedEquipment = EquipmentRules::GetEquipment(DedicatedEquipment, loadout.PerkType).front();
}
}
