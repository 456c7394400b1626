#include "engine/drawing/world_label.h"
#include "engine/input/input.h"
#include "engine/interface/label.h"
#include "game/ai/vehicle_base.h"
#include "game/characters/character_ui.h"
#include "game/modes/defense/building_site.h"
#include "game/modes/defense/construction_shops.h"
#include "game/modes/defense/supply_shops.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/defense/weapon_shop.h"
#include "game/modes/escort/vip_escort.h"
#include "game/modes/framework/field_units.h"
#include "game/modes/stronghold/command_panel.h"
#include "game/modes/stronghold/stronghold.h"
#include "game/modes/stronghold/stronghold_base.h"
#include "game/modes/stronghold/stronghold_shops.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
class DefenseTest : public BattleFixture {
protected:
    template <class T>
    static T& FirstOf()
    {
        return *Scenes::FindAll<T>().at(0);
    }
};
}

TEST_F(DefenseTest, EveryVehicleDrivesToItsEnemy)
{
    Open("Stronghold");
    Player().Teleport({24, 0});
    for (const auto kind : {FieldUnit::HMGV, FieldUnit::IFV, FieldUnit::MBT}) {
        auto& vehicle = FieldUnits::SpawnVehicle(UnitTeam::Enemy, kind, {60, 0});
        Advance(6);
        EXPECT_LT(vehicle.Object().Position().x, 57) << vehicle.Object().Name();
        vehicle.Health().Kill();
    }
}

TEST_F(DefenseTest, ACarClimbsThePlatformOnWhichThePlayerStands)
{
    Open("WaveDefense");
    Player().Teleport({74, 1});
    for (const float start : {56.0f, 63.5f, 84.5f, 92.0f}) {
        auto& car = InGameUnitManager::Instance().SpawnEnemy("EnemyTechnical", {start, 0.6f});
        auto& driver = *car.Get<VehicleBase>();
        driver.SetAttackDistance(4);
        dynamic_cast<AI::IMovable&>(driver).SetMoveSpeed(0.2f);
        Advance(10);
        EXPECT_NEAR(car.Object().Position().x, 74, 6) << "From " << start;
        driver.Health().Kill();
    }
}

TEST_F(DefenseTest, WhoFallsOutOfTheLevelDies)
{
    Open("WaveDefense");
    auto& soldier = InGameUnitManager::Instance().SpawnEnemy("Enemy", {50, -6});
    Advance(10);
    EXPECT_TRUE(soldier.Health().Dead());
}

TEST_F(DefenseTest, AStallTakesPointsOnlyForWhatIsNeeded)
{
    Open("WaveDefense");
    auto& mode = WaveDefense::Instance();
    auto& stall = FirstOf<WaveDefenseShop::WaveDefenseAmmoShop>();
    mode.SpendDefensePoints(-15);
    EXPECT_FALSE(stall.GetRefusalReason().empty()) << "The ammo is full";
    Player().CurrentWeapon()->m_CurrentAmmo = 0;
    stall.Interact();
    EXPECT_GT(Player().CurrentWeapon()->m_CurrentAmmo, 0);
    EXPECT_EQ(Player().CharacterUI().m_AmmoText->Text(),
              CharacterUI::GetAmmoTextWithSubWeapon(*Player().CurrentWeapon(), AmmoTextFormat::All));
    EXPECT_EQ(mode.DefensePoints(), 5);
    EXPECT_EQ(stall.Cost(), 11);
    Player().CurrentWeapon()->m_CurrentAmmo = 0;
    stall.Interact();
    EXPECT_EQ(mode.DefensePoints(), 5) << "The player can't pay";
}

TEST_F(DefenseTest, WhatIsBuiltIsRaisedAndFallsAndCanBeBuiltAgain)
{
    Open("WaveDefense");
    WaveDefense::Instance().SpendDefensePoints(-1000);
    auto& site = FirstOf<WaveDefenseShop::WaveDefenseBarricadeShop>();
    site.Interact();
    Frames(2);
    ASSERT_TRUE(site.Construction());
    const float health = site.Construction()->Health().MaxValue();
    site.Interact();
    EXPECT_EQ(site.Level(), 2);
    EXPECT_GT(site.Construction()->Health().MaxValue(), health);
    site.Construction()->Health().Kill();
    Frames(2);
    EXPECT_FALSE(site.Construction());
    site.Interact();
    Frames(2);
    EXPECT_TRUE(site.Construction());
}

TEST_F(DefenseTest, WhoeverStandsBesideABarricadeMendsIt)
{
    Open("WaveDefense");
    WaveDefense::Instance().SpendDefensePoints(-50);
    auto& site = FirstOf<WaveDefenseShop::WaveDefenseBarricadeShop>();
    site.Interact();
    Frames(2);
    auto& health = site.Construction()->Health();
    health.TakeDamage({.Damage = 1000, .DamageType = Weapon::DamageType::Explosive});
    Advance(0.1f);
    const float hurt = health.Value();
    ASSERT_LT(hurt, health.MaxValue());
    Advance(1);
    EXPECT_EQ(health.Value(), hurt) << "Nobody is there to repair it";
    Player().Teleport(site.Object().Position());
    Advance(1.2f);
    EXPECT_EQ(health.Value(), hurt + 120);
    EXPECT_TRUE(site.Get<BuildingSite>()->m_RepairIcon->IsActive());
}

TEST_F(DefenseTest, ARackOfWeaponsStaysOpenUntilItsBuyerLeaves)
{
    Open("WaveDefense");
    auto& stall = FirstOf<WaveDefenseShop::WaveDefenseWeaponShop>();
    const auto& rack = WaveDefenseShop::WeaponShopManager::Instance();
    auto& soldier = InGameUnitManager::Instance().SpawnAlly("Ally", stall.Object().Position());
    Player().Teleport(stall.Object().Position());
    Frames(5);
    stall.Interact();
    soldier.Object().SetPosition({60, 0});
    Frames(5);
    EXPECT_TRUE(rack.Opened());
    Player().Teleport({64, 0});
    Frames(5);
    EXPECT_FALSE(rack.Opened());
}

TEST_F(DefenseTest, ASiteShowsOnlyThatItsOwnStructureIsMended)
{
    Open("Stronghold");
    Stronghold::Instance().TrySpend(-1000);
    std::vector<Ref<StrongholdBuildingShop>> stalls;
    std::ranges::copy_if(Scenes::FindAll<StrongholdBuildingShop>(), std::back_inserter(stalls),
                         [](const auto& stall) { return stall->Object().Name() == "BarricadeShop"; });
    const auto build = [&](size_t stall) {
        stalls.at(stall)->Interact();
        Frames(2);
        return Ref(stalls[stall]->Get<BuildingSite>()->Construction());
    };
    const auto fallen = build(0);
    ASSERT_TRUE(fallen);
    fallen->Health().Kill();
    Advance(6);
    ASSERT_EQ(build(1), fallen) << "the pool returned another object";
    ASSERT_TRUE(build(0));
    fallen->Health().TakeDamage({.Damage = 1000, .DamageType = Weapon::DamageType::Explosive});
    Player().Teleport(fallen->Object().Position());
    Advance(0.5f);
    EXPECT_TRUE(stalls[1]->Get<BuildingSite>()->m_RepairIcon->IsActive());
    EXPECT_FALSE(stalls[0]->Get<BuildingSite>()->m_RepairIcon->IsActive());
}

TEST_F(DefenseTest, ABoughtBaseMovesTheFrontAndComesWithAGunner)
{
    Open("Stronghold");
    auto& mode = Stronghold::Instance();
    auto& base = *mode.m_BaseGroups.at(1).Base;
    const auto gates = Scenes::FindAll<StrongholdBaseUnlockShop>();
    auto& gate = **std::ranges::find_if(gates, [&](const auto& shop) { return shop->m_Base == mode.m_BaseGroups[1].Base; });
    const float front = mode.m_EnemySpawnPoint->Position().x;
    gate.Interact();
    EXPECT_FALSE(base.IsUnlocked()) << "The player has no money";
    mode.TrySpend(-150);
    gate.Interact();
    EXPECT_TRUE(base.IsUnlocked());
    EXPECT_LT(mode.Resources(), 100);
    EXPECT_GT(mode.m_EnemySpawnPoint->Position().x, front + 20);
}

TEST_F(DefenseTest, ARocketGunHitsWhoStandsBeforeIt)
{
    Open("Stronghold");
    Stronghold::Instance().Forces().CreateRocketSentryGun({38, 0});
    auto& soldier = InGameUnitManager::Instance().SpawnEnemy("Enemy", {45, 0});
    Advance(8);
    EXPECT_TRUE(soldier.Health().Dead()) << "The gun shoots over the soldier's head";
}

TEST_F(DefenseTest, ARocketGunReachesTheTankThatABarricadeStops)
{
    Open("Stronghold");
    Stronghold::Instance().TrySpend(-1000);
    std::map<float, Ref<StrongholdBuildingShop>> barricades;    // by x position
    std::vector<Ref<StrongholdBuildingShop>> rocketGuns;
    for (const auto& shop : Scenes::FindAll<StrongholdBuildingShop>()) {
        if (shop->m_TurretPosition)
            rocketGuns.push_back(shop);
        else if (shop->Object().Name() == "BarricadeShop")
            barricades[shop->Object().Position().x] = shop;
    }
    ASSERT_FALSE(rocketGuns.empty());
    std::vector<Ref<VehicleBase>> tanks;
    for (const auto& gun : rocketGuns) {
        const auto barricade = barricades.upper_bound(gun->m_TurretPosition->x);    // the next barricade towards the enemy
        ASSERT_NE(barricade, barricades.end());
        gun->Interact();
        barricade->second->Interact();
        tanks.emplace_back(FieldUnits::SpawnVehicle(UnitTeam::Enemy, FieldUnit::MBT, {barricade->first + 14, 0}));
    }
    Advance(15);    // the guns first have to land by parachute
    for (const auto& tank : tanks)
        EXPECT_LT(tank->Health().Value(), tank->Health().MaxValue()) << "No gun hits the tank at " << tank->Object().Position().x;
}

TEST_F(DefenseTest, TheSignOfRepairGoesWithWhoeverMends)
{
    Open("Stronghold");
    Stronghold::Instance().TrySpend(-1000);
    const auto shops = Scenes::FindAll<StrongholdBuildingShop>();
    auto& shop = **std::ranges::find_if(shops, [](const auto& candidate) { return !candidate->m_TurretPosition; });
    const auto site = shop.Get<BuildingSite>();
    Player().Teleport(shop.Object().Position());
    shop.Interact();
    Frames(5);
    auto& health = site->Construction()->Health();
    health.TakeDamage({.Damage = 1000, .DamageType = Weapon::DamageType::Explosive});
    Frames(5);
    EXPECT_TRUE(site->m_RepairIcon->IsActive());
    for (const float hurt = health.Value(); health.Value() == hurt;)    // ends right after a repair
        Frames(1);
    Player().Teleport(shop.Object().Position() + Vec2{-12, 0});
    Frames(5);
    EXPECT_FALSE(site->m_RepairIcon->IsActive());
}

TEST_F(DefenseTest, OneKeyOpensTheCommandPanel)
{
    Open("Stronghold");
    const auto& panel = *FirstOf<StrongholdCommandPanel>().m_CommandPanel;
    EXPECT_FALSE(panel.IsActive());
    Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = Key::Tab});
    Frames(5);
    EXPECT_TRUE(panel.IsActive());
}

TEST_F(DefenseTest, TheStrongholdFallsWithItsHeadquartersNotWithThePlayer)
{
    Open("Stronghold");
    auto& mode = Stronghold::Instance();
    Player().Health().Kill();
    Advance(1);
    EXPECT_FALSE(mode.IsGameOver());
    Advance(10);
    EXPECT_TRUE(Player().Health().Alive());
    auto& headquarters = mode.Forces().m_HQ->Health();
    EXPECT_EQ(headquarters.MaxValue(), 5000);
    headquarters.TakeDamage({.Damage = 10});    // shows "The HQ is under attack!"
    headquarters.Kill();
    Advance(1);
    EXPECT_TRUE(mode.IsGameOver());
    EXPECT_FALSE(mode.IsCleared());
    EXPECT_EQ(mode.m_WarningMessage->Text(), "");    // the warning must not cover the result
}
