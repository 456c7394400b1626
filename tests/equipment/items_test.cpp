/*
 * Guards the numbers, names and kinds of items against accidental change. The first test pins
 * pairs of number and name in both directions. The second runs each test of a kind over a wide
 * span of numbers and compares it with known ranges, and the third checks that kinds exclude each
 * other where they must. The last checks which weapons the perks get. Sizes of the item table and
 * ranges of numbers are lower limits that leave room for new items, while the counts of perk
 * weapons are exact.
 */
#include "game/equipment/equipment_helper.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"

#include <gtest/gtest.h>

using namespace Korvane;

namespace {
// Both ends belong to the range, so {1148, 1148} holds exactly one number.
struct Range {
    int First;
    int Last;
};
bool Contains(const std::vector<Range>& ranges, int number)
{
    return std::ranges::any_of(ranges, [&](Range range) { return number >= range.First && number <= range.Last; });
}
// Makes a plain function out of a column of the item table and a value, so that it fits into a
// table of cases beside the functions of EquipmentHelper. A number without an item gives false.
template <auto Column, auto Value>
bool IsOf(Equipment item)
{
    const auto* entry = FindItem(item);
    return entry && entry->*Column == Value;
}
}

TEST(Items, KeepTheirNumbersAndNames)
{
    EXPECT_GE(Items().size(), 741u);
    const std::pair<int, const char*> cases[] = {
        {0, "None"},
        {6, "Weapon_Glock17"},
        {12, "Weapon_M1911_VWAR"},
        {1146, "Weapon_50CalRevolver"},
        {1501, "Weapon_9A91"},
        {1910, "Weapon_M30SubWeapon"},
        {1835, "WeaponGadget_UnderBarrelGP25Healing"},
        {498, "Grenade_InfernoExplosion"},
        {10433, "CharacterGadget_StaminaRegeneration4"},
    };
    for (const auto& [number, name] : cases) {
        EXPECT_EQ(EnumName(static_cast<Equipment>(number)), name);
        EXPECT_EQ(EnumValue<Equipment>(name), static_cast<Equipment>(number));
    }
    // A number without a name is written as its digits, whereas an unknown name gives no value at
    // all.
    EXPECT_EQ(EnumName(static_cast<Equipment>(1037)), "1037");
    EXPECT_EQ(EnumValue<Equipment>("Weapon_Slingshot"), std::nullopt);
}

TEST(Items, AreOfTheRightKind)
{
    using namespace EquipmentHelper;
    struct Case {
        const char* Name;
        bool (*Test)(Equipment);
        std::vector<Range> Numbers;
    };
    const Case cases[] = {
        {"a weapon", IsOf<&ItemEntry::Kind, ItemKind::Weapon>, {{1, 99},      {1000, 1036}, {1100, 1111}, {1113, 1116}, {1118, 1127},
                                                                {1129, 1148}, {1200, 1224}, {1226, 1234}, {1300, 1321}, {1400, 1414},
                                                                {1500, 1534}, {1536, 1545}, {1600, 1615}, {1617, 1626}, {1900, 1909},
                                                                {1911, 1925}, {2000, 2017}, {2100, 2105}, {2200, 2212}, {2300, 2306}}},
        {"IsHandGrenade", IsHandGrenade, {{401, 410}, {497, 499}}},
        {"IsGadgetWeapon", IsGadgetWeapon, {{1800, 1803}, {1810, 1810}, {1820, 1820}, {1830, 1835}}},
        {"IsShieldWeapon", IsShieldWeapon, {{1, 19}, {1100, 1148}, {1604, 1604}}},
        {"a heavy weapon", IsOf<&ItemEntry::Type, Weapon::WeaponType::HeavyWeapon>, {{2000, 2017}}},
        {"IsHealingWeapon", IsHealingWeapon, {{2300, 2306}}},
        {"IsFlameWeapon", IsFlameWeapon, {{2100, 2105}}},
        {"IsExplosiveWeapon", IsExplosiveWeapon, {{1300, 1321}, {1400, 1414}}},
        {"IsLimitedWeapon", IsLimitedWeapon, {{1036, 1036}}},
        {"IsDevWeapon", IsDevWeapon, {{1148, 1148}}},
    };
    for (const Case& test : cases) {
        // The span starts below zero and ends above 10433, the highest number pinned above, so
        // that numbers without an item are tried as well.
        for (int number = -10; number < 11000; ++number) {
            const auto item = static_cast<Equipment>(number);
            if (Contains(test.Numbers, number))
                ASSERT_TRUE(test.Test(item)) << test.Name << number;    // an existing item must never change its kind
            // Numbers outside the ranges may pass the test too, provided that an item has them: a
            // new explosive weapon with the number 1415 needs no change here. For numbers inside
            // the ranges this also proves that the item exists.
            if (test.Test(item))
                ASSERT_TRUE(FindItem(item)) << test.Name << number;
        }
    }
}

TEST(Items, KindsDontOverlap)
{
    using namespace EquipmentHelper;
    // Counts how many of the given tests accept the item, so that "at most one" can be checked in
    // a single comparison.
    const auto count = [](Equipment item, std::initializer_list<bool (*)(Equipment)> kinds) {
        return std::ranges::count_if(kinds, [&](auto kind) { return kind(item); });
    };
    for (const auto& item : Items()) {
        const bool isWeapon = item.Kind == ItemKind::Weapon;
        // An item is a weapon, a hand grenade, a gadget weapon or none of these, but never two at
        // once.
        ASSERT_LE(isWeapon + count(item.Value, {IsHandGrenade, IsGadgetWeapon}), 1) << item.Name;
        const auto special = count(item.Value, {IsHealingWeapon, IsFlameWeapon, IsExplosiveWeapon});
        // A weapon may be for healing, for flames or explosive, but only one of them; an item of
        // another kind may be none. So a weapon that both heals and burns would count 2 and fail.
        ASSERT_LE(special, isWeapon ? 1 : 0) << item.Name;
        // Being a shield, limited or dev weapon may be combined with the kinds above, but only a
        // weapon may be any of them.
        for (const auto kind : {IsShieldWeapon, IsLimitedWeapon, IsDevWeapon})
            ASSERT_TRUE(isWeapon || !kind(item.Value)) << item.Name;
    }
}

TEST(Items, SupplyDropsHoldThePerksOwnWeapons)
{
    struct Case {
        PerkType Perk;
        size_t Count;
        std::vector<Equipment> Some;
    };
    using enum Equipment;
    // Perks may share a weapon: Weapon_M79 belongs to Demolition and to Grenadier. A perk without
    // weapons of its own gets an empty list and no error, and so does the bare number 34.
    const Case cases[] = {
        {PerkType::Gunslinger, 19, {Weapon_C96, Weapon_Webley, Weapon_Glock21Jungle}},
        {PerkType::Rifleman, 34, {Weapon_MK18, Weapon_Huot, Weapon_ScifiBattleRifle}},
        {PerkType::Shotgunner, 18, {Weapon_Spas12, Weapon_Judge, Weapon_Lupara}},
        {PerkType::AssaultRecon, 21, {Weapon_PX4, Weapon_MP5, Weapon_PPK20}},
        {PerkType::MachineGunner, 17, {Weapon_RPK, Weapon_LewisGun}},
        {PerkType::Demolition, 12, {Weapon_M79, Weapon_RPG7, Weapon_ScifiRocketLauncher}},
        {PerkType::Marksman, 23, {Weapon_Mini14, Weapon_PedersenDevice}},
        {PerkType::CombatSniper, 14, {Weapon_Crossbow, Weapon_ScifiGaussRifle}},
        {PerkType::Pyromaniac, 3, {Weapon_XM17FlameSideArm, Weapon_FA1Flamer, Weapon_XM201Flamethrower}},
        {PerkType::Grenadier, 8, {Weapon_M79, Weapon_ScifiMGL}},
        {PerkType::Juggernaut, 0, {}},
        {PerkType::HeavyWeapon, 0, {}},
        {static_cast<PerkType>(34), 0, {}},
    };
    for (const Case& test : cases) {
        const auto weapons = EquipmentHelper::GetPerkWeapons(test.Perk);
        EXPECT_EQ(weapons.size(), test.Count) << EnumName(test.Perk);
        // A count of exactly 1 finds both a missing weapon and one that is listed twice, which
        // would hide a lost weapon from the check of the size.
        for (const Equipment weapon : test.Some)
            EXPECT_EQ(std::ranges::count(weapons, weapon), 1) << EnumName(weapon);
    }
}
