#include "engine/physics/physics.h"
#include "game/scenery/ai_teleporter.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;

TEST_F(BattleTest, AUnitIsSentOnceAndNotBack)
{
    const auto area = [](float x) {
        auto& object = CreateObject("Teleporter");
        object.SetPosition({x, 1});
        object.SetLayer(Layers::Index("Zone"));
        object.Add<BoxCollider>(Vec2{1, 2}, Vec2{}, ColliderKind::Trigger);
        return object.Add<AITeleporter>();
    };
    const auto west = area(10), east = area(30);
    west->m_Destination = east;
    east->m_Destination = west;
    auto& soldier = Spawn(UnitTeam::Enemy, 8);
    Frames(30);
    soldier.Object().SetPosition({10, 0});
    Frames(10);
    EXPECT_NEAR(soldier.Object().Position().x, 30, 0.1f);
    Frames(30);
    EXPECT_NEAR(soldier.Object().Position().x, 30, 0.1f);
    soldier.Object().SetPosition({25, 0});    // he leaves, and comes again
    Frames(10);
    soldier.Object().SetPosition({30, 0});
    Frames(10);
    EXPECT_NEAR(soldier.Object().Position().x, 10, 0.1f);
}
