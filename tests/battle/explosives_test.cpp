#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/burning.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/scenery/obstacle_base.h"
#include "game/weapons/close_air_support.h"
#include "game/weapons/guided_missile.h"
#include "game/weapons/proximity_mine.h"
#include "game/weapons/throwing_grenade.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;
using namespace Korvane::Weapon;

namespace {
class ExplosivesTest : public BattleTest {
protected:
    /// Creates an explosive and arms it as the machine of its thrower does.
    template <class Kind>
    Kind& PlaceArmed(const char* name, float x, float damage = 400, float radius = 10)
    {
        auto& explosive = *NetworkObjects::Create(name, {x, 0.2f}).Get<Kind>();
        explosive.Arm(0, damage, radius);
        return explosive;
    }
    HumanoidCharacterController& SturdyEnemy(float x)
    {
        auto& enemy = Spawn(UnitTeam::Enemy, x);
        enemy.Health().Initialize(&enemy, 10000);
        return enemy;
    }
    static float LostHealth(const HumanoidCharacterController& soldier) { return soldier.Health().MaxValue() - soldier.Health().Value(); }
    static int Active(std::string_view name)
    {
        int count = 0;
        for (const auto& root : World::Get().Roots())
            count += root->Name() == name && root->IsActive();
        return count;
    }
};
}

TEST_F(ExplosivesTest, AGrenadeHurtsLessFartherAwayAndOnlyOnce)
{
    struct Case {
        float Distance, Damage;
    };
    constexpr Case cases[] = {{2, 400}, {5, 280}, {10, 80}};
    std::vector<HumanoidCharacterController*> soldiers;
    for (const auto& row : cases)
        soldiers.push_back(&SturdyEnemy(15 + row.Distance));
    auto& grenade = PlaceArmed<ThrowingExplosiveGrenade>("ThrowingExplosiveGrenade", 15);
    grenade.SetGrenadeType(Equipment::Grenade_Frag);
    grenade.Get<Body>()->SetSimulated(false);
    grenade.Object().SetPosition({15, 0});
    grenade.Explode();
    grenade.Explode();
    for (size_t i = 0; i < soldiers.size(); ++i)
        EXPECT_NEAR(LostHealth(*soldiers[i]), cases[i].Damage, 1) << cases[i].Distance;
    EXPECT_FALSE(grenade.Object().IsActive());
}

TEST_F(ExplosivesTest, WhomABarrelKillsCountsOnce)
{
    auto& enemy = SturdyEnemy(20);
    enemy.Health().Initialize(&enemy, 500);
    NetworkObjects::Create("Barrel", {21, 0}).Get<ObstacleBase>()->ForceInitialize();
    auto& grenade = PlaceArmed<ThrowingExplosiveGrenade>("ThrowingExplosiveGrenade", 19);
    grenade.SetGrenadeType(Equipment::Grenade_Frag);
    grenade.Explode();
    EXPECT_TRUE(enemy.Health().Dead());
    EXPECT_EQ(InGameManager::Instance().Bodycount(), 1);
}

TEST_F(ExplosivesTest, AHealingGrenadeHealsItsOwnSide)
{
    auto& ally = Spawn(UnitTeam::Ally, 14);
    auto& enemy = Spawn(UnitTeam::Enemy, 16);
    for (auto* soldier : {&ally, &enemy})
        soldier->Health().Initialize(soldier, 40, 100);
    PlaceArmed<ThrowingHealingGrenade>("ThrowingHealingGrenade", 15, 30).Explode();
    EXPECT_EQ(ally.Health().Value(), 70);
    EXPECT_EQ(enemy.Health().Value(), 40);
}

/// A grenade that returns to the pool must stop its fuse: the next grenade from the pool burns for its whole time.
TEST_F(ExplosivesTest, AFuseEndsWithItsGrenade)
{
    auto& enemy = SturdyEnemy(16);
    auto& first = PlaceArmed<ThrowingExplosiveGrenade>("ThrowingExplosiveGrenade", 15);
    Advance(1);
    NetworkObjects::Destroy(first.Object());
    auto& second = PlaceArmed<ThrowingExplosiveGrenade>("ThrowingExplosiveGrenade", 15);
    ASSERT_EQ(&first, &second);
    Advance(1);
    EXPECT_EQ(LostHealth(enemy), 0);
    Advance(0.6f);
    EXPECT_GT(LostHealth(enemy), 0);
}

/// Both fire grenades share a pool, so an object may have been of the other type before.
TEST_F(ExplosivesTest, AMolotovBurstsWhereItLandsAndAnIncendiaryWhenItsFuseEnds)
{
    for (int round = 0; round < 2; ++round) {
        auto& molotov = *NetworkObjects::Create("ThrowingFlameGrenade", {10, 6}).Get<ThrowingFlameGrenade>();
        molotov.SetGrenadeType(Equipment::Grenade_MolotovCocktail);
        Advance(0.9f);
        EXPECT_TRUE(molotov.Object().IsActive()) << "in the air";
        Advance(0.5f);
        EXPECT_FALSE(molotov.Object().IsActive());
        auto& incendiary = *NetworkObjects::Create("ThrowingFlameGrenade", {10, 0.3f}).Get<ThrowingFlameGrenade>();
        incendiary.SetGrenadeType(Equipment::Grenade_Incendiary);
        Advance(0.9f);
        EXPECT_TRUE(incendiary.Object().IsActive());
        Advance(0.2f);
        EXPECT_FALSE(incendiary.Object().IsActive());
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(ExplosivesTest, TheGroundBurnsForAWhileAndThenIsFree)
{
    auto& grenade = PlaceArmed<ThrowingFlameGrenade>("ThrowingFlameGrenade", 15, 50);
    grenade.SetGrenadeType(Equipment::Grenade_Incendiary);
    Advance(1.2f);
    EXPECT_EQ(Active("GroundedFire"), 1);
    EXPECT_EQ(Active("FlameExplosion"), 1);
    auto& latecomer = SturdyEnemy(15);
    Advance(2.5f);
    EXPECT_GE(LostHealth(latecomer), 2 * 120);
    EXPECT_TRUE(latecomer.Health().Burning()->IsBurning());
    Advance(5.6f);
    EXPECT_EQ(Active("GroundedFire"), 0);
    Advance(5);
    EXPECT_EQ(Active("FlameExplosion"), 0);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(ExplosivesTest, AFlashStunsSoldiersByTheirDistance)
{
    auto& near = SturdyEnemy(15);
    auto& far = SturdyEnemy(27);
    auto& flash = PlaceArmed<ThrowingStunGrenade>("ThrowingStunGrenade", 15, 0, 12.5f);
    flash.SetGrenadeType(Equipment::Grenade_Flashbang);
    flash.Explode();
    EXPECT_TRUE(near.Stunned() && far.Stunned());
    Advance(1);
    EXPECT_TRUE(near.Stunned() && !far.Stunned());
    Advance(4.2f);
    EXPECT_FALSE(near.Stunned());
    EXPECT_EQ(LostHealth(near), 0);
}

TEST_F(ExplosivesTest, AMineWaitsForAnEnemyOfItsKind)
{
    auto& claymore = PlaceArmed<ProximityMine>("Claymore", 15);
    auto& antiTank = PlaceArmed<ProximityMine>("AntiTankMine", 15);
    Advance(0.5f);
    auto& enemy = SturdyEnemy(16.2f);
    Spawn(UnitTeam::Ally, 15);
    Advance(0.5f);
    EXPECT_TRUE(claymore.Object().IsActive());
    enemy.Object().SetPosition({15.7f, 0});
    Frames(3);
    EXPECT_FALSE(claymore.Object().IsActive());
    EXPECT_GT(LostHealth(enemy), 0);
    EXPECT_TRUE(antiTank.Object().IsActive());
    enemy.Health().m_HealthType = HealthType::Vehicle;
    Frames(3);
    EXPECT_FALSE(antiTank.Object().IsActive());
    enemy.Health().m_HealthType = HealthType::Organic;
}

TEST_F(ExplosivesTest, ABouncingMineJumpsAndBurnsWhomItReaches)
{
    auto& enemy = SturdyEnemy(15.5f);
    auto& mine = PlaceArmed<BouncingBettyIncendiary>("BouncingBettyIncendiary", 15);
    mine.m_BurningDamage = 40;
    Advance(0.3f);
    EXPECT_GT(mine.Object().Position().y, 1);
    EXPECT_EQ(LostHealth(enemy), 0);
    Advance(0.2f);
    EXPECT_FALSE(mine.Object().IsActive());
    EXPECT_TRUE(enemy.Health().Burning()->IsBurning());
}

TEST_F(ExplosivesTest, AMissileFliesToItsDestinationAndExplodesOnceInEachFlight)
{
    for (int flight = 0; flight < 2; ++flight) {
        auto& enemy = SturdyEnemy(20);
        auto& missile = *NetworkObjects::Create("CruiseMissile", {20, 20}).Get<GuidedMissile>();
        missile.m_Destination = {20, 0};
        Advance(0.8f);
        EXPECT_EQ(LostHealth(enemy), 0);
        Advance(0.3f);
        EXPECT_FALSE(missile.Object().IsActive());
        EXPECT_GT(LostHealth(enemy), 900);
        EXPECT_LE(LostHealth(enemy), 1000);
        NetworkObjects::Destroy(enemy.Object());
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(ExplosivesTest, AnAircraftAttacksBeforeThePlayerAndLeaves)
{
    Scenes::Load("EmptyField");
    Frames(2);
    NetworkObjects::Create("Player", {20, 0});
    Frames(10);
    auto& enemy = SturdyEnemy(28);
    auto& plane = NetworkObjects::Create("A10", {0, 9});
    Advance(0.2f);
    EXPECT_EQ(LostHealth(enemy), 0);
    Advance(2);
    EXPECT_GT(LostHealth(enemy), 200);
    EXPECT_TRUE(plane.IsActive());
    Advance(4);
    EXPECT_FALSE(plane.IsActive());
}
