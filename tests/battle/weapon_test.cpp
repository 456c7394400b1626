#include "engine/physics/layers.h"
#include "engine/physics/physics.h"
#include "engine/room/network_objects.h"
#include "engine/sound/audio_source.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/equipment/item_table.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/weapons/attachment.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"
#include "game/weapons/weapon_table.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;
using Weapon::WeaponBase;

namespace {
class WeaponTest : public BattleTest {
protected:
    /// Returns the weapon of a new computer-controlled soldier, as a weapon of the given type.
    WeaponBase& CreateHeldWeapon(Weapon::WeaponType type)
    {
        auto& weapon = *Spawn(UnitTeam::Ally, 5, Equipment::Weapon_MK18).CurrentWeapon();
        weapon.m_WeaponType = type;
        return weapon;
    }
    void SetUp() override { GlobalData::Difficulty = Difficulty::Easy; }
};
}

TEST_F(WeaponTest, DifficultyHandicapsComputerControlledShooters)
{
    auto& revolver = CreateHeldWeapon(Weapon::WeaponType::Revolver);
    revolver.m_Damage = 40;
    auto& pistol = CreateHeldWeapon(Weapon::WeaponType::Pistol);
    pistol.m_FireRate = 0.4f;
    pistol.m_Accuracy = 0.5f;
    struct Case {
        Difficulty Level;
        float Damage, FireRate;
    };
    for (const auto& [level, damage, rate] :
         {Case{Difficulty::Easy, 10, 0.8f}, Case{Difficulty::Normal, 20, 0.6f}, Case{Difficulty::Hard, 40, 0.4f}}) {
        GlobalData::Difficulty = level;
        EXPECT_FLOAT_EQ(revolver.GetDamage(), damage);
        EXPECT_FLOAT_EQ(pistol.GetFireRate(), rate);
    }
    GlobalData::Difficulty = Difficulty::Easy;
    EXPECT_FLOAT_EQ(pistol.GetAccuracy(), 0.6f);
    pistol.m_Accuracy = 0.7f;
    EXPECT_FLOAT_EQ(pistol.GetAccuracy(), 0.75f);
    pistol.m_ReloadTime = 0.05f;
    EXPECT_FLOAT_EQ(pistol.GetReloadTime(), 0.1f);
}

TEST_F(WeaponTest, AGiantReachesWhoStandsAtHisFeet)
{
    auto& giant = Spawn(UnitTeam::Enemy, 10, Equipment::Weapon_Zombie);
    giant.Scale(2);
    Frames(2);
    for (const float distance : {0.2f, 1.0f, 2.0f}) {
        auto& health = Spawn(UnitTeam::Ally, 10 + distance).Health();
        Frames(2);
        const float before = health.Value();
        giant.CurrentWeapon()->ResetFireLock();
        giant.CurrentWeapon()->Fire();
        EXPECT_LT(health.Value(), before) << distance;
        health.Kill();
    }
}

TEST_F(WeaponTest, WhoStandsAgainstTheBarrelIsHit)
{
    for (const auto gun : {Equipment::Weapon_Glock17, Equipment::Weapon_M500, Equipment::Weapon_M82}) {
        auto& shooter = Spawn(UnitTeam::Ally, 10, gun);
        shooter.CurrentWeapon()->m_Accuracy = 0;
        auto& health = Spawn(UnitTeam::Enemy, 10.6f).Health();
        Frames(30);
        const float before = health.Value();
        shooter.CurrentWeapon()->ResetFireLock();
        shooter.CurrentWeapon()->Fire();
        Frames(2);
        EXPECT_LT(health.Value(), before) << EnumName(gun);
        health.Kill();
        shooter.Health().Kill();
    }
}

TEST_F(WeaponTest, NoLevelShotMissesASoldierBetweenHeadAndFeet)
{
    Spawn(UnitTeam::Enemy, 20, Equipment::Weapon_AK47);
    Frames(60);
    for (float height = 0.1f; height < 1.75f; height += 0.01f) {
        EXPECT_TRUE(Physics::Ray({18, height}, {1, 0}, 4, Layers::Mask("Enemy"))) << height;
        EXPECT_TRUE(Physics::Ray({22, height}, {-1, 0}, 4, Layers::Mask("Enemy"))) << height;
    }
}

TEST_F(WeaponTest, ADartHealsTheFriendAheadAndNotWhoFiresIt)
{
    for (const float distance : {0.6f, 3.0f}) {
        auto& medic = Spawn(UnitTeam::Ally, 10, Equipment::Weapon_M17HDP);
        medic.CurrentWeapon()->m_Accuracy = 0;
        auto& friendly = Spawn(UnitTeam::Ally, 10 + distance).Health();
        Frames(30);
        friendly.TakeDamage({.Damage = friendly.MaxValue() / 2});
        const float before = friendly.Value();
        medic.CurrentWeapon()->ResetFireLock();
        medic.CurrentWeapon()->Fire();
        Frames(2);
        EXPECT_GT(friendly.Value(), before) << distance;
        friendly.Kill();
        medic.Health().Kill();
    }
}

TEST_F(WeaponTest, AMagazineReloadMovesRoundsAndLosesNone)
{
    struct Case {
        int InClip, Reserve, ClipAfter, ReserveAfter;
    };
    auto& weapon = CreateHeldWeapon(Weapon::WeaponType::AssaultRifle);
    weapon.m_ClipSize = 30;
    for (const auto& [inClip, reserve, clipAfter, reserveAfter] : {Case{28, 1, 29, 0}, Case{10, 100, 30, 80}, Case{0, 0, 0, 0}}) {
        weapon.m_CurrentAmmoInClip = inClip;
        weapon.m_CurrentAmmo = reserve;
        weapon.Reload();
        Advance(weapon.GetReloadTime() + 0.1f);
        EXPECT_EQ(weapon.m_CurrentAmmoInClip, clipAfter);
        EXPECT_EQ(weapon.m_CurrentAmmo, reserveAfter);
        EXPECT_FALSE(weapon.m_Reloading);
    }
}

TEST_F(WeaponTest, AShotGoesThroughARowAndWeakensOnTheWay)
{
    auto& shooter = Spawn(UnitTeam::Ally, 5, Equipment::Weapon_MK18);
    shooter.m_AllowAIAttackPenetration = true;
    GlobalData::Difficulty = Difficulty::Hard;    // on Hard, the weapons of computer-controlled soldiers have their full values
    auto& weapon = *shooter.CurrentWeapon();
    weapon.m_WeaponType = Weapon::WeaponType::AssaultRifle;
    weapon.m_Damage = 16;
    weapon.m_Accuracy = 0;
    weapon.m_Range = 20;
    weapon.m_PenetrationCount = 2;
    weapon.m_PenetrationDamageFalloff = 0.5f;
    std::vector<Ref<Health>> row;
    for (const float x : {7.0f, 8.0f, 9.0f, 10.0f})
        row.emplace_back(Spawn(UnitTeam::Enemy, x).Health());
    for (const auto& health : row)
        health->Initialize(health->CharacterController(), 1000);
    Frames(30);
    weapon.Fire();
    Frames(2);
    const float first = 1000 - row[0]->Value();
    EXPECT_GT(first, 0);
    EXPECT_FLOAT_EQ(1000 - row[1]->Value(), first / 2);
    EXPECT_FLOAT_EQ(1000 - row[2]->Value(), first / 4);
    EXPECT_FLOAT_EQ(row[3]->Value(), 1000);
}

TEST_F(WeaponTest, EveryWeaponOfTheTableFiresReloadsAndGoesBackToItsPool)
{
    auto& shooter = Spawn(UnitTeam::Ally, 5);
    auto& target = Spawn(UnitTeam::Enemy, 9);
    const int errors = Log::ErrorCount();
    for (const auto& row : Weapon::WeaponTable::Instance().Rows()) {
        if (row.m_Embedded || !row.m_CanPickup)
            continue;
        target.Health().Initialize(&target, 1e6f);
        auto& weapon = shooter.GenerateWeapon(row.m_EquipmentType);
        Frames(2);
        weapon.Fire();
        Frames(4);
        weapon.m_CurrentAmmoInClip = 0;
        weapon.Reload();
        Frames(2);
        shooter.DropCurrentWeapon();
        weapon.DestroyImmediate();
        EXPECT_FALSE(weapon.Object().IsActive()) << row.m_WeaponName;
        EXPECT_EQ(Log::ErrorCount(), errors) << row.m_WeaponName;
        if (Log::ErrorCount() != errors)
            break;
    }
}

TEST_F(WeaponTest, WhatWasTakenAwayInAHandFallsToTheGroundInItsNextLife)
{
    const Ref held = *Spawn(UnitTeam::Ally, 5, Equipment::Weapon_M79).CurrentWeapon();
    held->DestroyImmediate();
    auto& found = WeaponBase::Create(Equipment::Weapon_M79, {20, 2});
    ASSERT_EQ(&found, held.Get());
    Advance(2);
    EXPECT_LT(found.Object().Position().y, 0.5f);
}

TEST_F(WeaponTest, AnEmptyLauncherIsLoadedInItsNextLife)
{
    const Ref fired = *Spawn(UnitTeam::Ally, 5, Equipment::Weapon_RPG7).CurrentWeapon();
    const auto rocket = fired->Object().Find("Sprite/Magazine");
    fired->Fire();
    EXPECT_FALSE(rocket->IsSelfActive());
    fired->DestroyImmediate();
    ASSERT_EQ(&WeaponBase::Create(Equipment::Weapon_RPG7), fired.Get());
    EXPECT_TRUE(rocket->IsSelfActive());
}

TEST_F(WeaponTest, ARoarEndsWithTheTriggerAndLeavesNoOtherSoundLooping)
{
    auto& weapon = *Spawn(UnitTeam::Ally, 5, Equipment::Weapon_Minigun).CurrentWeapon();
    ASSERT_TRUE(weapon.m_PlayContinuousFireSound);
    const auto count = [&](auto test) { return std::ranges::count_if(weapon.Object().AllInChildren<AudioSource>(), test); };
    const auto roars = [](const auto& source) { return source->Loops() && source->IsPlaying(); };
    weapon.Effects().SetContinuousFire(true);
    EXPECT_EQ(count(roars), 1);
    weapon.Effects().SetContinuousFire(false);
    for (int i = 0; i < 4; ++i)
        weapon.Effects().Play(weapon.m_MagInSound);
    EXPECT_EQ(count(roars), 0);
}

TEST_F(WeaponTest, AGunnersShotsGoThroughAsHisWeaponSays)
{
    auto& gunner = *InGameUnitManager::Instance().SpawnEnemy("EnemyStationary", {20, 0}).Get<HumanoidStationaryCharacterController>();
    auto& weapon = gunner.GenerateWeapon(Equipment::Weapon_MK18);
    weapon.m_PenetrationCount = 2;
    EXPECT_EQ(weapon.GetPenetrationCount(), 2);
    auto& soldiers = *Spawn(UnitTeam::Enemy, 25, Equipment::Weapon_MK18).CurrentWeapon();
    soldiers.m_PenetrationCount = 2;
    EXPECT_EQ(soldiers.GetPenetrationCount(), 0);
}

TEST_F(WeaponTest, EveryGadgetFitsTheWeaponsThatItIsSoldFor)
{
    for (const auto& item : Items()) {
        if (item.Kind == ItemKind::WeaponGadget)
            EXPECT_TRUE(Weapon::AttachmentOf(item.Value)) << item.Name;
        if (item.Gadgets.empty())
            continue;
        auto& weapon = *Create(item.Name).Get<WeaponBase>();
        for (const auto gadget : item.Gadgets) {
            weapon.SetAttachmentByEquipment(gadget, true);
            EXPECT_TRUE(weapon.IsAttached(*Weapon::AttachmentOf(gadget))) << item.Name << " " << EnumName(gadget);
        }
        weapon.Object().Destroy();
        Frames(1);
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(WeaponTest, ALauncherBelowTheBarrelBelongsToItsHost)
{
    auto& shooter = Spawn(UnitTeam::Ally, 5, Equipment::Weapon_M4A1);
    auto& host = *shooter.CurrentWeapon();
    host.SetAttachmentByEquipment(Equipment::WeaponGadget_UnderBarrelM203, false);
    ASSERT_TRUE(host.m_SubWeapon);
    auto& launcher = *host.m_SubWeapon;
    EXPECT_EQ(launcher.Owner(), host.Owner());
    EXPECT_EQ(&launcher.ShootPoint(), &host.ShootPoint());
    shooter.FireCurrentGadgetWeapon();
    Frames(2);
    EXPECT_EQ(launcher.m_CurrentAmmoInClip, launcher.GetClipSize() - 1);
    const auto barrel = host.Object().Find("Sprite/Gadgets/WeaponGadget_UnderBarrelM203/Sprite/Barrel");
    ASSERT_TRUE(barrel);
    const Vec2 closed = barrel->LocalPosition();
    launcher.Effects().OnCylinderOpened();
    Advance(0.2f);
    EXPECT_NE(barrel->LocalPosition(), closed) << "the barrel opens for the reload";
    host.DestroyImmediate();
    EXPECT_FALSE(launcher.Object().IsActive());
    EXPECT_EQ(Log::ErrorCount(), 0);
}

/// Perk, ammunition type and upgrades change the values of the player's own weapon.
TEST_F(WeaponTest, ThePlayersWeaponCountsPerkAmmunitionAndUpgrades)
{
    GlobalData::ActivePerk = PerkType::Support;
    PlayerDataManager::ActivePerk().level = 10;
    auto& data = PlayerDataManager::SavedData();
    for (int i = 0; i < 3; ++i)
        data.IncreaseWeaponUpgradeLevel(Equipment::Weapon_MK18, WeaponUpgradeType::Damage);
    Scenes::Load("EmptyField");
    Frames(2);
    auto& player = InGameUnitManager::Instance().SpawnUnit("Player", {5, 0});
    player.ForceInitialize();
    auto& weapon = *NetworkObjects::Create("MK18").Get<WeaponBase>();
    const float upgraded = weapon.m_Damage * 1.15f;
    player.PickupWeapon(weapon);
    ASSERT_TRUE(weapon.IsOwnedByLocalPlayer());
    EXPECT_NEAR(weapon.GetDamage(), upgraded, 1e-4f);

    weapon.m_MaxAmmo = 100;
    EXPECT_EQ(weapon.GetMaxAmmo(), 200);    // the perk doubles the ammo
    weapon.AttachAttachment(Weapon::WeaponAttachmentType::AmmoPlusP);
    EXPECT_EQ(weapon.GetMaxAmmo(), 180);
    PlayerController::Instance()->m_Kit.Perk.perkType = PerkType::Rifleman;
    EXPECT_EQ(weapon.GetMaxAmmo(), 100);

    auto& heavy = *Create("Weapon_M1919").Get<WeaponBase>();
    player.PickupWeapon(heavy);
    heavy.AttachAttachment(Weapon::WeaponAttachmentType::AmmoRifleExplosive);
    heavy.m_PenetrationCount = 2;
    heavy.m_StoppingPower = 30;
    EXPECT_EQ(heavy.GetPenetrationCount(), 12);
    EXPECT_EQ(heavy.GetStoppingPower(), 100);
    heavy.m_PenetrationCount = -1;
    EXPECT_EQ(heavy.GetPenetrationCount(), 0);
}

TEST_F(WeaponTest, APerkStopsAsManyAsItPromises)
{
    Scenes::Load("EmptyField");
    Frames(2);
    InGameUnitManager::Instance().SpawnUnit("Player", {5, 0}).ForceInitialize();
    auto& player = *PlayerController::Instance();
    auto& pistol = *Create("Weapon_Glock17").Get<WeaponBase>();
    player.PickupWeapon(pistol);
    auto& perk = player.m_Kit.Perk;
    perk = {.perkType = PerkType::Rifleman, .level = 50};
    const int plain = pistol.GetStoppingPower();
    perk.perkType = PerkType::Shield;
    EXPECT_EQ(pistol.GetStoppingPower(), plain + 20);
    perk.perkType = PerkType::Corpsman;
    EXPECT_EQ(pistol.GetStoppingPower(), plain + 15);
}

TEST_F(WeaponTest, WhoFallsWhileHeReloadsLeavesAWholeWeapon)
{
    auto& soldier = Spawn(UnitTeam::Enemy, 20, Equipment::Weapon_AK47);
    Frames(30);
    auto& weapon = *soldier.CurrentWeapon();
    const auto& magazine = weapon.Object().Child("Sprite/Magazine");
    weapon.m_CurrentAmmoInClip = 0;
    weapon.Reload();
    Advance(weapon.GetReloadTime() / 2);
    EXPECT_FALSE(magazine.IsActive());
    Hurt(soldier.Health(), 1000);
    EXPECT_FALSE(weapon.Owner());
    EXPECT_TRUE(magazine.IsActive());
}
