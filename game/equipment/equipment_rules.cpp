#include "game/equipment/equipment_rules.h"

#include "engine/core/error.h"
#include "game/equipment/item_table.h"
#include "game/equipment/perk_table.h"
#include "game/kinds/items.h"

namespace Korvane::View::EquipmentRules {
namespace {
using Weapon::WeaponAttachmentPosition;
using Weapon::WeaponType;

/// The price of each level of an upgrade, as a multiple of the weapon's price. The index is the level.
constexpr float UpgradeCostFactors[] = {0, 0.25f, 0.5f, 1, 2, 4};
constexpr int PenetrationPowerCostFactor = 2;    // this upgrade costs this many times as much as the others

template <class Test>
std::vector<Equipment> ItemsWith(Test test)
{
    std::vector<Equipment> found;
    for (const ItemEntry& item : Items()) {
        if (test(item))
            found.push_back(item.Value);
    }
    return found;
}

/// Adds `None` at the beginning of the list. The player can choose it to leave the slot empty.
std::vector<Equipment> WithNone(std::vector<Equipment> items)
{
    items.insert(items.begin(), Equipment::None);
    return items;
}

std::vector<Equipment> SoldOfKind(ItemKind kind)
{
    return ItemsWith([&](const ItemEntry& item) { return item.Kind == kind && item.IsSold; });
}

/// Returns the gadgets for the slot with this number, 1 to 4. No other items have a `Level`.
std::vector<Equipment> CharacterGadgetsForSlot(int number)
{
    return ItemsWith([&](const ItemEntry& item) { return item.Level == number; });
}

/// Returns the sentry guns, which are the only weapons for sale without a weapon type.
std::vector<Equipment> SentryGuns()
{
    return ItemsWith(
        [](const ItemEntry& item) { return item.Kind == ItemKind::Weapon && item.IsSold && item.Type == WeaponType::Uncategorized; });
}

bool MayCarryHeavyWeapon(const PerkData& perk) { return perk.perkType == PerkType::HeavyWeapon || perk.perkType == PerkType::Juggernaut; }

bool MayCarryHeavyWeaponAsSecond(const PerkData& perk) { return perk.perkType == PerkType::HeavyWeapon && perk.HasPrivilege(); }
}

std::span<const WeaponType> WeaponTypes()
{
    using enum WeaponType;
    static constexpr WeaponType types[] = {Pistol,      Revolver,        MachinePistol,  SMG,         Shotgun,     AssaultRifle, DMR, LMG,
                                           SniperRifle, GrenadeLauncher, RocketLauncher, HeavyWeapon, FlameWeapon, HealingWeapon};
    return types;
}

std::span<const WeaponType> GetPerkWeaponTypes(PerkType perkType)
{
    const auto* perk = FindPerk(perkType);
    if (!perk)
        throw Error("Invalid Perk Type: " + EnumName(perkType));
    return perk->Weapons;
}

std::vector<Equipment> GetWeaponEquipmentList(WeaponType weaponType)
{
    if (std::ranges::find(WeaponTypes(), weaponType) == WeaponTypes().end())
        throw Error("Invalid Weapon Type: " + EnumName(weaponType));
    return ItemsWith([&](const ItemEntry& item) { return item.Type == weaponType; });
}

/// Whether players with this perk may carry a weapon of this type as their first or, with `asSecond`, as their second weapon.
bool MayCarry(const PerkData& perk, WeaponType type, bool asSecond)
{
    if (type == WeaponType::HeavyWeapon)
        return asSecond ? MayCarryHeavyWeaponAsSecond(perk) : MayCarryHeavyWeapon(perk);
    if (perk.perkType == PerkType::CQCSpecialist)
        return !IsLauncher(type) && type != WeaponType::FlameWeapon;
    if (perk.perkType == PerkType::Shield)
        return IsHandgun(type);
    return true;
}

WeaponAttachmentPosition GetGadgetAttachmentPosition(Equipment gadget)
{
    const ItemEntry* item = FindItem(gadget);
    if (!item || item->Kind != ItemKind::WeaponGadget)
        throw Error("Invalid Equipment: " + EnumName(gadget));
    return item->Position;
}

std::vector<Equipment> GetEquipmentForWeaponGadget(Equipment weapon)
{
    const ItemEntry* item = FindItem(weapon);
    if (!item || item->Type == WeaponType::Uncategorized)
        throw Error("Invalid Weapon: " + EnumName(weapon));
    return {item->Gadgets.begin(), item->Gadgets.end()};
}

/// Returns the gadgets that can still be added to the weapon, and `None` as the choice to add nothing. Each position on a weapon holds one
/// gadget.
std::vector<Equipment> GetGadgetsForFreePositions(Equipment weapon, std::span<const Equipment> mounted)
{
    auto fittingGadgets = GetEquipmentForWeaponGadget(weapon);
    for (const Equipment mountedGadget : mounted) {
        if (mountedGadget == Equipment::None)
            continue;
        const auto takenPosition = GetGadgetAttachmentPosition(mountedGadget);
        std::erase_if(fittingGadgets, [&](Equipment gadget) { return GetGadgetAttachmentPosition(gadget) == takenPosition; });
    }
    return WithNone(std::move(fittingGadgets));
}

/// Returns the items that the equipment screen offers for a slot. If `None` is among them, the slot may stay empty.
std::vector<Equipment> GetEquipment(EquipmentSelectMode slot, PerkType perkType)
{
    using enum EquipmentSelectMode;
    switch (slot) {
    case Armor: return WithNone(SoldOfKind(ItemKind::Armor));
    case Med: return SoldOfKind(ItemKind::Med);    // this slot can't stay empty
    case Grenade:
        if (perkType == PerkType::FieldMedic)
            return {Equipment::None, Equipment::Grenade_NanoHealingGrenade};
        return WithNone(SoldOfKind(ItemKind::Grenade));
    case DedicatedEquipment:
        switch (perkType) {
        case PerkType::Technician: return SentryGuns();
        case PerkType::Shield: return SoldOfKind(ItemKind::Shield);
        case PerkType::FieldOfficer: return SoldOfKind(ItemKind::Ally);
        default: return {Equipment::None};
        }
    case Hat: return WithNone(SoldOfKind(ItemKind::Hat));
    case Back: return WithNone(SoldOfKind(ItemKind::Back));
    case CharacterGadget1: return WithNone(CharacterGadgetsForSlot(1));
    case CharacterGadget2: return WithNone(CharacterGadgetsForSlot(2));
    case CharacterGadget3: return WithNone(CharacterGadgetsForSlot(3));
    case CharacterGadget4: return WithNone(CharacterGadgetsForSlot(4));
    case Emotes: return WithNone(SoldOfKind(ItemKind::Emotes));
    default: throw Error("Invalid Equipment Select Type: " + EnumName(slot));
    }
}

bool HasPerkDedicatedEquipment(PerkType perkType)
{
    return GetEquipment(EquipmentSelectMode::DedicatedEquipment, perkType).front() != Equipment::None;
}

std::vector<Equipment> SortByPrice(std::vector<Equipment> equipment)
{
    std::ranges::stable_sort(equipment, {}, [](Equipment item) {
        const ItemPrice& price = GetSoldItem(item).Price;
        return std::pair(price.IsGoldOnly, price.Cash);
    });
    return equipment;
}

bool IsNew(Equipment equipment)
{
    const ItemEntry* item = FindItem(equipment);
    return item && item->Marks.IsNew;
}

int GetUpgradeCost(Equipment equipment, WeaponUpgradeType upgradeType, int level)
{
    const auto price = static_cast<float>(GetSoldItem(equipment).Price.Cash);
    if (level < 0 || level >= static_cast<int>(std::size(UpgradeCostFactors)))
        throw Error("Invalid Weapon Upgrade Level: " + EnumName(equipment) + " " + EnumName(upgradeType) + " " + std::to_string(level));
    const int cost = static_cast<int>(price * UpgradeCostFactors[level]);
    return upgradeType == WeaponUpgradeType::PenetrationPower ? cost * PenetrationPowerCostFactor : cost;
}
}
