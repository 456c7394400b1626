#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "game/frame/language_manager.h"
#include "game/kinds/content.h"
#include "game/kinds/items.h"
#include "game/kinds/weapon_upgrade_type.h"
#include "game/progression/equipment_confirm_panel.h"
#include "game/progression/loadout.h"
#include "game/progression/weapon_upgrade_panel.h"
#include "tests/menus/menu_test.h"

using namespace Korvane;

namespace {
class EquipmentTest : public MenuTest {
protected:
    void Buy(const char* slot, const char* item)
    {
        Press(slot);
        Press(item);
        Press("BuyWithCashButton");
    }
    PerkEquipment& Worn(PerkType perk = PerkType::Gunslinger) { return Data().GetPerkEquipment(perk); }
};
}

TEST_F(EquipmentTest, AWeaponIsPaidOnceAndTheMatchGetsIt)
{
    Data().cash = 60;
    Press("EquipmentButton");
    EXPECT_FALSE(Find("NextButton"));    // the player isn't about to start a match
    Buy("PrimaryWeaponButton", "Weapon_Beretta92");
    EXPECT_EQ(Data().cash, 10);
    EXPECT_NE(Worn().Equipment.primaryWeapon, Equipment::Weapon_Beretta92);
    EXPECT_FALSE(Find("BuyWithCashButton"));
    Press("EquipButton");    // an accidental click right after buying
    EXPECT_TRUE(Find("EquipButton"));
    Advance(0.5f);
    Press("EquipButton");
    EXPECT_FALSE(Find("Weapon_Beretta92"));

    StartAgain();
    EXPECT_EQ(Data().cash, 10);
    EXPECT_EQ(Worn().Equipment.primaryWeapon, Equipment::Weapon_Beretta92);
}

TEST_F(EquipmentTest, WhoCannotPayIsShownTheShopAndComesBack)
{
    Data().cash = 49;
    Press("EquipmentButton");
    Buy("SecondaryWeaponButton", "Weapon_Beretta92");
    AnswerDialog(true);
    EXPECT_EQ(Screen(), "ShopView");
    EXPECT_EQ(Data().cash, 49);
    EXPECT_FALSE(Data().HasEquipment(Equipment::Weapon_Beretta92));
    Press("ShopButton");
    Escape();
    EXPECT_EQ(Screen(), "EquipmentView");
}

TEST_F(EquipmentTest, TheShopLeadsToTheWeapons)
{
    Press("ShopButton");
    Press("WeaponsButton");
    EXPECT_EQ(Screen(), "EquipmentView");
    EXPECT_FALSE(Find("NextButton"));
    Escape();
    Escape();
    EXPECT_EQ(Screen(), "MainView");
}

TEST_F(EquipmentTest, EscapeClosesTheTutorialBeforeTheScreen)
{
    Data().TutorialEquipmentPlayed = false;
    Press("EquipmentButton");
    EXPECT_TRUE(Find("TutorialNextButton"));
    Escape();
    EXPECT_FALSE(Find("TutorialNextButton"));
    EXPECT_EQ(Screen(), "EquipmentView");
    Escape();
    EXPECT_EQ(Screen(), "MainView");
}

TEST_F(EquipmentTest, TheSearchFindsAWeaponByAPartOfItsName)
{
    Press("EquipmentButton");
    Press("PrimaryWeaponButton");
    Press("SearchButton");
    Dialog::Instance().m_Prompt.Field->SetValue("BERETTA");
    Dialog::Instance().m_Prompt.Ok->Click();
    Frames(20);
    EXPECT_TRUE(Find("Weapon_Beretta92"));
    EXPECT_FALSE(Find("Weapon_Glock17"));
    Press("SearchCloseButton");
    EXPECT_TRUE(Find("Weapon_Glock17"));
}

TEST_F(EquipmentTest, WhatIsChosenGoesWithItsList)
{
    Data().AddEquipment(Equipment::Grenade_NanoHealingGrenade);
    Press("EquipmentButton");
    Press("FieldMedic");
    Press("GrenadeButton");
    Press("Grenade_NanoHealingGrenade");
    EXPECT_TRUE(Find("EquipButton"));
    Press("SelectBackButton");
    EXPECT_FALSE(Find("EquipButton"));    // otherwise, the weapon could be given to another perk
}

TEST_F(EquipmentTest, APerkKeepsOnlyWhatItMayCarry)
{
    Worn(PerkType::Shield).Equipment = {.primaryWeapon = Equipment::Weapon_MP5, .secondaryWeapon = Equipment::Weapon_USP};
    Press("EquipmentButton");
    Press("Shield");
    EXPECT_EQ(GlobalData::GetCurrentPerkType(), PerkType::Shield);
    EXPECT_EQ(Worn(PerkType::Shield).Equipment.primaryWeapon, Equipment::Weapon_Glock17);
    EXPECT_EQ(Worn(PerkType::Shield).Equipment.secondaryWeapon, Equipment::Weapon_USP);
    Press("PrimaryWeaponButton");
    EXPECT_FALSE(Find("Weapon_MP5"));
}

TEST_F(EquipmentTest, AFieldMedicReachesHisFriendsWithoutFragGrenades)
{
    Press("EquipmentButton");
    Press("FieldMedic");
    StartAgain();    // the player may join a room without opening the equipment first
    EXPECT_EQ(Worn(PerkType::FieldMedic).Grenade, Equipment::None);
}

TEST_F(EquipmentTest, AnUpgradeIsSeenWhereverTheWeaponIs)
{
    Data().cash = 100000;
    Press("EquipmentButton");
    Press("PrimaryWeaponButton");
    Press("Weapon_Glock17");
    const auto panel = Scenes::Find<View::EquipmentConfirmPanel>();
    const auto stats = panel->m_StatsText->Text();
    Press("OpenUpgradesButton");
    Press("BuyUpgradeButton");
    Press("UpgradeCloseButton");
    EXPECT_NE(panel->m_StatsText->Text(), stats);
    for (const auto& name : {panel->m_NameText, Find("Weapon_Glock17")->Caption()})
        EXPECT_NE(name->Text().find("+1"), std::string::npos) << name->Text();
}

TEST_F(EquipmentTest, AnOpenPanelFollowsTheLanguage)
{
    Press("EquipmentButton");
    Press("PrimaryWeaponButtonUpgrade");
    const auto panel = Scenes::Find<View::WeaponUpgradePanel>();
    const auto stats = panel->m_StatsText->Text();
    LanguageManager::Instance().SetLanguage(I18N::Language::German);
    EXPECT_NE(panel->m_StatsText->Text(), stats);
}

TEST_F(EquipmentTest, WhoUpgradesByKeysStaysInHisRow)
{
    Preferences::SetInt("LanguageSelected", 1);    // so that the choice of the language doesn't cover the menu
    StartAgain();
    Data().cash = 100000;
    Press("EquipmentButton");
    Press("PrimaryWeaponButtonUpgrade");
    for (const auto key : {Key::Down, Key::Down, Key::Return, Key::Return, Key::Up, Key::Return})
        Tap(key);
    std::vector<int> levels;
    for (const auto& [type, level] : Data().GetWeaponUpgradeGroup(Worn().Equipment.primaryWeapon).Upgrades)
        levels.push_back(level);
    levels.resize(3);
    EXPECT_EQ(levels, (std::vector{1, 2, 0}));
}

TEST_F(EquipmentTest, WhereTheModeHandsOutWeaponsNoneCanBeChosen)
{
    Data().playableContent.Unlock(Content::GameModeGunGame);
    for (const auto* button : {"PlayButton", "GunGameButton", "EasyButton", "PrimaryWeaponButton", "SecondaryWeaponButton"})
        Press(button);
    EXPECT_FALSE(Find("Weapon_Glock17"));
    Press("GrenadeButton");
    EXPECT_TRUE(Find("SelectBackButton"));
}

TEST_F(EquipmentTest, GadgetsGoWithTheirWeapon)
{
    using namespace View;
    PerkEquipment loadout;
    loadout.Equipment = {.primaryWeapon = Equipment::Weapon_MP5, .secondaryWeapon = Equipment::Weapon_USP};
    loadout.Equipment.primaryWeaponGadget1 = Equipment::WeaponGadget_HologramSight;
    Loadout::SwapWeapons(loadout.Equipment);
    EXPECT_EQ(loadout.Equipment.secondaryWeaponGadget1, Equipment::WeaponGadget_HologramSight);
    Loadout::Put(loadout, Loadout::GetSlot(EquipmentSelectMode::SecondaryWeapon), Equipment::Weapon_Glock17);
    EXPECT_EQ(loadout.Equipment.secondaryWeaponGadget1, Equipment::None);
    EXPECT_EQ(loadout.Equipment.primaryWeapon, Equipment::Weapon_USP);
}

TEST_F(EquipmentTest, APerkAtItsTopBeginsAnewATierHigher)
{
    Data().GetPerkData(PerkType::Gunslinger).level = GameSettings::MaxPerkLevel;
    Data().cash = Data().gold = 0;
    Press("EquipmentButton");
    Press("TierUpButton");
    Press("TierConfirmButton");
    AnswerDialog(true);
    const auto& perk = Data().GetPerkData(PerkType::Gunslinger);
    EXPECT_EQ(perk.tier, 1);
    EXPECT_EQ(perk.level, 0);
    EXPECT_EQ(Data().cash, 3000);
    EXPECT_EQ(Data().gold, 10);
    Press("TierCloseButton");
    EXPECT_FALSE(Find("TierUpButton"));
    EXPECT_TRUE(Find("ShowTierBonusButton"));
}

TEST_F(EquipmentTest, AWeaponsLastUpgradesCostGold)
{
    Data().cash = 100000;
    Data().gold = 1000;
    Press("EquipmentButton");
    const Equipment weapon = Worn().Equipment.primaryWeapon;
    Press("PrimaryWeaponButtonUpgrade");
    const auto type = Data().GetWeaponUpgradeGroup(weapon).Upgrades.front().UpgradeType;
    for (int level = 1; level <= 3; ++level)
        Press("BuyUpgradeButton");
    EXPECT_EQ(Data().GetWeaponUpgradeLevel(weapon, type), 3);
    EXPECT_EQ(Data().gold, 1000);
    const int cash = Data().cash;
    Press("BuyUpgradeButton");    // an accidental click right after the last upgrade for cash
    EXPECT_EQ(Data().gold, 1000);
    Advance(0.5f);
    Press("BuyUpgradeButton");
    Press("BuyUpgradeButton");
    EXPECT_EQ(Data().GetWeaponUpgradeLevel(weapon, type), GameSettings::MaxWeaponUpgradeLevel);
    EXPECT_EQ(Data().cash, cash);
    EXPECT_LT(Data().gold, 1000);
    EXPECT_FALSE(Find("BuyUpgradeButton")->IsInteractable());
    const Color gold = Find("BuyUpgradeButton")->Caption()->Tint();
    Press("UpgradeCloseButton");
    Press("PrimaryWeaponButtonUpgrade");
    EXPECT_EQ(Find("BuyUpgradeButton")->Caption()->Tint(), gold);
}
