#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "game/characters/character_ui.h"
#include "game/kinds/items.h"
#include "game/player/emotes.h"
#include "game/player/player_supplies.h"
#include "game/player/take_down.h"
#include "game/scenery/interactable.h"
#include "game/scenery/teleport_door.h"
#include "tests/player/match_test.h"

using namespace Korvane;

namespace {
class Crate : public Interaction::Interactable {
public:
    int m_Opened = 0, m_Rattled = 0;
    bool m_Locked = false;
    std::string InteractMessage() const override { return "Open " + std::to_string(m_Opened); }

private:
    bool CanInteract() const override { return !m_Locked; }
    void OnInteract() override { ++m_Opened; }
    void OnInteractFailure() override { ++m_Rattled; }
};
const Template CrateTemplate("UsableCrate", [](SceneObject& crate) {
    crate.SetLayer(Layers::Index("Zone"));
    crate.Add<BoxCollider>(Vec2{2, 2}, Vec2{0, 1}, ColliderKind::Trigger);
    crate.Add<Crate>();
});

/// A guard who can be taken down, and remembers by whom.
class Guard : public Component, public ITakeDownable {
public:
    int m_Attacker = 0;
    bool m_IsAlert = false;
    bool CanTakeDown() const override { return m_Attacker == 0 && !m_IsAlert; }
    void TakeDown(int attackerViewID, bool) override { m_Attacker = attackerViewID; }
};
const Template GuardTemplate("DrowsyGuard", [](SceneObject& guard) {
    guard.SetLayer(Layers::Index("TakeDown"));
    guard.Add<Body>()->SetKinematic(true);
    guard.Add<BoxCollider>(Vec2{0.5f, 1.8f}, Vec2{0, 0.9f}, ColliderKind::Figure);
    guard.Add<Guard>();
});

class ActionsTest : public MatchTest {
protected:
    static Crate& AddCrate(float x) { return *Create("UsableCrate", {.Position = {x, 0}, .Rotation = {}}).Get<Crate>(); }
    static bool IsOffered() { return InGameUIManager::Instance().m_InteractButton->Object().IsActive(); }
    static std::string Offer() { return InGameUIManager::Instance().m_InteractButton->Caption()->Text(); }
};
}

TEST_F(ActionsTest, TheModesNumbersArriveWithEachLife)
{
    Data().GetPerkEquipment(*GlobalData::ActivePerk).Grenade = Equipment::Grenade_Frag;
    for (int life = 0; life < 2; ++life) {
        if (life > 0)
            Player().Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0));
        EXPECT_FLOAT_EQ(Player().Health().MaxValue(), 100);
        EXPECT_FLOAT_EQ(Player().m_MoveSpeed, 0.4f);
        EXPECT_EQ(Rifle().m_EquipmentType, Equipment::Weapon_AK47);
        EXPECT_NE(Player().AltWeapon(), nullptr);
        EXPECT_EQ(Player().Supplies().HealItems().size(), 6u);    // bandages
        // The hand can show cartridges again when the next weapon is reloaded.
        EXPECT_TRUE(Player().m_RightHandReloadItemsTransform->IsActive());
        Player().RemoveInvulnerability();
        Hurt(500);
        Frames(2);
        EXPECT_EQ(Player().CurrentWeapon(), nullptr);
    }
    Player().Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0));
    EXPECT_EQ(Player().Supplies().Grenades().size(), 2u);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(ActionsTest, HeUsesTheNearestThingInReach)
{
    auto& near = AddCrate(20.2f);
    auto& far = AddCrate(19);
    Frames(3);
    EXPECT_TRUE(IsOffered());
    Tap(Key::E);
    EXPECT_EQ(near.m_Opened, 1);
    Frames(1);
    EXPECT_EQ(Offer(), "Open 1");    // the text of the thing that is used next, with its new state
    near.m_Locked = true;
    Tap(Key::E);
    EXPECT_EQ(near.m_Opened, 1);
    EXPECT_EQ(near.m_Rattled, 1);

    near.Object().Destroy();    // as when another player has taken it
    Frames(2);
    EXPECT_EQ(Offer(), "Open 0");
    Tap(Key::E);
    EXPECT_EQ(far.m_Opened, 1);
    Hold({Key::D}, 1);
    EXPECT_FALSE(IsOffered());
    Tap(Key::E);
    EXPECT_EQ(far.m_Opened, 1);
}

TEST_F(ActionsTest, ADoorLeadsToItsPartnerAndNotStraightBack)
{
    const auto addDoor = [](float x) {
        auto& door = CreateObject("Door");
        door.SetPosition({x, 0});
        return door.Add<TeleportDoor>();
    };
    const auto near = addDoor(24), far = addDoor(35);
    near->m_DestinationDoor = far;
    far->m_DestinationDoor = near;
    const auto stepTo = [this](float x) {
        Player().Object().SetPosition({x, 0});
        Frames(2);
        return Player().Object().Position().x;
    };
    EXPECT_NEAR(stepTo(24), 35, 0.1f);
    Advance(far->m_ReusingTime + 1);
    EXPECT_NEAR(Player().Object().Position().x, 35, 0.1f) << "the door must not work again before the player has left it";
    stepTo(37);
    EXPECT_NEAR(stepTo(35), 24, 0.1f);
}

TEST_F(ActionsTest, AGestureEndsWithHisNextAction)
{
    Player().Get<Emotes>()->Play();
    EXPECT_FALSE(Player().Get<Emotes>()->IsPlaying() || Player().Get<Emotes>()->IsLocked());    // no gesture is equipped
    Data().GetPerkEquipment(*GlobalData::ActivePerk).Emotes = Equipment::Emotes_Salute;
    BeginAnew();
    auto& emotes = *Player().Get<Emotes>();
    Tap(Key::B);
    EXPECT_TRUE(emotes.IsPlaying());
    const int rounds = Rifle().m_CurrentAmmoInClip;
    Tap(Key::L);
    EXPECT_FALSE(emotes.IsPlaying());
    EXPECT_LT(Rifle().m_CurrentAmmoInClip, rounds);
    Tap(Key::B);
    EXPECT_FALSE(emotes.IsPlaying());    // too soon after the last gesture
    Advance(4);
    Tap(Key::B);
    EXPECT_TRUE(emotes.IsPlaying());
    Advance(3);
    EXPECT_FALSE(emotes.IsPlaying());
}

TEST_F(ActionsTest, AGuardBeforeHimIsTakenDownInSilence)
{
    auto& guard = *Create("DrowsyGuard", {.Position = {21, 0}, .Rotation = {}}).Get<Guard>();
    const auto& button = InGameUIManager::Instance().m_TakeDownButton->Object();
    guard.m_IsAlert = true;
    Frames(3);
    EXPECT_FALSE(button.IsActive());
    guard.m_IsAlert = false;    // while the player stands behind the guard
    Frames(1);
    EXPECT_TRUE(button.IsActive());
    Tap(Key::V);
    EXPECT_EQ(guard.m_Attacker, Player().ViewId());
    const float place = Player().Object().Position().x;
    const int rounds = Rifle().m_CurrentAmmoInClip;
    Hold({Key::D, Key::L}, 1);    // neither walks nor shoots during the take-down
    EXPECT_NEAR(Player().Object().Position().x, place, 0.05f);
    EXPECT_EQ(Rifle().m_CurrentAmmoInClip, rounds);
    Advance(1);
    Tap(Key::L);
    EXPECT_LT(Rifle().m_CurrentAmmoInClip, rounds);
}

TEST_F(ActionsTest, WhoTakesAGuardDownDoesNothingElseMeanwhile)
{
    Data().GetPerkEquipment(*GlobalData::ActivePerk).Emotes = Equipment::Emotes_Salute;
    const auto motions = []() -> const Animator& { return Player().HumanoidAnimationController().Animator(); };
    const std::function<void()> before[] = {
        [this] {    // a leap
            Tap(Key::D);
            Tap(Key::D);
            EXPECT_TRUE(Player().Leaping());
        },
        [this] {    // a gesture
            Tap(Key::B);
            Advance(2.5f);
        },
        [this] {    // a reload, round by round
            auto& shotgun = Weapon::WeaponBase::Create(Equipment::Weapon_M870);
            shotgun.m_CurrentAmmoInClip = 1;
            Player().ReplaceWeapon(shotgun);
            Advance(1);
            Tap(Key::R);
        },
    };
    for (const auto& begin : before) {
        BeginAnew();
        Create("DrowsyGuard", {.Position = {21, 0}, .Rotation = {}});
        Frames(3);
        begin();
        Tap(Key::V);
        const float place = Player().Object().Position().x;
        Advance(1);
        Tap(Key::B);
        Advance(0.6f);
        EXPECT_TRUE(motions().IsIn("TakeDown"));
        Advance(1);
        EXPECT_FALSE(motions().IsIn("TakeDown"));
        EXPECT_NEAR(Player().Object().Position().x, place, 0.5f);
    }
}

TEST_F(ActionsTest, TheLauncherBelowHisBarrelStopsTheReloadOfTheRifle)
{
    auto& rifle = Weapon::WeaponBase::Create(Equipment::Weapon_M4A1);
    rifle.SetAttachmentByEquipment(Equipment::WeaponGadget_UnderBarrelM203, false);
    Player().ReplaceWeapon(rifle);
    Advance(1);
    auto& launcher = *rifle.m_SubWeapon;
    const int grenades = launcher.m_CurrentAmmoInClip;
    Tap(Key::L);
    Advance(0.5f);
    Tap(Key::R);
    EXPECT_TRUE(rifle.m_Reloading);
    Tap(Key::K);
    EXPECT_FALSE(rifle.m_Reloading);
    EXPECT_EQ(launcher.m_CurrentAmmoInClip, grenades - 1);
    Tap(Key::R);
    EXPECT_TRUE(rifle.m_Reloading);    // first the rifle is reloaded ...
    Advance(rifle.GetReloadTime() + 0.2f);
    Tap(Key::R);
    EXPECT_TRUE(launcher.m_Reloading && !rifle.m_Reloading);    // ... then the launcher below its barrel
}

TEST_F(ActionsTest, AnEmptyLauncherWaitsUntilTheRifleAboveItIsLoaded)
{
    auto& rifle = Weapon::WeaponBase::Create(Equipment::Weapon_M4A1);
    rifle.SetAttachmentByEquipment(Equipment::WeaponGadget_UnderBarrelM203, false);
    Player().ReplaceWeapon(rifle);
    Advance(1);
    Tap(Key::L);
    rifle.m_SubWeapon->m_CurrentAmmoInClip = 0;
    Advance(0.3f);
    Tap(Key::K);    // the launcher is empty, and would be reloaded by itself after half a second
    Tap(Key::R);
    Advance(0.7f);
    EXPECT_TRUE(rifle.m_Reloading && !rifle.m_SubWeapon->m_Reloading);
    Advance(rifle.GetReloadTime());
    EXPECT_TRUE(rifle.Object().Child("Sprite/Magazine").IsActive());
    Tap(Key::K);
    Advance(0.6f);
    EXPECT_TRUE(rifle.m_SubWeapon->m_Reloading);
}

TEST_F(ActionsTest, AWeaponThatIsPutAwayWhileItIsLoadedLeavesHisHandsAlone)
{
    auto& shotgun = Weapon::WeaponBase::Create(Equipment::Weapon_M870);
    shotgun.m_CurrentAmmoInClip = 1;
    Player().ReplaceWeapon(shotgun);
    Advance(1);
    Tap(Key::R);
    Advance(shotgun.GetReloadTime() / 2);
    EXPECT_TRUE(shotgun.m_Reloading);
    Tap(Key::Q);
    ASSERT_EQ(Player().AltWeapon(), &shotgun);
    for (int i = 0; i < 120; ++i) {
        Frames(1);
        ASSERT_FALSE(Player().HumanoidAnimationController().Animator().IsIn("ReloadShotgunAmmoInsertEnd"));
        ASSERT_EQ(shotgun.m_CurrentAmmoInClip, 2);
    }
}

TEST_F(ActionsTest, WhoGetsANewWeaponWhileLoadingSeesNothingLoad)
{
    Rifle().m_CurrentAmmoInClip = 1;
    Tap(Key::R);
    EXPECT_TRUE(Player().CharacterUI().m_ReloadProgress->IsVisible());
    Player().ReplaceWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_AK47));
    EXPECT_FALSE(Player().CharacterUI().m_ReloadProgress->IsVisible());
}

TEST_F(ActionsTest, AnEmptyWeaponIsFilledOnceFromTheBackupPackAndThenChanged)
{
    Data().itemBackupAmmoPack = true;
    Player().RenewKit();
    const Ref rifle = Rifle();
    rifle->m_CurrentAmmo = 0;
    rifle->m_CurrentAmmoInClip = 1;
    Tap(Key::L);
    EXPECT_TRUE(rifle->m_Reloading);
    EXPECT_EQ(rifle->m_CurrentAmmo, rifle->GetMaxAmmo() / 2);
    Advance(rifle->GetReloadTime() + 0.2f);
    rifle->m_CurrentAmmo = 0;
    rifle->m_CurrentAmmoInClip = 1;
    Tap(Key::L);
    EXPECT_EQ(Player().AltWeapon(), rifle.Get());
}

TEST_F(ActionsTest, TheBackupPackFillsARifleAlsoWhileTheLauncherBelowItIsLoaded)
{
    Data().itemBackupAmmoPack = true;
    Player().RenewKit();
    auto& rifle = Weapon::WeaponBase::Create(Equipment::Weapon_M4A1);
    rifle.SetAttachmentByEquipment(Equipment::WeaponGadget_UnderBarrelM203, false);
    Player().ReplaceWeapon(rifle);
    Advance(1);
    rifle.m_CurrentAmmo = 0;
    rifle.m_CurrentAmmoInClip = 1;
    rifle.m_SubWeapon->m_CurrentAmmoInClip = 0;
    rifle.m_SubWeapon->Reload();
    Tap(Key::L);
    EXPECT_TRUE(rifle.m_Reloading && !rifle.m_SubWeapon->m_Reloading);
}

TEST_F(ActionsTest, WhoSearchesTheDeadFindsARoundForEveryWeapon)
{
    Player().m_Kit.Skills = {{Skill::Scavenger, 100}};
    Rifle().m_PickupAmmo = 2;    // as small as for a launcher
    Rifle().m_CurrentAmmo = 5;
    auto& enemy = InGameUnitManager::Instance().SpawnEnemy("Enemy", {23, 0});
    enemy.Health().Kill();
    InGameManager::Instance().OnKilledEnemy().Raise(Player().ViewId(), Rifle().ViewId(), Weapon::WeaponType::AssaultRifle,
                                                    {enemy.ViewId()});
    Frames(2);
    EXPECT_EQ(Rifle().m_CurrentAmmo, 6);
}

TEST_F(ActionsTest, HisWeaponFiresAsFastOnEveryScreen)
{
    constexpr int seconds = 10;
    for (const auto gun : {Equipment::Weapon_AK47, Equipment::Weapon_Mac10, Equipment::Weapon_Vulcan, Equipment::Weapon_AN94}) {
        for (const int framesPerSecond : {60, 75, 144}) {
            auto& weapon = Weapon::WeaponBase::Create(gun);
            weapon.m_CurrentAmmoInClip = 1000;
            Player().ReplaceWeapon(weapon);
            Advance(1);
            Push(Key::L, true);
            for (int frame = 0; frame < seconds * framesPerSecond; ++frame)
                Loop::RunFrame(1 / static_cast<float>(framesPerSecond));
            Push(Key::L, false);
            Frames(2);
            const int atOnce = weapon.m_WeaponFireType == Weapon::WeaponFireType::Burst ? weapon.m_BurstFireCount : 1;
            const float pause = weapon.GetFireRate() + static_cast<float>(atOnce - 1) * weapon.m_BurstFireRate;
            EXPECT_NEAR(static_cast<float>(1000 - weapon.m_CurrentAmmoInClip), static_cast<float>(seconds * atOnce) / pause, 2)
                << EnumName(gun) << " at " << framesPerSecond;
        }
    }
}

TEST_F(ActionsTest, WhatAModeGivesAWeaponCountsForLaunchersAndEmptyOnes)
{
    auto& enemy = InGameUnitManager::Instance().SpawnEnemy("Enemy", {26, 0});
    enemy.m_Active = false;
    const auto hurt = [&](Equipment gun, float multiplier) {
        auto& weapon = Weapon::WeaponBase::Create(gun);
        weapon.m_DamageMultiplier = multiplier;
        weapon.m_Accuracy = 0;
        weapon.m_ConsumeAmmo = false;
        weapon.m_CurrentAmmoInClip = weapon.m_CurrentAmmo = 0;
        Player().ReplaceWeapon(weapon);
        enemy.Health().Initialize(&enemy, 1e5f);
        enemy.Armor()->Initialize(0);
        Advance(1);
        Tap(Key::L);
        Advance(0.5f);
        EXPECT_EQ(Player().CurrentWeapon(), &weapon) << "the weapon needs no ammo, so it must not be changed";
        return 1e5f - enemy.Health().Value();
    };
    for (const auto gun : {Equipment::Weapon_AK47, Equipment::Weapon_RPG7}) {
        const float usual = hurt(gun, 1);
        EXPECT_GT(usual, 0);
        EXPECT_NEAR(hurt(gun, 4), 4 * usual, 0.2f * usual) << EnumName(gun);
    }
}
