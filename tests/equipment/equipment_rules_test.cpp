/*
 * Tests the rules that decide which items a player is offered and what upgrades cost. The lists of
 * weapons are compared with the item table in both directions, so neither can change without the
 * other. Further tests check the gadgets for a weapon, the items for a slot, the order by price
 * and the cost of each upgrade level. The last test checks the messages of the errors for
 * questions without an answer. Lists are compared as vectors, so the order of items counts as well
 * as their presence.
 */
#include "engine/core/error.h"
#include "game/equipment/equipment_rules.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"

#include <gtest/gtest.h>

using namespace Korvane;
using namespace Korvane::View;
using namespace Korvane::View::EquipmentRules;
using Korvane::Weapon::WeaponAttachmentPosition;
using Korvane::Weapon::WeaponType;

namespace {
using enum Equipment;
using List = std::vector<Equipment>;

/// Returns the message of the error that the call throws, or an empty text.
std::string ErrorOf(const std::function<void()>& call)
{
    // Only Error is caught. An exception of another type leaves this function and fails the test
    // that called it, and a call that throws nothing gives an empty text, which matches none of
    // the expected messages.
    try {
        call();
    } catch (const Error& error) {
        return error.what();
    }
    return {};
}
}

TEST(EquipmentRules, EveryWeaponStandsInTheListOfItsType)
{
    // The counts are lower limits, so weapons can be added without a change here but none can
    // vanish. The number of types is exact: a new type in WeaponTypes() needs its own row.
    const std::pair<WeaponType, size_t> cases[] = {
        {WeaponType::Pistol, 44},
        {WeaponType::Revolver, 16},
        {WeaponType::MachinePistol, 9},
        {WeaponType::SMG, 48},
        {WeaponType::Shotgun, 45},
        {WeaponType::AssaultRifle, 65},
        {WeaponType::DMR, 37},
        {WeaponType::LMG, 33},
        {WeaponType::SniperRifle, 34},
        {WeaponType::GrenadeLauncher, 22},
        {WeaponType::RocketLauncher, 15},
        {WeaponType::HeavyWeapon, 18},
        {WeaponType::FlameWeapon, 6},
        {WeaponType::HealingWeapon, 7},
    };
    EXPECT_EQ(WeaponTypes().size(), std::size(cases));
    std::map<Equipment, WeaponType> listed;
    for (const auto& [type, count] : cases) {
        EXPECT_GE(GetWeaponEquipmentList(type).size(), count) << EnumName(type);
        // The map refuses a key that it already holds, so emplace reports false for a weapon that
        // was listed before, be it under another type or twice under the same one.
        for (const auto weapon : GetWeaponEquipmentList(type))
            EXPECT_TRUE(listed.emplace(weapon, type).second) << EnumName(weapon) << " stands in two lists";
    }
    // Technicians' sentry guns are sold as dedicated equipment, not in the lists of weapons.
    for (const auto sentryGun : GetEquipment(EquipmentSelectMode::DedicatedEquipment, PerkType::Technician))
        listed.emplace(sentryGun, WeaponType::Uncategorized);
    for (const auto& item : Items()) {
        const auto list = listed.find(item.Value);
        // This holds in both directions: a sold weapon that no list has fails, and so does a
        // listed item that is no weapon or isn't sold. The type must match too, so sentry guns
        // have to be Uncategorized in the item table.
        EXPECT_EQ(item.Kind == ItemKind::Weapon && item.IsSold, list != listed.end()) << item.Name;
        if (list != listed.end())
            EXPECT_EQ(list->second, item.Type) << item.Name;
    }
    EXPECT_EQ(GetWeaponEquipmentList(WeaponType::HealingWeapon),
              (List{Weapon_M17HDP, Weapon_SMG5HDP, Weapon_MagnumHDP, Weapon_HS9HDP, Weapon_GL79H, Weapon_SDL37H, Weapon_M32H}));
}

TEST(EquipmentRules, GadgetsFitTheirWeapons)
{
    const std::pair<Equipment, List> cases[] = {
        {Weapon_Glock17,
         {WeaponGadget_HologramSightPistol, WeaponGadget_LaserSight, WeaponGadget_Silencer, WeaponGadget_MuzzlebrakePistol,
          WeaponGadget_AmmoPistolHP, WeaponGadget_AmmoPistolJHP, WeaponGadget_AmmoPistolFMJ, WeaponGadget_AmmoPistolFlame,
          WeaponGadget_AmmoPistolPlusP, WeaponGadget_AmmoPistolPlusPP, WeaponGadget_AmmoPistolRIP}},
        {Weapon_Rh120,
         {WeaponGadget_AmmoTankHE, WeaponGadget_AmmoTankAP, WeaponGadget_AmmoTankHEAP, WeaponGadget_AmmoTankAPFSDS, WeaponGadget_LaserSight,
          WeaponGadget_LaserSightIR}},
        {Weapon_Hellsing454CasullPistol, {}},
        {Weapon_GL79H, {}},
    };
    // An empty list is a valid answer for a weapon that takes no gadgets. A weapon that can't be
    // asked about throws instead, as the test of the errors shows.
    for (const auto& [weapon, gadgets] : cases)
        EXPECT_EQ(GetEquipmentForWeaponGadget(weapon), gadgets) << EnumName(weapon);
}

TEST(EquipmentRules, AnOccupiedPlaceTakesNoSecondGadget)
{
    // None marks a place without a gadget and blocks nothing. The sight and the ammunition occupy
    // their places, so the result has no other sight and no other ammunition, while it still
    // offers both laser sights. None itself leads the result.
    const List fitted = {None, WeaponGadget_HologramSight, None, WeaponGadget_AmmoRifleHP};
    const List free = GetGadgetsForFreePositions(Weapon_AK47, fitted);
    EXPECT_EQ(free, (List{None, WeaponGadget_LaserSight, WeaponGadget_LaserSightIR, WeaponGadget_Silencer, WeaponGadget_VerticalGrip,
                          WeaponGadget_Magpull, WeaponGadget_Muzzlebrake, WeaponGadget_UnderBarrelGP25, WeaponGadget_UnderBarrelGP25HE,
                          WeaponGadget_UnderBarrelGP25AP, WeaponGadget_UnderBarrelGP25Flame, WeaponGadget_UnderBarrelGP25Healing,
                          WeaponGadget_UnderBarrelMasterKey, WeaponGadget_UnderBarrelSix12}));
}

TEST(EquipmentRules, SlotsOfferTheirItems)
{
    using Mode = EquipmentSelectMode;
    struct Case {
        Mode Slot;
        PerkType Perk;
        size_t Count;
        List First;
    };
    // Count is the exact length and includes None where the slot offers it: a Field Medic's 2
    // grenades are None and one real grenade. Med has no None, and a perk without dedicated
    // equipment gets a list of None alone.
    const Case cases[] = {
        {Mode::Armor, PerkType::Rifleman, 9, {None, Armor_BallisticHelmet}},
        {Mode::Med, PerkType::Rifleman, 3, {Med_Bandage, Med_FirstAidKitSmall, Med_FirstAidKit}},
        {Mode::Grenade, PerkType::Rifleman, 11, {None, Grenade_Frag}},
        {Mode::Grenade, PerkType::FieldMedic, 2, {None, Grenade_NanoHealingGrenade}},
        {Mode::DedicatedEquipment, PerkType::Technician, 3, {Weapon_SentryGun, Weapon_HeavySentryGun, Weapon_HMGSentryGun}},
        {Mode::DedicatedEquipment, PerkType::Shield, 4, {Shield_BallisticShield}},
        {Mode::DedicatedEquipment, PerkType::FieldOfficer, 13, {Ally_Rifleman}},
        {Mode::DedicatedEquipment, PerkType::Rifleman, 1, {None}},
        {Mode::Hat, PerkType::Rifleman, 63, {None, Hat_Cowboy}},
        {Mode::Back, PerkType::Rifleman, 22, {None, Back_WinchesterRifle}},
        {Mode::CharacterGadget1, PerkType::Rifleman, 27, {None, CharacterGadget_ExtraHealth1, CharacterGadget_ExtraArmor1}},
        {Mode::CharacterGadget3, PerkType::Rifleman, 27, {None, CharacterGadget_ExtraHealth3, CharacterGadget_ExtraArmor3}},
        {Mode::Emotes, PerkType::Rifleman, 11, {None, Emotes_Handstand}},
    };
    for (const Case& test : cases) {
        auto items = GetEquipment(test.Slot, test.Perk);
        EXPECT_EQ(items.size(), test.Count) << EnumName(test.Slot);
        // First names only the start of a list, so the rest is cut off before the comparison. The
        // length has to be checked before this, because resize changes it.
        items.resize(test.First.size());
        EXPECT_EQ(items, test.First) << EnumName(test.Slot);
    }
}

TEST(EquipmentRules, GoldComesAfterCashAndTheCheaperFirst)
{
    // None costs 0 and Weapon_Glock17 25, so they lead although they come last in the input. A new
    // price for one of these items can change the expected order.
    EXPECT_EQ(SortByPrice({Weapon_PPK, Weapon_K5, Weapon_VP9L, None, Weapon_Glock17}),
              (List{None, Weapon_Glock17, Weapon_VP9L, Weapon_PPK, Weapon_K5}));
}

TEST(EquipmentRules, UpgradesCostMoreWithEachLevel)
{
    using enum WeaponUpgradeType;
    struct Case {
        Equipment Weapon;
        WeaponUpgradeType Upgrade;
        int Costs[6];
    };
    // Costs are indexed by level. Level 0 is free, level 1 costs a quarter of the weapon and each
    // further level doubles that, so level 3 costs as much as the weapon itself. Rounding comes
    // before the factor of PenetrationPower: level 2 for Weapon_Glock17 is 12.5, rounded to 12,
    // then doubled to 24 and not 25.
    const Case cases[] = {
        {Weapon_MK18, Damage, {0, 250, 500, 1000, 2000, 4000}},    // the weapon costs 1000
        {Weapon_MK18, PenetrationPower, {0, 500, 1000, 2000, 4000, 8000}},
        {Weapon_Glock17, Range, {0, 6, 12, 25, 50, 100}},                 // the weapon costs 25: a quarter of it is 6.25, rounded to 6
        {Weapon_Glock17, PenetrationPower, {0, 12, 24, 50, 100, 200}},    // twice the rounded 6
    };
    for (const Case& test : cases) {
        for (int level = 0; level <= 5; ++level)
            EXPECT_EQ(GetUpgradeCost(test.Weapon, test.Upgrade, level), test.Costs[level]) << EnumName(test.Weapon) << level;
    }
}

TEST(EquipmentRules, ErrorsNameWhatHasNoAnswer)
{
    // The calls are wrapped in lambdas so that they throw inside ErrorOf and not while this table
    // is built. A value without a name appears as its number, such as 99 or 105. Level 6 is the
    // first one beyond the costs tested above.
    const std::pair<std::string, std::function<void()>> cases[] = {
        {"Invalid Perk Type: 99", [] { GetPerkWeaponTypes(static_cast<PerkType>(99)); }},
        {"Invalid Weapon Type: Melee", [] { GetWeaponEquipmentList(WeaponType::Melee); }},
        {"Invalid Weapon Type: Uncategorized", [] { GetWeaponEquipmentList(WeaponType::Uncategorized); }},
        {"Invalid Equipment: Weapon_Glock17", [] { GetGadgetAttachmentPosition(Weapon_Glock17); }},
        {"Invalid Equipment: 105", [] { GetGadgetAttachmentPosition(static_cast<Equipment>(105)); }},
        {"Invalid Weapon: Weapon_CombinationGunSubWeapon", [] { GetEquipmentForWeaponGadget(Weapon_CombinationGunSubWeapon); }},
        {"Invalid Weapon: None", [] { GetGadgetsForFreePositions(None, {}); }},
        {"Invalid Equipment Select Type: PrimaryWeapon", [] { GetEquipment(EquipmentSelectMode::PrimaryWeapon, PerkType::Rifleman); }},
        {"Invalid Weapon Upgrade Level: Weapon_MK18 Damage 6", [] { GetUpgradeCost(Weapon_MK18, WeaponUpgradeType::Damage, 6); }},
    };
    for (const auto& [message, call] : cases)
        EXPECT_EQ(ErrorOf(call), message);
}
