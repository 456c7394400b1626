#include "game/weapons/weapon_table.h"

#include "engine/core/error.h"
#include "engine/motion/state_table.h"
#include "engine/sound/sound_set.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"

#include "tests/logged.h"

#include <gtest/gtest.h>

#include <set>

using namespace Korvane;
using Weapon::WeaponData;
using Weapon::WeaponTable;

namespace {
constexpr const char* Handling = "Handling,m_WeaponAnimationType,m_ReloadTime (s)\n"
                                 "pistol,Pistol,1.5\n";
}

TEST(WeaponTable, HasEveryWeaponOnce)
{
    std::set<Equipment> missing;
    for (const ItemEntry& item : Items()) {
        if (item.Kind == ItemKind::Weapon || item.Marks.IsSubWeapon)
            missing.insert(item.Value);
    }
    for (const WeaponData& row : WeaponTable::Instance().Rows())
        EXPECT_EQ(missing.erase(row.m_EquipmentType), 1u) << row.m_WeaponName;
    EXPECT_TRUE(missing.empty()) << EnumName(*missing.begin());
}

TEST(WeaponTable, WeaponsCanDoWhatTheyAreFor)
{
    using enum Weapon::WeaponType;
    for (const WeaponData& row : WeaponTable::Instance().Rows()) {
        SCOPED_TRACE(row.m_WeaponName);
        const ItemEntry& item = *FindItem(row.m_EquipmentType);
        if (item.Type != Uncategorized)
            EXPECT_EQ(row.m_WeaponType, item.Type) << "the equipment screen lists the weapon under another type";
        // The character's hand finds the weapon's magazine by a path that
        // ends in the weapon's name, so the name must not contain a slash.
        EXPECT_EQ(row.m_WeaponName.find('/'), std::string::npos);
        if (row.m_WeaponType == Melee)
            continue;
        EXPECT_FALSE(row.m_FireSounds.empty());
        // Gadgets multiply this number, and explosions hurt at most this many targets. So it must not be 0.
        if (row.m_WeaponType != HealingWeapon)
            EXPECT_GE(row.m_PenetrationCount, 1);
        // On the highest difficulty, enemies come this close before they shoot.
        EXPECT_GE(row.m_Range, GameSettings::AIAttackDistance * 1.25f);
    }
}

TEST(WeaponTable, WhoHasReloadedHoldsHisWeaponAsBefore)
{
    const auto motions = MotionStateTable::Named("humanoid");
    for (const WeaponData& row : WeaponTable::Instance().Rows()) {
        if (!row.m_HasCharacterReloadAnimation || row.m_WeaponReloadType == Weapon::WeaponReloadType::Insert || row.m_Embedded ||
            FindItem(row.m_EquipmentType)->Marks.IsSubWeapon)
            continue;
        const int reload = motions->Find("Reload" + EnumName(row.m_CharacterWeaponReloadAnimationType));
        ASSERT_GE(reload, 0) << row.m_WeaponName;
        EXPECT_EQ(motions->State(reload).Next, "Idle" + EnumName(row.m_WeaponAnimationType)) << row.m_WeaponName;
    }
}

TEST(WeaponTable, BeginsWithWhatItsHandlingSays)
{
    const WeaponTable table("\xEF\xBB\xBFWeapon,Handling,m_WeaponName,m_Damage,m_ReloadTime (s),m_FireSounds\r\n"
                            "Weapon_Glock17,pistol,\"Glock, \"\"17\"\"\",,,shot_9mm\r\n"
                            "Weapon_USP,pistol,USP,28.5,1.7,\r\n",
                            Handling);
    const WeaponData& glock = table.Named("Weapon_Glock17");
    EXPECT_EQ(glock.m_WeaponName, "Glock, \"17\"");
    EXPECT_EQ(glock.m_WeaponAnimationType, Weapon::WeaponAnimationType::Pistol);
    EXPECT_FLOAT_EQ(glock.m_Damage, WeaponData().m_Damage);
    EXPECT_FLOAT_EQ(glock.m_ReloadTime, 1.5f);
    EXPECT_EQ(glock.m_FireSounds, "shot_9mm");
    const WeaponData& usp = table.Named("Weapon_USP");
    EXPECT_FLOAT_EQ(usp.m_Damage, 28.5f);
    EXPECT_FLOAT_EQ(usp.m_ReloadTime, 1.7f);
    EXPECT_THROW(table.Named("Weapon_M1911"), Error);
}

TEST(WeaponTable, EachMistakeNamesItsPlaceAndTheRestStillCounts)
{
    const std::string columns = "Weapon,Handling,m_WeaponName,m_Damage,m_ClipSize,m_WeaponFireType,m_CanPickup\n";
    const std::string good = "Weapon_USP,pistol,USP,28,12,SemiAuto,yes\n";
    const std::vector<std::pair<std::string, std::string>> cases = {
        {"Weapon_Glock17,pistol,Glock,2O,,,\n", "weapons.csv, row 3, column m_Damage: \"2O\""},
        {"Weapon_Glock17,pistol,Glock,-5,,,\n", "weapons.csv, row 3, column m_Damage: \"-5\""},
        {"Weapon_Glock17,pistol,Glock,,7.5,,\n", "weapons.csv, row 3, column m_ClipSize: \"7.5\""},
        {"Weapon_Glock17,pistol,Glock,,0,,\n", "weapons.csv, row 3, column m_ClipSize: a clip"},
        {"Weapon_Glock17,pistol,Glock,,,Semi,\n",
         "weapons.csv, row 3, column m_WeaponFireType: there is no \"Semi\", only SemiAuto, FullAuto"},
        {"Weapon_Glock17,pistol,Glock,,,,maybe\n", "weapons.csv, row 3, column m_CanPickup: \"maybe\""},
        {"Weapon_Glock,pistol,Glock,,,,\n", "weapons.csv, row 3, column Weapon: there is no \"Weapon_Glock\""},
        {"Weapon_Glock17,pistole,Glock,,,,\n", "weapons.csv, row 3, column Handling"},
        {"Weapon_Glock17,pistol,USP,,,,\n", "weapons.csv, row 3, column m_WeaponName"},
        {"Weapon_USP,pistol,Glock,,,,\n", "weapons.csv, row 3, column Weapon"},
        {"Weapon_Glock17,pistol,Glock,,,,,20\n", "weapons.csv, row 3: 8 cells for 7 columns"},
        {"Weapon_Glock17,pistol,Glock,28\n", "weapons.csv, row 3: 4 cells for 7 columns"},
    };
    for (const auto& [row, place] : cases) {
        const std::string log = Logged([&] {
            const WeaponTable table(columns + good + row + "Weapon_M1911,pistol,M1911,30,7,SemiAuto,yes\n", Handling);
            EXPECT_FLOAT_EQ(table.Named("Weapon_USP").m_Damage, 28);
            EXPECT_FLOAT_EQ(table.Named("Weapon_M1911").m_Damage, 30);
        });
        EXPECT_TRUE(log.starts_with(place)) << log;
        EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
    }
    EXPECT_EQ(Logged([] { WeaponTable("Weapon,Handling,m_Harm\n", Handling); }), "weapons.csv: no weapon has a m_Harm\n");
}

TEST(WeaponTable, IsReadWithoutAMistake)
{
    EXPECT_EQ(Logged([] { WeaponTable::Instance(); }), "");
}

TEST(WeaponTable, EverySoundOfEveryWeaponCanBeHeard)
{
    std::set<std::string> silent;
    const auto listen = [&](const Sound& sound) {
        if (!sound.IsNone() && sound.Length() <= 0)
            silent.insert(sound.Name());
    };
    for (const auto& weapon : WeaponTable::Instance().Rows()) {
        for (const auto* set : {&weapon.m_FireSounds, &weapon.m_SilencerFireSounds, &weapon.m_ReloadSounds, &weapon.m_PumpSounds}) {
            if (!set->empty())
                listen(PickSound(*set));
        }
        for (const auto* sound : {&weapon.m_EmptyFireSound, &weapon.m_AmmoOutSound, &weapon.m_CylinderOpenSound,
                                  &weapon.m_CylinderCloseSound, &weapon.m_CylinderRotateSound, &weapon.m_MagInSound, &weapon.m_MagOutSound,
                                  &weapon.m_BoltPulledSound, &weapon.m_BoltForwardedSound})
            listen(*sound);
    }
    EXPECT_EQ(silent, std::set<std::string>());
}
