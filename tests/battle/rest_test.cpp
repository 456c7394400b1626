#include "engine/physics/body.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/characters/humanoid_animation_controller.h"
#include "game/kinds/items.h"
#include "game/weapons/projectile.h"
#include "game/weapons/weapon_mask.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;

namespace {
/// Units that have reached their position must stand still.
class RestTest : public BattleTest {
protected:
    /// Returns how far the unit moves in a second.
    float Drift(const BaseCharacterController& unit)
    {
        const float before = unit.Object().Position().x;
        Advance(1);
        return std::abs(unit.Object().Position().x - before);
    }
};
}

TEST_F(RestTest, ASoldierRestsInsideHisRange)
{
    auto& opponent = Spawn(UnitTeam::Ally, 30);
    opponent.Health().Initialize(&opponent, 1e6f);
    auto& soldier = Spawn(UnitTeam::Enemy, 12, Equipment::Weapon_Glock17);
    soldier.m_CanEvade = false;
    soldier.m_Active = true;
    Advance(7.5f);
    const float distance = soldier.GetDistance(opponent.Object().Position());
    EXPECT_NEAR(distance, soldier.ActualAttackDistance(), 0.3f);
    EXPECT_LT(Drift(soldier), 0.01f);
}

/// Soldiers used to slide down the ramp and out of their range before they had aimed.
TEST_F(RestTest, ASoldierFightsOnARamp)
{
    constexpr float foot = 15, slope = 0.268f;
    auto& rise = Create("Rise");
    rise.SetPosition({foot + 5, 0});
    rise.SetLocalScale({10, 5 * slope});
    auto& opponent = Spawn(UnitTeam::Ally, 23);
    opponent.Object().SetPosition({23, 5 * slope});
    opponent.Health().Initialize(&opponent, 1e6f);
    auto& soldier = Spawn(UnitTeam::Enemy, 10, Equipment::Weapon_Glock17);
    soldier.SetPredelayTimeToAttack(1);
    soldier.m_CanEvade = false;
    soldier.m_Active = true;
    Advance(7.5f);
    EXPECT_GT(soldier.Object().Position().y, 0.1f);
    EXPECT_LT(Drift(soldier), 0.01f);
    EXPECT_LT(opponent.Health().Value(), 1e6f);
}

/// When the soldier backed off from one opponent, the other one became the nearest, and the soldier turned round in each frame.
TEST_F(RestTest, ASoldierBetweenTwoOpponentsDoesNotTremble)
{
    for (const float x : {18.0f, 22.0f}) {
        auto& opponent = Spawn(UnitTeam::Ally, x);
        opponent.Health().Initialize(&opponent, 1e6f);
    }
    auto& soldier = Spawn(UnitTeam::Enemy, 20.1f, Equipment::Weapon_Glock17);
    soldier.m_CanEvade = false;
    soldier.m_Active = true;
    int turns = 0;
    for (int frame = 0; frame < 180; ++frame) {
        const float before = soldier.m_MeshRoot->Right().x;
        Frames(1);
        turns += soldier.m_MeshRoot->Right().x != before;
    }
    EXPECT_LE(turns, 12);
}

TEST_F(RestTest, AFollowerRestsBesideWhomHeFollows)
{
    auto& leader = Spawn(UnitTeam::Ally, 30);
    auto& unit = InGameUnitManager::Instance().SpawnAlly("AllyFollowing", {12, 0});
    auto& follower = *unit.Get<HumanoidFollowingCharacterController>();
    follower.SetFollowingTarget(&leader);
    Advance(12);
    EXPECT_LT(follower.GetDistance(leader.Object().Position()), 4);
    EXPECT_LT(Drift(follower), 0.01f);
}

TEST_F(RestTest, AStunnedSoldierStops)
{
    Spawn(UnitTeam::Ally, 50);
    auto& soldier = Spawn(UnitTeam::Enemy, 12, Equipment::Weapon_Glock17);
    soldier.m_Active = true;
    Advance(2);
    EXPECT_GT(Drift(soldier), 1);
    soldier.Stun(5);
    Advance(0.5f);
    EXPECT_LT(Drift(soldier), 0.01f);
}

/// On other machines, the legs are animated by the movement that those machines see.
TEST_F(RestTest, ACopyWalksWhileItMovesAndKneelsWhenItIsTold)
{
    auto& soldier = Spawn(UnitTeam::Enemy, 12);
    const auto has = [&](const char* what) { return soldier.HumanoidAnimationController().Animator().Parameter(what) > 0; };
    constexpr int owner = 7;
    soldier.Get<NetworkIdentity>()->ApplyOwner(owner);
    for (int i = 0; i < 30; ++i) {
        soldier.Object().SetPosition(soldier.Object().Position() + Vec2{0.03f, 0});
        Frames(1);
    }
    EXPECT_TRUE(has("Walking"));
    Frames(30);
    EXPECT_FALSE(has("Walking"));
    NetworkComponent::Dispatch(soldier.Object(), {"SyncGait", {ToValue(4)}, owner});
    EXPECT_TRUE(has("Crouching"));
    EXPECT_FALSE(has("Sprinting"));
}

TEST_F(RestTest, ARocketMovesNobodyWhoSurvivesIt)
{
    auto& unit = InGameUnitManager::Instance().SpawnEnemy("EnemyStationary", {20, 0});
    unit.Health().Initialize(&unit, 1e6f);
    auto& start = CreateObject("Muzzle");
    start.SetPosition({16, 1});
    Frames(10);
    Weapon::LaunchWithoutWeapon("ProjectileRocket", start, {0, 100, 3, Weapon::WeaponMask::PlayerMask()}, {20, 0});
    Advance(1);
    EXPECT_LT(unit.Health().Value(), 1e6f);
    EXPECT_NEAR(unit.Object().Position().x, 20, 0.05f);
}
