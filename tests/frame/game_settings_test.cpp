#include "engine/core/error.h"
#include "game/frame/game_settings.h"
#include "game/kinds/weapon_upgrade_type.h"

#include <gtest/gtest.h>

using namespace Korvane;

TEST(GameSettings, ExperienceAndMoney)
{
    EXPECT_EQ(GameSettings::GetREXP(0, 0), 100);
    EXPECT_EQ(GameSettings::GetREXP(10, 0), 1100);
    EXPECT_EQ(GameSettings::GetREXP(49, 4), 25000);
    EXPECT_EQ(GameSettings::GetCashToGold(149), 2);
    EXPECT_EQ(GameSettings::GetCashToGold(-60), -1);
    EXPECT_EQ(GameSettings::GetCashToGold(20, 1), 1);
    EXPECT_FLOAT_EQ(GameSettings::GetUpgradeRatio(WeaponUpgradeType::BurningDamage), 0.1f);
    EXPECT_THROW(GameSettings::GetUpgradeRatio(WeaponUpgradeType::None), Error);
}

TEST(GameSettings, SeasonsLastAWeekAndADay)
{
    constexpr int64_t December18 = 1639785600, December26 = 1640476800;    // at midnight, in 2021
    EXPECT_EQ(GameSettings::GameEvents::Christmas.GetStartDate(2021), December18);
    EXPECT_EQ(GameSettings::GameEvents::Christmas.GetEndDate(2021), December26 - 1);
}
