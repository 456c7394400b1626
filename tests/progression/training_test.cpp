#include "engine/interface/label.h"
#include "engine/storage/preferences.h"
#include "game/frame/game_settings.h"
#include "game/player/player_kit.h"
#include "game/player/skill_steps.h"
#include "game/progression/skill_table.h"
#include "tests/menus/menu_test.h"

using namespace Korvane;

using TrainingTest = MenuTest;

TEST_F(TrainingTest, EachLevelOfASkillCostsMore)
{
    Data().cash = 150;
    Data().gold = 3;
    Press("SkillsButton");
    Press("VampireButton");
    EXPECT_TRUE(Find("BuySkillWithCashButton")->IsInteractable());
    Press("BuySkillWithCashButton");
    Press("BuySkillWithCashButton");
    EXPECT_EQ(Data().cash, 0);
    Advance(0.5f);
    Press("BuySkillWithGoldButton");
    EXPECT_EQ(Data().gold, 0);
    StartAgain();
    EXPECT_EQ(Data().GetSkillLevel(Skill::Vampire), 3);
}

TEST_F(TrainingTest, NoSkillIsChosenBeforeThePlayerChoosesOne)
{
    Preferences::SetInt("LanguageSelected", 1);    // so that the choice of the language doesn't cover the menu
    StartAgain();
    Data().cash = 0;
    Press("SkillsButton");
    for (const auto* button : {"BuySkillWithCashButton", "BuySkillWithGoldButton"}) {
        EXPECT_FALSE(Find(button)->IsInteractable());
        EXPECT_EQ(Find(button)->Caption()->Text(), "-");
    }
    Tap(Key::Down);
    Tap(Key::Return);
    EXPECT_TRUE(Find("ToughSkinButton")->m_IsChosen);    // the first skill of the list
    Press("BuySkillWithCashButton");
    AnswerDialog(true);
    EXPECT_EQ(Screen(), "ShopView");
    Escape();
    EXPECT_EQ(Screen(), "SkillsView");
    EXPECT_FALSE(Find("ToughSkinButton")->m_IsChosen);
    EXPECT_FALSE(Find("BuySkillWithCashButton")->IsInteractable());
}

TEST_F(TrainingTest, NoLevelOfASkillIsSoldThatBringsNothing)
{
    for (const auto& group : SkillGroups()) {
        for (const auto& skill : group.Skills) {
            for (int level = 1; level <= SkillStepOf(skill.Skill).MaxLevelForSale(); ++level) {
                Data().SetSkillLevel(skill.Skill, level - 1);
                const float before = PlayerKit::OfProfile().Bonus(skill.Skill);
                Data().SetSkillLevel(skill.Skill, level);
                EXPECT_GT(PlayerKit::OfProfile().Bonus(skill.Skill), before) << *skill.Name << level;
            }
        }
    }
    Data().SetSkillLevel(Skill::QuickDraw, GameSettings::MaxSkillLevel);    // the level up to which older versions sold it
    EXPECT_FLOAT_EQ(PlayerKit::OfProfile().Bonus(Skill::QuickDraw), 0.6f);
    Press("SkillsButton");
    Press("QuickDrawButton");
    EXPECT_FALSE(Find("BuySkillWithCashButton")->IsInteractable());
}

TEST_F(TrainingTest, TheLastUpgradesOfTheSoldierCostGold)
{
    Data().cash = 100000;
    Data().gold = 1000;
    auto& upgrade = Data().GetCharacterUpgrade(CharacterUpgradeType::EnhanceHealth);
    upgrade.Level = GameSettings::CharacterUpgradeGoldOnlyLevel - 1;
    Press("CharacterUpgradeButton");
    Press("EnhanceHealthCashButton");
    EXPECT_EQ(Data().cash, 98000);
    EXPECT_FALSE(Find("EnhanceHealthCashButton"));
    Press("EnhanceHealthGoldButton");    // lies where the other button was, so this is an accidental click
    EXPECT_EQ(Data().gold, 1000);
    Advance(0.5f);
    Press("EnhanceHealthGoldButton");
    Press("EnhanceHealthGoldButton");
    EXPECT_EQ(upgrade.Level, GameSettings::MaxCharacterUpgradeLevel);
    EXPECT_EQ(Data().gold, 1000 - 45 - 50);
    EXPECT_FALSE(Find("EnhanceHealthGoldButton")->IsInteractable());
}
