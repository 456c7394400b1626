#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/room/network_objects.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/kinds/items.h"
#include "game/scenery/explosive_obstacle.h"
#include "game/scenery/obstacle_creator.h"
#include "game/weapons/blast.h"
#include "tests/player/match_test.h"

using namespace Korvane;

namespace {
/// An event of the match: the type of the weapon, and the ids of what it has killed or destroyed.
struct DestructionReport {
    Weapon::WeaponType By;
    std::vector<int> Whom;
};

class ObstacleTest : public MatchTest {
protected:
    /// Creates an obstacle in the way levels do.
    ObstacleBase& Put(const char* name, float x, float health = 0)
    {
        auto& marker = CreateObject("ObstacleCreator");
        marker.SetPosition({x, 0});
        const auto creator = marker.Add<ObstacleCreator>();
        creator->m_ObstacleName = name;
        creator->m_NewHealth = health;
        Frames(3);
        for (const auto& obstacle : Scenes::FindAll<ObstacleBase>()) {
            if (obstacle->Object().Position().x == x)
                return *obstacle;
        }
        throw Error("Nothing stands there");
    }
    static BaseCharacterController& PutEnemy(float x, float health)
    {
        auto& enemy = InGameUnitManager::Instance().SpawnEnemy("Enemy", {x, 0});
        enemy.m_Active = false;
        enemy.Armor()->Initialize(0, 100);
        enemy.Health().Initialize(&enemy, health);
        return enemy;
    }
    static void Hurt(ObstacleBase& obstacle, float damage)
    {
        obstacle.Health().TakeDamage({.AttackerViewID = Player().ViewId(), .Damage = damage, .DamageGiverDistance = 1});
    }
    static bool IsStanding(ObstacleBase& obstacle)
    {
        return obstacle.Health().Alive() && obstacle.Get<Collider>()->IsEnabled() && obstacle.Get<Sprite>()->IsVisible();
    }
    /// Lets an enemy fire at the player from 5 units away. Returns how much health the player loses.
    float ComeUnderFire(bool playerCrouches, bool enemyCrouches)
    {
        auto& enemy = *PutEnemy(25, 100).Get<HumanoidCharacterController>();
        enemy.m_CrouchChance = enemyCrouches ? 100 : 0;
        enemy.m_CanEvade = false;
        enemy.GenerateWeapon(Equipment::Weapon_AK47);
        enemy.m_Active = true;
        if (playerCrouches)
            Tap(Key::S);
        auto& health = Player().Health();
        health.Initialize(&Player(), 1000);
        Advance(6);
        if (playerCrouches)
            Tap(Key::S);
        enemy.Health().Kill();
        return 1000 - health.Value();
    }
};
}

TEST_F(ObstacleTest, SkillsAndAbilitiesStrengthenWhatCoversThePlayer)
{
    EXPECT_EQ(Put("Crate", 30, 100).Health().Value(), 100);
    Data().SetSkillLevel(Skill::ReinforcedObstacle, 3);
    BeginAnew();
    EXPECT_EQ(Put("Crate", 30, 100).Health().Value(), 160);
    Data().abilities = {AbilityType::TakeCover};
    BeginAnew();
    EXPECT_EQ(Put("Crate", 30, 100).Health().Value(), 320);
    EXPECT_EQ(Put("Barrel", 34, 100).Health().MaxValue(), 100);
}

TEST_F(ObstacleTest, WhoHasLearnedItBreaksCoverFaster)
{
    Data().SetSkillLevel(Skill::BunkerBuster, 10);
    BeginAnew();
    EXPECT_FLOAT_EQ(Weapon::BunkerBusterBonus(Player().ViewId()), 1);
}

TEST_F(ObstacleTest, WhoStandsOrCrouchesBehindCoverIsSafe)
{
    EXPECT_GT(ComeUnderFire(false, false), 0);
    for (const char* name : {"Crate", "Sandbags", "Barrier"}) {
        auto& cover = Put(name, 21.5f, 1e6f);
        for (const bool playerCrouches : {false, true})
            EXPECT_EQ(ComeUnderFire(playerCrouches, !playerCrouches), 0) << name;
        EXPECT_LT(cover.Health().Value(), 1e6f);
        NetworkObjects::Destroy(cover.Object());
    }
}

TEST_F(ObstacleTest, CoverBreaksUnderFireAndItsWreckStopsNothing)
{
    auto& cover = Put("Crate", 21.5f, 100);
    EXPECT_GT(ComeUnderFire(false, false), 0);
    EXPECT_TRUE(cover.Health().Dead());
    EXPECT_FALSE(cover.Get<Collider>()->IsEnabled());
    EXPECT_TRUE(cover.Get<Sprite>()->IsVisible());
}

TEST_F(ObstacleTest, ABarrelSetsOffTheNextAndEachTellsOnceWhatItDid)
{
    std::vector<DestructionReport> kills, ruins;
    const auto note = [](std::vector<DestructionReport>& news) {
        return [&news](int, int, Weapon::WeaponType type, const std::vector<int>& whom) { news.push_back({type, whom}); };
    };
    InGameManager::Instance().OnKilledEnemy().Add(note(kills));
    InGameManager::Instance().OnDestructedObstacle().Add(note(ruins));
    auto& first = Put("Barrel", 30);
    auto& second = Put("Barrel", 34);
    auto& crate = Put("Crate", 31, 50);
    const int near[] = {PutEnemy(29, 100).ViewId(), PutEnemy(31, 100).ViewId()};
    auto& far = PutEnemy(37, 1000);
    const float share = 1.2f - far.GetDistance(second.Object().Position()) / 5;
    Player().Object().SetPosition({30, 0});
    const float before = Player().Health().Value();
    Hurt(first, 100);
    EXPECT_TRUE(second.Health().Dead());    // at once, in the same frame
    EXPECT_TRUE(crate.Health().Dead());
    EXPECT_NEAR(far.Health().Value(), 1000 - 500 * share, 1);
    EXPECT_EQ(Player().Health().Value(), before);
    std::vector<int> killed;
    for (const auto& news : kills) {
        EXPECT_EQ(news.By, Weapon::WeaponType::ExplosiveBarrel);
        killed.insert(killed.end(), news.Whom.begin(), news.Whom.end());
    }
    std::ranges::sort(killed);
    EXPECT_EQ(killed, std::vector(std::begin(near), std::end(near)));
    size_t destroyed = 0;
    for (const auto& news : ruins)
        destroyed += news.Whom.size();
    EXPECT_EQ(destroyed, 2u);    // the crate and the second barrel
}

TEST_F(ObstacleTest, OneFromThePoolStandsAsNew)
{
    for (const char* name : {"Crate", "Barrel"}) {
        auto& obstacle = Put(name, 30, 80);
        Hurt(obstacle, 100);
        EXPECT_FALSE(IsStanding(obstacle)) << name;
        NetworkObjects::Destroy(obstacle.Object());
        auto& next = Put(name, 30);
        EXPECT_EQ(&next, &obstacle);
        EXPECT_TRUE(IsStanding(next)) << name;
        EXPECT_EQ(next.Health().Value(), 80);
        Hurt(next, 100);
        EXPECT_TRUE(next.Health().Dead());
        NetworkObjects::Destroy(next.Object());
    }
}
