#include "tools/armoury/balance.h"

#include <gtest/gtest.h>

using namespace Korvane;
using namespace Korvane::Weapon;

TEST(Balance, WhoStartsDropsASoldierInAboutASecond)
{
    const Balance::Quality& secondsToKill = Balance::Qualities()[1];
    for (const char* weapon : {"Weapon_Glock17", "Weapon_VZ61"}) {
        const float seconds = secondsToKill.Measure(WeaponTable::Instance().Named(weapon));
        EXPECT_GT(seconds, 0.5f) << weapon;
        EXPECT_LT(seconds, 1.1f) << weapon;
    }
}

TEST(Balance, FindsWrongPrices)
{
    WeaponData usual;
    usual.m_FireRate = 0.2f;
    WeaponData better = usual;
    better.m_Damage = 30;
    WeaponData useless = usual;
    useless.m_Damage = 2;
    useless.m_Range = 60;
    useless.m_Accuracy = 0.01f;

    struct Case {
        std::vector<Balance::PricedWeapon> Category;
        size_t Faults;
    };
    const Case cases[] = {
        {{{&usual, 100}, {&usual, 200}}, 0},      // equal weapons
        {{{&usual, 100}, {&better, 100}}, 1},     // nobody would buy the first one
        {{{&better, 100}, {&usual, 200}}, 1},     // the dearer weapon is worse
        {{{&usual, 100}, {&better, 200}}, 1},     // the second one is better in everything: nobody would use the first one again
        {{{&usual, 100}, {&useless, 200}}, 1},    // has range and accuracy, but hardly any damage
    };
    for (const Case& one : cases)
        EXPECT_EQ(Balance::FindFaults(one.Category).size(), one.Faults) << &one - cases;
}
