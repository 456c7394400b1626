#include "engine/drawing/sprite.h"
#include "engine/room/network_objects.h"
#include "game/ai/air_drop.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/stationary_vehicle_character_controller.h"
#include "game/characters/timed_recovery.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/items/deployables.h"
#include "game/kinds/items.h"
#include "game/player/deployable_supplies.h"
#include "game/player/escorting_allies.h"
#include "game/player/offensive_grenades.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/player/sentry_gun_ability.h"
#include "game/player/shield_ability.h"
#include "game/weapons/weapon_base.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;

namespace {
class SupportTest : public BattleTest {
protected:
    SupportTest() : BattleTest("EmptyField") {}

    /// Creates a player with this perk and a rifle.
    void Enter(PerkType perk, int level = 0, int tier = 0, Equipment dedicated = Equipment::None)
    {
        GlobalData::ActivePerk = perk;
        PlayerDataManager::ActivePerk() = {perk, level, 0, tier};
        PlayerDataManager::SavedData().GetPerkEquipment(perk).DedicatedEquipment = dedicated;
        RoomClient::Main().SetPlayerProperties({{"PerkType", static_cast<int>(perk)},
                                                {"PerkLevel", static_cast<uint8_t>(level)},
                                                {"PerkTier", static_cast<uint8_t>(tier)},
                                                {"DedicatedEquipment", static_cast<int>(dedicated)}});
        NetworkObjects::Create("Player", {20, 0});
        Frames(10);
        Player().PickupWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_AK47));
        Advance(1);
    }
    static PlayerController& Player() { return *PlayerController::Instance(); }
    PerkAbilityBase& Ability()
    {
        PerkAbilityBase* found = nullptr;
        Player().Object().Each<PerkAbilityBase>([&](PerkAbilityBase& ability) {
            if (ability.Perk() == GlobalData::ActivePerk)
                found = &ability;
        });
        return *found;
    }
    template <class T>
    static std::vector<Ref<T>> All()
    {
        return Scenes::FindAll<T>();
    }
};
}

TEST_F(SupportTest, StocksGrowWithThePerkAndFillUpAgain)
{
    struct Case {
        PerkType Perk;
        int Level, Count;
        float Rest, Replenish;    // seconds
    };
    for (const auto& row :
         {Case{PerkType::Corpsman, 0, 4, 1, 40}, Case{PerkType::Corpsman, 50, 8, 1, 40}, Case{PerkType::Support, 50, 6, 0.375f, 20},
          Case{PerkType::Grenadier, 9, 2, 0.3f, 9.55f}, Case{PerkType::Grenadier, 50, 7, 0.3f, 7.5f}}) {
        Enter(row.Perk, row.Level);
        auto& ability = Ability();
        EXPECT_EQ(ability.Stock(), row.Count);
        ability.UsePerkAbility();
        ability.UsePerkAbility();
        EXPECT_EQ(ability.Stock(), row.Count - 1) << "the ability is still on cooldown";
        Advance(row.Rest + 0.05f);
        ability.UsePerkAbility();
        EXPECT_EQ(ability.Stock(), row.Count - 2);
        Advance(row.Replenish - row.Rest - 0.1f);
        EXPECT_EQ(ability.Stock(), row.Count - 2);
        Advance(row.Rest + 0.2f);
        EXPECT_EQ(ability.Stock(), row.Count);
        Player().Object().SetActive(false);
        Scenes::Load("EmptyField");
        Frames(3);
    }
}

TEST_F(SupportTest, AGrenadierWithoutAWeaponKeepsHisGrenades)
{
    Enter(PerkType::Grenadier);
    Player().DropCurrentWeapon();    // as before the match hands out the weapons
    const int had = Ability().Stock();
    Ability().UsePerkAbility();
    EXPECT_FALSE(Player().Supplies().IsThrowingGrenade());
    EXPECT_EQ(Ability().Stock(), had);
}

TEST_F(SupportTest, AMedkitGoesToWhoNeedsIt)
{
    Enter(PerkType::Corpsman);
    Player().Armor()->Initialize(100);
    Ability().UsePerkAbility();
    Advance(1.5f);
    ASSERT_EQ(All<Item::DeployableMedkit>().size(), 1u);
    auto& kit = All<Item::DeployableMedkit>()[0]->Object();
    Player().Teleport(kit.Position());
    Advance(0.2f);
    EXPECT_TRUE(kit.IsActive());
    Hurt(Player().Health(), 40);
    Frames(3);
    EXPECT_FALSE(kit.IsActive());
    EXPECT_GT(Player().Health().Value(), 80);
}

TEST_F(SupportTest, WhoHasLeftManyBoxesBehindStillThrowsTheNext)
{
    Enter(PerkType::Support, 50);
    for (int second = 0; second < 200; ++second) {
        Ability().UsePerkAbility();
        Advance(1);
    }
    Player().Teleport({35, 0});
    Advance(21);    // until the stock is full again
    Ability().UsePerkAbility();
    Advance(1);
    const auto boxes = All<Item::SupportAmmoBox>();
    EXPECT_TRUE(std::ranges::any_of(boxes, [](const auto& box) { return Player().GetDistance(box->Object().Position()) < 8; }));
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(SupportTest, OfTwoMedicBagsOnlyTheLaterStays)
{
    Enter(PerkType::FieldMedic, 50);
    Ability().UsePerkAbility();
    Advance(10.1f);
    Ability().UsePerkAbility();
    Advance(1);
    ASSERT_EQ(All<Item::MedicBag>().size(), 1u);
    auto& bag = *All<Item::MedicBag>()[0];
    EXPECT_LT(Player().GetDistance(bag.Object().Position()), bag.m_HealRange) << "the player who threw the bag must stand in its range";
    Hurt(Player().Health(), 70);
    const float hurt = Player().Health().Value();
    Advance(3);
    EXPECT_NEAR(Player().Health().Value(), std::min(hurt + 60, 100.0f), 0.1f);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(SupportTest, ASentryGunKeepsItsWoundsWhileItIsCarried)
{
    Enter(PerkType::Technician, 0, 0, Equipment::Weapon_SentryGun);
    auto& ability = *Player().Get<SentryGunAbility>();
    ability.UsePerkAbility();
    ASSERT_TRUE(ability.Unit());
    EXPECT_FLOAT_EQ(ability.Unit()->Health().Value(), 1000);
    Hurt(ability.Unit()->Health(), 600);
    ability.UsePerkAbility();
    EXPECT_TRUE(ability.SentryDeployed()) << "the ability is still on cooldown";
    Advance(2.1f);
    ability.UsePerkAbility();
    EXPECT_FALSE(ability.SentryDeployed());
    EXPECT_TRUE(All<StationaryVehicleCharacterController>().empty());
    Advance(2.1f);
    ability.UsePerkAbility();
    EXPECT_FLOAT_EQ(ability.Unit()->Health().Value(), 650);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(SupportTest, WhoIsRefusedASentryGunMayAskAgain)
{
    Enter(PerkType::Technician);    // no sentry gun is equipped
    auto& ability = *Player().Get<SentryGunAbility>();
    ability.UsePerkAbility();
    Frames(1);
    EXPECT_FALSE(ability.SentryDeployed());
}

TEST_F(SupportTest, ASentryGunFightsRepairsItselfAndIsMissed)
{
    Enter(PerkType::Technician, 50, 5, Equipment::Weapon_SentryGun);
    auto& ability = *Player().Get<SentryGunAbility>();
    ability.UsePerkAbility();
    auto& sentry = *ability.Unit();
    EXPECT_NEAR(sentry.CurrentWeapon()->m_Damage, 28.75f, 0.01f);
    auto& enemy = Spawn(UnitTeam::Enemy, 10);
    enemy.Health().Initialize(&enemy, 10000);
    Hurt(sentry.Health(), 500);
    Advance(3);
    EXPECT_LT(enemy.Health().Value(), 10000);
    EXPECT_NEAR(sentry.Health().Value(), 1650, 51);
    enemy.Health().Initialize(&enemy, 1);
    Advance(1);
    EXPECT_EQ(PlayerDataManager::SavedData().killedSentryGun, 1);
    Hurt(Player().Health(), 50);
    Hurt(sentry.Health(), 5000);
    Frames(2);
    EXPECT_FALSE(ability.SentryDeployed());
    EXPECT_FLOAT_EQ(Player().Health().Value(), 100);
    Advance(2.3f);
    EXPECT_TRUE(ability.IsOnCooldown());
    Advance(0.3f);
    EXPECT_FALSE(ability.IsOnCooldown());
    Advance(3);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(SupportTest, ASentryGunIsRepairedWhetherItsOwnerLivesOrNot)
{
    Enter(PerkType::Technician, 50, 0, Equipment::Weapon_SentryGun);
    auto& ability = *Player().Get<SentryGunAbility>();
    ability.UsePerkAbility();
    const Ref sentry = ability.Unit();
    Hurt(Player().Health(), 5000);
    Hurt(sentry->Health(), 500);
    const float hurt = sentry->Health().Value();
    Advance(3);
    EXPECT_GT(sentry->Health().Value(), hurt + 100);
}

TEST_F(SupportTest, ASentryGunFightsOnceItsParachuteHasLanded)
{
    auto& sentry = *InGameUnitManager::Instance().SpawnAlly("AllySentryGun", {15, 8}).Get<StationaryVehicleCharacterController>();
    sentry.GenerateEmbeddedWeapon();
    auto& drop = *sentry.Get<AirDrop>();
    drop.SetAirDrop();
    int landings = 0;
    drop.OnGrounded().Add([&](BaseCharacterController&) { ++landings; });
    auto& enemy = Spawn(UnitTeam::Enemy, 18);
    enemy.Health().Initialize(&enemy, 10000);
    Advance(3);
    EXPECT_TRUE(drop.AirDropping());
    EXPECT_EQ(enemy.Health().Value(), 10000);
    Advance(3);
    EXPECT_EQ(landings, 1);
    EXPECT_LT(enemy.Health().Value(), 10000);
}

/// The ally walks beside the officer, dies with the officer, and returns together with the officer.
TEST_F(SupportTest, AnEscortSharesTheLifeOfHisOfficer)
{
    Enter(PerkType::FieldOfficer, 30, 0, Equipment::Ally_Marksman);
    auto& ability = *Player().Get<EscortingAllies>();
    ASSERT_TRUE(ability.Unit());
    Ref ally = ability.Unit()->As<HumanoidFollowingCharacterController>();
    EXPECT_FLOAT_EQ(ally->Health().MaxValue(), 340);
    EXPECT_EQ(ally->StumbleResistance(), 30);
    EXPECT_EQ(ally->CurrentWeapon()->m_EquipmentType, Equipment::Weapon_SL8);
    EXPECT_NE(ally->CosmeticController()->CosmeticHat(), Equipment::None);
    EXPECT_FALSE(ability.Unit(1)) << "only players with the privilege have a second ally";

    Player().Teleport({35, 0});
    EXPECT_NEAR(ally->Object().Position().x, 35, 0.1f);
    Player().Object().SetPosition({25, 0});
    Advance(4);
    EXPECT_NEAR(ally->Object().Position().x, 27.5f, 2.6f);

    EXPECT_FLOAT_EQ(ally->m_PositionOffset, 2.5f);
    ability.UsePerkAbility();
    EXPECT_FLOAT_EQ(ally->m_PositionOffset, -2.5f);

    Hurt(ally->Health(), 5000);
    Frames(2);
    EXPECT_FALSE(ability.Unit());
    Advance(10.3f);
    EXPECT_FALSE(ability.Unit());
    Advance(0.5f);
    ASSERT_TRUE(ability.Unit());

    ally = ability.Unit()->As<HumanoidFollowingCharacterController>();
    EXPECT_FLOAT_EQ(ally->m_PositionOffset, -2.5f) << "the next ally stays on the side that the player has chosen";
    ability.UsePerkAbility();
    EXPECT_FLOAT_EQ(ally->m_PositionOffset, 2.5f);
    Hurt(Player().Health(), 5000);
    Frames(3);
    EXPECT_TRUE(ally->Health().Dead());
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(SupportTest, EachEscortCarriesWhatHisLevelGives)
{
    using enum Equipment;
    for (const auto kind :
         {Ally_Rifleman, Ally_Shotgunner, Ally_Marksman, Ally_Sniper, Ally_MachineGunner, Ally_CombatShotgunner, Ally_AntiMaterielSniper}) {
        Scenes::Load("EmptyField");
        Frames(3);
        Enter(PerkType::FieldOfficer, GameSettings::MaxPerkLevel, 0, kind);
        const auto& ally = *Player().Get<EscortingAllies>()->Unit()->As<HumanoidFollowingCharacterController>();
        EXPECT_TRUE(ally.CurrentWeapon()->IsAttached(Weapon::WeaponAttachmentType::LaserSightIR)) << EnumName(kind);
        EXPECT_GE(ally.CurrentWeapon()->GetPenetrationCount(), ally.CurrentWeapon()->m_PenetrationCount) << EnumName(kind);
    }
}

TEST_F(SupportTest, WhatALeavingPlayerHasPutUpFallsOnce)
{
    Enter(PerkType::Technician, 0, 0, Equipment::Weapon_HMGSentryGun);
    auto& ability = *Player().Get<SentryGunAbility>();
    ability.UsePerkAbility();
    const Ref sentry = ability.Unit();
    int deaths = 0;
    sentry->Health().OnDead().Add([&](Health&, int, Weapon::DamageType, float) { ++deaths; });
    Player().CleanupLeftPlayerFeatures(Player().ViewId());
    Player().CleanupLeftPlayerFeatures(Player().ViewId());
    EXPECT_TRUE(sentry->Health().Dead());
    EXPECT_EQ(deaths, 1);
}

/// Calls sent by another player must not create, heal or remove anything in this player's name.
TEST_F(SupportTest, StrangersMayNotCall)
{
    Enter(PerkType::Technician, 0, 0, Equipment::Weapon_SentryGun);
    const int stranger = Player().OwnerNumber() + 7;
    const auto call = [&](std::string_view name, const ValueList& arguments) {
        NetworkComponent::Dispatch(Player().Object(), {name, arguments, stranger});
    };
    call("DeployMedkit", {1e6f});
    call("DeployMedicBag", {1e6f});
    call("DeployAmmoBox", {0.0f});
    call("CreateSentryGunFromMaster", {static_cast<int>(Equipment::Weapon_SentryGun), 0.0f});
    call("SpawnEscortingAlly", {0.3f});
    EXPECT_TRUE(All<Item::DeployableMedkit>().empty() && All<Item::MedicBag>().empty() && All<Item::SupportAmmoBox>().empty());
    EXPECT_TRUE(All<StationaryVehicleCharacterController>().empty() && All<HumanoidFollowingCharacterController>().empty());
    Player().Get<SentryGunAbility>()->UsePerkAbility();
    const Ref sentry = Player().Get<SentryGunAbility>()->Unit();
    call("TakeSentryGunFromMaster", {sentry->ViewId()});
    EXPECT_TRUE(sentry->Object().IsActive());
}

TEST_F(SupportTest, TheShieldIsSeenWhileItsCarrierLives)
{
    Enter(PerkType::Shield, 0, 0, Equipment::Shield_BallisticShield);
    const auto& inHand = *Player().m_BallisticShield;
    const auto& slung = *Player().m_HolsteredBallisticShield;
    EXPECT_TRUE(inHand.IsActive() && !slung.IsActive());
    EXPECT_GT(inHand.Get<Sprite>()->Picture().Bounds().Size().y, 0.5f);
    Player().Supplies().StartThrow(Equipment::Grenade_Frag, {1, 0}, 1, 1);
    Frames(2);
    EXPECT_TRUE(!inHand.IsActive() && slung.IsActive()) << "the player throws with the arm that holds the shield";
    Advance(1);
    EXPECT_TRUE(inHand.IsActive() && !slung.IsActive());
    Hurt(Player().Health(), 5000);
    Frames(2);
    EXPECT_FALSE(inHand.IsActive());
}

TEST_F(SupportTest, TheStunShieldFlashesOnceAndRests)
{
    Enter(PerkType::Shield, 0, 0, Equipment::Shield_StunShield);
    auto& enemy = Spawn(UnitTeam::Enemy, 22);
    Frames(2);
    Ability().UsePerkAbility();
    EXPECT_TRUE(enemy.Stunned());
    Advance(4);
    EXPECT_TRUE(enemy.Stunned());
    Ability().UsePerkAbility();
    Advance(0.3f);
    EXPECT_FALSE(enemy.Stunned());
    EXPECT_TRUE(Ability().IsOnCooldown());
}

TEST_F(SupportTest, RecoveryWaitsForAPlayerNearby)
{
    Enter(PerkType::Rifleman);
    auto& ally = Spawn(UnitTeam::Ally, 21);
    Hurt(ally.Health(), 50);
    const auto heal = ally.Object().Add<AutoHeal>();
    heal->m_Amount = 10;
    heal->m_OnlyWhenNearByThePlayer = true;
    Advance(2.1f);
    EXPECT_FLOAT_EQ(ally.Health().Value(), 70);
    Player().Teleport({30, 0});
    Advance(3);
    EXPECT_FLOAT_EQ(ally.Health().Value(), 70);
    Player().Teleport({20, 0});
    Advance(4);
    EXPECT_FLOAT_EQ(ally.Health().Value(), 100);
}
