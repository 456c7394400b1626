#include "game/ai/air_drop.h"
#include "game/ai/vehicle_following_character_controller.h"
#include "game/characters/character_ui.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/weapons/weapon_base.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;

namespace {
constexpr float Width = 44;    // units

const SceneContent Road("Road", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    for (const auto* name :
         {"EnemyHMGV", "EnemyIFV", "EnemyMBT", "EnemyTechnical", "AllyHMGV", "AllyIFV", "AllyMBT", "AllyHMGVFollowing", "AllyLightGunship"})
        battle.AddVehicles(name, 1);
});

class VehicleTest : public BattleTest {
protected:
    VehicleTest()
    {
        Scenes::Load("Road");
        Frames(3);
    }

    static VehicleBase& SpawnVehicle(UnitTeam team, const std::string& name, float x)
    {
        UnitSpawnData unit;
        unit.UnitTeam = team;
        unit.UnitName = name;
        unit.Position = {x, 0};
        unit.Health = 1000;
        unit.MoveSpeed = 0.3f;
        unit.AttackDistance = 8;
        return Units::SpawnVehicle(unit);
    }
    /// Spawns a soldier whom nothing can kill.
    HumanoidCharacterController& SpawnDecoy(UnitTeam team, float x)
    {
        auto& decoy = Spawn(team, x);
        decoy.Health().Initialize(&decoy, 1e9f);
        return decoy;
    }
};
}

/// Vehicles drive for ten minutes among cover, soldiers, other vehicles and the walls at both ends.
TEST_F(VehicleTest, NoneGetsStuckOrLeavesTheField)
{
    for (const float place : {12.0f, 20.0f, 28.0f})
        InGamePoolManager::Instance().Get("Crate", {place, 0});
    struct Row {
        UnitTeam Side;
        std::vector<std::string> Names;
    };
    for (const auto& [side, names] : {Row{UnitTeam::Enemy, {"EnemyHMGV", "EnemyIFV", "EnemyMBT", "EnemyTechnical"}},
                                      Row{UnitTeam::Ally, {"AllyHMGV", "AllyIFV", "AllyMBT", "AllyHMGVFollowing"}}}) {
        auto& decoy = SpawnDecoy(side == UnitTeam::Ally ? UnitTeam::Enemy : UnitTeam::Ally, 1);
        std::vector<Ref<VehicleBase>> vehicles;
        for (const auto& name : names)
            vehicles.emplace_back(SpawnVehicle(side, name, 16 + 4 * static_cast<float>(vehicles.size())));
        if (const auto follower = vehicles.back()->Get<VehicleFollowingCharacterController>())
            follower->SetFollowingTarget(&decoy.Object());
        constexpr float PauseSeconds = 20;
        for (int i = 0; i < 30; ++i) {
            // The decoy stands at the left end, at the right end, or anywhere between them.
            decoy.Object().SetPosition({i % 3 == 0 ? 0.5f : i % 3 == 1 ? Width - 0.5f : Random::Float(5, Width - 5), 0});
            Advance(PauseSeconds);
            for (const auto& vehicle : vehicles) {
                const Vec2 place = vehicle->Object().Position();
                ASSERT_LE(std::abs(place.x - decoy.Object().Position().x), 8.5f) << vehicle->Object().Name() << " at " << place.x;
                ASSERT_NEAR(place.y, 0, 0.1f) << vehicle->Object().Name();
                ASSERT_TRUE(place.x > 0 && place.x < Width) << vehicle->Object().Name() << " at " << place.x;
            }
        }
        for (const auto& vehicle : vehicles)
            Hurt(vehicle->Health(), 1e6f);
        Hurt(decoy.Health(), 2e9f);
        Advance(6);
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

/// A vehicle must not back away out of its own range, even if the difficulty and its place in a column shorten that range.
TEST_F(VehicleTest, NoneBacksAwayFromWhomItCouldShoot)
{
    for (const auto* name : {"EnemyHMGV", "EnemyTechnical"}) {    // the other vehicles have a long range
        for (float reach = 4; reach <= 8; ++reach) {
            auto& target = SpawnDecoy(UnitTeam::Ally, 10);
            auto& vehicle = SpawnVehicle(UnitTeam::Enemy, name, 24);
            vehicle.SetAttackDistance(reach);
            vehicle.SetPredelayTimeToAttack(1);
            Advance(10);
            target.Health().Initialize(&target, 1e5f);
            Advance(5);
            EXPECT_LT(target.Health().Value(), 1e5f) << name << " with a reach of " << reach;
            Hurt(vehicle.Health(), 1e6f);
            Hurt(target.Health(), 1e6f);
            Advance(6);
        }
    }
}

/// The body of a vehicle that follows the player never turns, only its gun does.
TEST_F(VehicleTest, AGunPointsBehindTheBodyWithoutLyingOnItsBack)
{
    auto& car = SpawnVehicle(UnitTeam::Ally, "AllyHMGVFollowing", 20);
    auto& enemy = SpawnDecoy(UnitTeam::Enemy, 14);
    for (const float side : {-1.0f, 1.0f}) {
        enemy.Object().SetPosition({20 + 6 * side, 0});
        Advance(8);
        EXPECT_GT(car.m_Gun->Right().x * side, 0.9f);
        EXPECT_GT(car.m_Gun->Up().y, 0.9f);
    }
}

TEST_F(VehicleTest, TheFlashIsSeenAtTheGunsMuzzle)
{
    const auto& car = SpawnVehicle(UnitTeam::Enemy, "EnemyTechnical", 20);
    Frames(5);
    EXPECT_LT(Distance(car.CurrentWeapon()->Object().Child("Sprite/Muzzleflash").Position(), car.m_ShootPoint->Position()), 0.01f);
}

TEST_F(VehicleTest, GuestsReadHowManyRoundsAGunshipHasLeft)
{
    auto& gunship = SpawnVehicle(UnitTeam::Ally, "AllyLightGunship", 20);
    auto& weapon = *gunship.CurrentWeapon();
    const int full = std::exchange(weapon.m_CurrentAmmoInClip, 17);
    StateWriter writer;
    gunship.WriteState(writer);
    weapon.m_CurrentAmmoInClip = full;    // a guest's machine doesn't count the shots, so its magazine stays full
    const auto state = writer.Take();
    StateReader reader(state);
    gunship.ReadState(reader);
    EXPECT_EQ(gunship.CharacterUI().m_AmmoText->Text(), "17");
}

TEST_F(VehicleTest, WhatWasShotDownDoesNotLand)
{
    auto& car = SpawnVehicle(UnitTeam::Enemy, "EnemyTechnical", 20);
    auto& drop = *car.Get<AirDrop>();
    int landings = 0;
    drop.OnGrounded().Add([&](BaseCharacterController&) { ++landings; });
    for (const auto& [height, isShotDown] : {std::pair{3.0f, false}, std::pair{18.0f, true}}) {
        car.Object().SetPosition({20, height});
        drop.SetAirDrop();
        if (isShotDown)
            Hurt(car.Health(), 1e6f);
        Advance(6);
    }
    EXPECT_FALSE(car.Object().IsActive());
    EXPECT_EQ(&SpawnVehicle(UnitTeam::Enemy, "EnemyTechnical", 20), &car);    // the pool returns the same vehicle
    Advance(1);
    EXPECT_EQ(landings, 1);
}

/// Where a ramp begins, the middle of the car is above the ground. The car
/// must not slide out of its range there and drive up again, over and over.
TEST_F(VehicleTest, ACarStandsOnARampWhereItStopped)
{
    constexpr float foot = 15, slope = 0.268f;
    auto& rise = Create("Rise");
    rise.SetPosition({foot + 5, 0});
    rise.SetLocalScale({10, 5 * slope});
    SpawnDecoy(UnitTeam::Ally, 35);
    for (const float stop : {14.0f, 15.0f, 16.0f}) {
        auto& car = SpawnVehicle(UnitTeam::Enemy, "EnemyHMGV", 6);
        car.SetAttackDistance(35 - stop);
        Advance(12);
        const Vec2 stands = car.Object().Position();
        EXPECT_GT(stands.y, 0.2f) << "the car must have reached the ramp";
        Advance(3);
        EXPECT_NEAR(car.Object().Position().x, stands.x, 0.01f);
        car.Health().Kill();
        Advance(6);
    }
}
