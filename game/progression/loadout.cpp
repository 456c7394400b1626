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

/// The fields of one weapon: first the weapon, then its gadgets.
using WeaponFields = std::array<Equipment Weapons::*, 5>;
constexpr WeaponFields Primary = {&Weapons::primaryWeapon, &Weapons::primaryWeaponGadget1, &Weapons::primaryWeaponGadget2,
                                  &Weapons::primaryWeaponGadget3, &Weapons::primaryWeaponGadget4};
constexpr WeaponFields Secondary = {&Weapons::secondaryWeapon, &Weapons::secondaryWeaponGadget1, &Weapons::secondaryWeaponGadget2,
                                    &Weapons::secondaryWeaponGadget3, &Weapons::secondaryWeaponGadget4};

void SetWeapon(Weapons& weapons, const WeaponFields& fields, Equipment weapon)
{
    for (const auto field : fields)
        weapons.*field = Equipment::None;
    weapons.*fields.front() = weapon;
}

/// Returns the weapons that the player may put into the slot, in a group for each type.
std::vector<Group> GetWeapons(const LoadoutSlot& slot, const PerkEquipment& loadout, const PerkData& perk)
{
    // The types of the perk come first.
    const auto perkTypes = EquipmentRules::GetPerkWeaponTypes(perk.perkType);
    std::vector types(perkTypes.begin(), perkTypes.end());
    for (const auto type : EquipmentRules::WeaponTypes()) {
        const bool isPerkType = std::ranges::find(perkTypes, type) != perkTypes.end();
        if (!isPerkType)
            types.push_back(type);
    }
    // The weapon in the other slot can't be chosen again, unless it is the default weapon.
    const auto& otherFields = slot.IsOfSecondary() ? Primary : Secondary;
    const Equipment otherWeapon = loadout.Equipment.*otherFields.front();    // the fields after the first one hold its gadgets
    std::vector<Group> groups;
    for (const auto type : types) {
        if (!EquipmentRules::MayCarry(perk, type, slot.IsOfSecondary()))
            continue;
        auto weapons = EquipmentRules::GetWeaponEquipmentList(type);
        if (otherWeapon != DefaultWeapon)
            std::erase(weapons, otherWeapon);
        groups.push_back({WeaponTexts::GetWeaponCategoryText(type), EquipmentRules::SortByPrice(std::move(weapons))});
    }
    return groups;
}

/// Returns the gadgets for the free positions on the weapon, in a group for each position.
std::vector<Group> GetGadgets(const LoadoutSlot& slot, const PerkEquipment& loadout)
{
    const auto& fields = slot.IsOfSecondary() ? Secondary : Primary;
    const Equipment weapon = loadout.Equipment.*fields.front();
    std::vector<Equipment> mountedGadgets;    // in the fields after that of the weapon
    for (size_t i = 1; i < fields.size(); ++i)
        mountedGadgets.push_back(loadout.Equipment.*fields[i]);
    std::vector<Group> groups = {{NoTitle, {Equipment::None}}};    // `None` leaves the position empty
    for (const auto gadget : EquipmentRules::GetGadgetsForFreePositions(weapon, mountedGadgets)) {
        if (gadget == Equipment::None)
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
        SetWeapon(loadout.Equipment, slot.IsOfSecondary() ? Secondary : Primary, item);
    else
        slot.ItemIn(loadout) = item;
}

void SwapWeapons(WeaponEquipment& weapons)
{
    for (size_t i = 0; i < Primary.size(); ++i)
        std::swap(weapons.*Primary[i], weapons.*Secondary[i]);
}

/// Puts the default pistol in place of each weapon that the perk may not carry, and of a secondary weapon that equals the primary one.
void ReplaceForbiddenWeapons(WeaponEquipment& weapons, const PerkData& perk)
{
    constexpr bool AsPrimary = false, AsSecondary = true;
    const Equipment primary = weapons.primaryWeapon, secondary = weapons.secondaryWeapon;
    const bool mayCarryPrimary = EquipmentRules::MayCarry(perk, FindItem(primary)->Type, AsPrimary);
    const bool mayCarrySecondary = EquipmentRules::MayCarry(perk, FindItem(secondary)->Type, AsSecondary);
    const bool isCarriedTwice = primary == secondary && primary != DefaultWeapon;
    if (!mayCarryPrimary)
        SetWeapon(weapons, Primary, DefaultWeapon);
    if (!mayCarrySecondary || isCarriedTwice)
        SetWeapon(weapons, Secondary, DefaultWeapon);
}

void CorrectPerkGear(PerkEquipment& loadout)
{
    if (loadout.PerkType == PerkType::FieldMedic && loadout.Grenade != Equipment::Grenade_NanoHealingGrenade)
        loadout.Grenade = Equipment::None;
    if (loadout.DedicatedEquipment == Equipment::None)
        loadout.DedicatedEquipment = EquipmentRules::GetEquipment(DedicatedEquipment, loadout.PerkType).front();
}
}
