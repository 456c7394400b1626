#include "game/frame/mode_table.h"
#include "game/kinds/modes.h"
#include "game/player/ability.h"
#include "game/scenery/explosive_obstacle.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
/// The shop must not sell abilities that have no effect in the next match.
class HelpsTest : public BattleFixture {
protected:
    static bool IsSold(AbilityType help, GameMode mode)
    {
        const auto table = Ability::CreateAbilityTable(mode);
        return std::ranges::find(table, help, &AbilityGroup::Type) != table.end();
    }
    void OpenMode(GameMode mode) { Open(GlobalData::GetSceneNameByGameMode(mode).c_str()); }
};
}

TEST_F(HelpsTest, WhatStandsInTheFieldIsMadeStronger)
{
    for (const auto& facts : Modes()) {
        const bool sellsCover = IsSold(AbilityType::TakeCover, facts.Mode), sellsBarrels = IsSold(AbilityType::BarrelsOFun, facts.Mode);
        if (facts.Tab == GameModeType::Others || (!sellsCover && !sellsBarrels))
            continue;
        OpenMode(facts.Mode);
        size_t barrels = 0, covers = 0;
        for (const auto& obstacle : Scenes::FindAll<ObstacleBase>())
            ++(obstacle->As<ExplosiveObstacle>() ? barrels : covers);
        EXPECT_TRUE(covers > 0 || !sellsCover) << EnumName(facts.Mode) << " has no cover";
        EXPECT_TRUE(barrels > 0 || !sellsBarrels) << EnumName(facts.Mode) << " has no barrels";
    }
}

TEST_F(HelpsTest, TheDeadLeaveTheWeaponsThatHoldMore)
{
    using enum GameMode;
    for (const auto mode : {Bodycount, EliteBodycount, GunGame, Onslaught, KillingField, TotallyRandomMess, TrainAssault}) {
        OpenMode(mode);
        for (int second = 0; second < 20 && Enemies().size() < 2; ++second)
            Advance(1);
        KillAll();
        const auto weapons = Scenes::FindAll<Weapon::WeaponBase>();
        const bool liesAbout = std::ranges::any_of(weapons, [](const auto& weapon) { return !weapon->Owner() && weapon->m_CanPickup; });
        EXPECT_EQ(liesAbout, IsSold(AbilityType::HeavyResponse, mode)) << EnumName(mode);
    }
}
