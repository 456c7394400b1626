/*
 * Tests what a catalogue tells about an item: its texts, prices, glow and pictures. The catalogue
 * gets its texts from a function that it is built with. The first test passes EnglishText to check
 * the real language file, and the other tests that build a catalogue pass a lambda, so their
 * results don't depend on that file. Loops over Items() check rules for the whole item table,
 * while tables of cases pin the values of chosen items.
 */
#include "engine/core/assets.h"
#include "engine/core/error.h"
#include "engine/core/log.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"

#include <gtest/gtest.h>

using namespace Korvane;
using namespace Korvane::View;

namespace {
using enum Equipment;

/// Returns a text of the English file. The file has one level of records and one key in each line.
std::string EnglishText(std::string_view key)
{
    // The file is read once, at the first call, and kept for the whole run. The assets folder must
    // therefore be set before that call; setting it later wouldn't load the file again.
    static const std::string file = Assets::ReadText("Texts/us-en.json").value_or("");
    const auto dot = key.find('.');
    // The key "equipment.FiftyCalRevolver" is split at its dot into the record "equipment" and the
    // key "FiftyCalRevolver". Both searches include the line break and the exact indentation, so a
    // file indented in another way would seem to have no texts.
    const auto record = file.find("\n    \"" + std::string(key.substr(0, dot)) + "\": {");
    const std::string start = "\n        \"" + std::string(key.substr(dot + 1)) + "\": \"";
    const auto at = file.find(start, record);
    // The search for the key doesn't stop at the end of the record. A hit behind the record's
    // closing brace belongs to a later record and counts as missing.
    if (record == file.npos || at == file.npos || at > file.find("\n    }", record))
        throw Error("There is no text " + std::string(key));
    // The match itself begins with a line break, so the search for the end of the line starts one
    // character after it. The result still has the closing quote and what follows it on the line,
    // which doesn't disturb a search for '{'.
    return file.substr(at + start.size(), file.find('\n', at + 1) - at - start.size());
}
}

TEST(EquipmentCatalogue, KnowsTheTextsOfEveryItem)
{
    Assets::SetFolder(KORVANE_ASSETS);
    const EquipmentCatalogue catalogue(EnglishText);
    int known = 0;
    for (const ItemEntry& item : Items()) {
        // Items that aren't sold have no entry in the catalogue: asking for one must throw, just
        // as for the unknown number 1037 below.
        if (!item.IsSold) {
            EXPECT_THROW(catalogue.GetEquipmentInfo(item.Value), Error) << item.Name;
            continue;
        }
        ++known;
        EXPECT_EQ(catalogue.GetEquipmentInfo(item.Value).description.find('{'), std::string::npos)
            << item.Name << " has a placeholder without a value";
    }
    EXPECT_GE(known, 723);    // players may own any of these items, so none may disappear
    EXPECT_THROW(catalogue.GetEquipmentInfo(static_cast<Equipment>(1037)), Error);
}

TEST(EquipmentCatalogue, DescriptionsHoldTheirNumbers)
{
    struct Case {
        Equipment Item;
        const char* Text;
        const char* Filled;
    };
    const Case cases[] = {
        {WeaponGadget_HologramSight, "{0}", "10"},
        {WeaponGadget_HologramSightPistol, "{0}", "10"},
        {WeaponGadget_AmmoBuckShot, "{0} {1} {2} {3}", "30 5 20 30"},
        {WeaponGadget_AmmoPistolPlusPP, "{0} {1} {2} {3} {4}", "15 10 70 35 30"},
        {WeaponGadget_AmmoTankAP, "{0} {1} {2}", "5 25 20"},
        {WeaponGadget_AmmoRifleAP, "{0} {1} {2}", "2 25 35"},
        {WeaponGadget_AmmoBolt125GrainCutter, "{0} {1} {2}", "35 2 40"},
        {WeaponGadget_LowCapacityAmmoBox, "{0} {1}", "60 50"},
        {WeaponGadget_LowCapacityAmmoBoxHMG, "{0} {1}", "40 60"},
        {WeaponGadget_AmmoBoltFlame, "{{burns}}", "{burns}"},
        {Armor_AmmoVest, "{0} {1} {2} {3}", "75 30 20 10"},
        {Med_FirstAidKit, "{0} {1}", "125 2"},
        {Shield_StunShield, "{0} {1}", "15 15"},
        {CharacterGadget_ReconBoots4, "{0} {1}", "5 5"},
        {CharacterGadget_FasterRespawn3, "{0}", "7.5"},
        {Weapon_Glock17, "Cheap.", "Cheap."},
    };
    for (const Case& test : cases) {
        // The same text answers every key, so the name is filled with it too; only the description
        // is compared. Doubled braces stand for plain ones, so "{{burns}}" becomes "{burns}" and
        // takes no number.
        const EquipmentCatalogue catalogue([&](std::string_view) { return std::string(test.Text); });
        EXPECT_EQ(catalogue.GetEquipmentInfo(test.Item).description, test.Filled) << EnumName(test.Item);
    }
}

TEST(EquipmentCatalogue, PricesInCashAndGoldAndTheirFrames)
{
    struct Case {
        Equipment Item;
        int Cash;
        int Gold;
        bool IsGoldOnly;
        const char* Glow;
    };
    // Gold is a fiftieth of the cash price, as in 3000 / 50 = 60, but at least 1, as for None and
    // Weapon_Glock17. CharacterGadget_ExtraHealth1 is the exception: 1500 would give 30, yet it
    // costs 20. The glow doesn't follow from the price alone: at 20 gold Weapon_MK18 is green and
    // the health gadgets are orange.
    const Case cases[] = {
        {None, 0, 1, false, "icons/glow_blue"},
        {Weapon_Glock17, 25, 1, false, "icons/glow_blue"},
        {Weapon_M1911, 3000, 60, false, "icons/glow_orange"},
        {Weapon_MK18, 1000, 20, false, "icons/glow_green"},
        {Weapon_MK14, 1500, 30, true, "icons/glow_green"},
        {Weapon_UMP45, 2800, 56, false, "icons/glow_red"},
        {Weapon_Hellsing454CasullPistol, 100000, 2000, true, "icons/glow_orange"},
        {CharacterGadget_ExtraHealth1, 1500, 20, false, "icons/glow_orange"},
        {CharacterGadget_ExtraHealth2, 1000, 20, true, "icons/glow_orange"},
        {CharacterGadget_ReconBoots4, 4500, 90, true, "icons/glow_orange"},
        {Emotes_Flex, 2000, 40, true, "icons/glow_blue"},
    };
    const EquipmentCatalogue catalogue([](std::string_view) { return std::string(); });
    for (const Case& test : cases) {
        const auto info = catalogue.GetEquipmentInfo(test.Item);
        EXPECT_EQ(info.cost, test.Cash) << EnumName(test.Item);
        EXPECT_EQ(info.GoldCost(), test.Gold) << EnumName(test.Item);
        EXPECT_EQ(info.goldOnly, test.IsGoldOnly) << EnumName(test.Item);
        EXPECT_EQ(EquipmentCatalogue::GetGlowImage(info), Drawing(test.Glow)) << EnumName(test.Item);
    }
}

TEST(EquipmentCatalogue, SpeaksTheLanguageOfTheMoment)
{
    std::string language = "en";
    // The lambda holds a reference to the language, so the change below reaches the catalogue
    // without building a new one. The catalogue must ask for its texts at each call; if it kept
    // them, the second name would still start with "en".
    const EquipmentCatalogue catalogue([&](std::string_view key) { return language + " " + std::string(key); });
    const auto before = catalogue.GetEquipmentInfo(Weapon_50CalRevolver);
    language = "de";
    EXPECT_EQ(before.name, "en equipment.FiftyCalRevolver");
    EXPECT_EQ(catalogue.GetEquipmentInfo(Weapon_50CalRevolver).name, "de equipment.FiftyCalRevolver");
    EXPECT_EQ(catalogue.GetEquipmentInfo(None).name, "de equipmentView.none");
}

TEST(EquipmentCatalogue, EveryItemHasItsPicture)
{
    // Earlier tests in the same run may have logged errors, so the count is compared with its
    // value at the start and not with zero.
    const int errors = Log::ErrorCount();
    for (const auto& item : Items()) {
        if (item.Value != Weapon_Zombie)    // has no picture: zombies fight with bare hands
            EXPECT_TRUE(ItemIcon(item)) << item.Name;
    }
    EXPECT_EQ(Log::ErrorCount(), errors);    // a missing picture is logged as an error
}

/// Rocket launchers are excluded, because their rockets stick out of the tube.
TEST(EquipmentCatalogue, ShotsLeaveAWeaponAtItsFrontEnd)
{
    for (const auto& item : Items()) {
        if (item.Kind != ItemKind::Weapon || item.Type == Weapon::WeaponType::RocketLauncher || !Drawing::Exists(InHandDrawingName(item)))
            continue;
        const Drawing drawing(InHandDrawingName(item));
        // The muzzle may lie at most 0.05 behind the right edge: with an edge at 0.80 it must be
        // beyond 0.75. A drawing without that point counts as having it at 0 and fails as soon as
        // its edge is at 0.05 or farther right.
        EXPECT_GT(drawing.Point("muzzle").value_or(Vec2{}).x, drawing.Bounds().Max.x - 0.05f) << item.Name;
    }
}

TEST(EquipmentCatalogue, PicturesAreSharedWhereThingsLookAlike)
{
    const EquipmentCatalogue catalogue([](std::string_view) { return std::string(); });
    // The second column is the icon and the third the wide picture, which stays empty for all but
    // Weapon_Glock17 here. The level of a gadget and the HMG variant of the ammo box don't show in
    // the name of the icon.
    const std::tuple<Equipment, Drawing, Drawing> cases[] = {
        {None, Drawing("icons/none"), {}},
        {Weapon_Glock17, Drawing("weapons/glock17"), Drawing("weapons/glock17")},
        {Weapon_SentryGun, Drawing("weapons/sentrygun"), {}},
        {Hat_Cowboy, Drawing("gear/hat_cowboy"), {}},
        {CharacterGadget_ExtraHealth4, Drawing("icons/extrahealth"), {}},
        {WeaponGadget_LowCapacityAmmoBoxHMG, Drawing("attachments/lowcapacityammobox"), {}},
    };
    for (const auto& [item, icon, wide] : cases) {
        const auto info = catalogue.GetEquipmentInfo(item);
        EXPECT_EQ(info.sprite, icon) << EnumName(item);
        EXPECT_EQ(info.fitSprite, wide) << EnumName(item);
    }
}
