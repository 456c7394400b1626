#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/player/agility.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/weapons/proximity_mine.h"
#include "game/weapons/throwing_grenade.h"
#include "game/weapons/weapon_base.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;
using Weapon::WeaponBase;

namespace {
/// The player stands in the middle of an empty field with a rifle and a pistol, and is controlled by keys.
class PlayerTest : public BattleTest {
protected:
    PlayerTest() : BattleTest("EmptyField")
    {
        GlobalData::Difficulty = Difficulty::Hard;    // the difficulty that changes no damage
        NetworkObjects::Create("Player", {20, 0});
        Frames(10);
        Arm();
        Advance(1.5f);
    }
    ~PlayerTest() override { GlobalData::Difficulty = Difficulty::Easy; }

    void Arm()
    {
        Player().PickupWeapon(WeaponBase::Create(Equipment::Weapon_AK47));
        Player().SetAltWeapon(WeaponBase::Create(Equipment::Weapon_Glock17));
    }
    static PlayerController& Player() { return *PlayerController::Instance(); }
    static float X() { return Player().Object().Position().x; }

    float DistanceMoved(std::initializer_list<Key> keys)
    {
        const float before = X();
        Hold(keys, 1);
        Advance(0.5f);
        return X() - before;
    }
};
}

TEST_F(PlayerTest, HeWalksRunsAndSneaks)
{
    const float walk = DistanceMoved({Key::D});
    EXPECT_NEAR(walk, 3, 0.4f);
    EXPECT_NEAR(DistanceMoved({Key::A}), -walk, 0.2f);
    EXPECT_NEAR(DistanceMoved({Key::D, Key::LeftShift}) / walk, 1.5f, 0.15f);
    Tap(Key::S);
    EXPECT_NEAR(DistanceMoved({Key::A}) / walk, -0.75f, 0.1f);
}

TEST_F(PlayerTest, HeReadsWhatHeGivesAndTakesBeforeWhatOthersDo)
{
    auto& comrade = Spawn(UnitTeam::Ally, 21);
    auto& enemy = Spawn(UnitTeam::Enemy, 23);
    enemy.Health().TakeDamage({.AttackerViewID = Player().ViewId(), .Damage = 21});
    enemy.Health().TakeDamage({.AttackerViewID = comrade.ViewId(), .Damage = 32});
    Player().Health().TakeDamage({.AttackerViewID = enemy.ViewId(), .Damage = 86});    // the armor absorbs half of it
    Frames(2);
    const auto clearness = [](const char* number) {
        const auto labels = Scenes::FindAll<WorldLabel>();
        const auto found = std::ranges::find_if(labels, [&](const auto& label) { return label->Text().find(number) != std::string::npos; });
        return found == labels.end() ? -1 : (*found)->Tint().a;
    };
    EXPECT_EQ(clearness(">21<"), 1);
    EXPECT_NEAR(clearness(">32<"), 0.35f, 0.2f);
    EXPECT_EQ(clearness(">43<"), 1);
}

/// The player used to get stuck at the foot of a ramp, about once in two hundred attempts.
TEST_F(PlayerTest, NoRampStopsHimAtItsFoot)
{
    constexpr float foot = 30, slope = 0.268f;
    auto& rise = Create("Rise");
    rise.SetPosition({foot + 5, 0});
    rise.SetLocalScale({10, 5 * slope});
    for (int i = 0; i < 200; ++i) {
        Player().Teleport({foot - 2 + 0.001f * static_cast<float>(i), 0});
        Hold({Key::LeftShift, Key::D}, 1);
        ASSERT_GT(X(), foot + 1) << i;
    }
    Advance(0.5f);
    const float stands = X();
    Advance(5);
    EXPECT_NEAR(X(), stands, 0.01f) << "the player slides down the ramp";
}

TEST_F(PlayerTest, ALeapCostsStaminaThatComesBack)
{
    Tap(Key::A);
    Push(Key::A, true);
    Frames(3);
    EXPECT_TRUE(Player().Leaping());
    EXPECT_NEAR(Player().Agility().Stamina(), 60, 1);
    Push(Key::A, false);
    Advance(3.2f);
    EXPECT_FALSE(Player().Leaping());
    EXPECT_LT(X(), 18);
    EXPECT_FLOAT_EQ(Player().Agility().Stamina(), 100);
}

TEST_F(PlayerTest, HeFiresToTheSideOfTheKeyAndReloads)
{
    auto& health = Spawn(UnitTeam::Enemy, 15).Health();
    health.Initialize(health.CharacterController(), 10000);
    auto& weapon = *Player().CurrentWeapon();
    Hold({Key::J}, 1);
    EXPECT_TRUE(Player().Flipped());
    EXPECT_LT(health.Value(), 10000);
    const int left = weapon.m_CurrentAmmoInClip;
    EXPECT_LT(left, weapon.GetClipSize());
    Tap(Key::R);
    EXPECT_TRUE(weapon.m_Reloading);
    Advance(weapon.GetReloadTime() + 0.2f);
    EXPECT_EQ(weapon.m_CurrentAmmoInClip, weapon.GetClipSize());
}

TEST_F(PlayerTest, ALeapInTheMidstOfAReloadLeavesTheMagazineInTheWeapon)
{
    auto& weapon = *Player().CurrentWeapon();
    weapon.m_CurrentAmmoInClip = 1;
    const auto& magazine = weapon.Object().Child("Sprite/Magazine");
    Tap(Key::R);
    Advance(weapon.GetReloadTime() / 2);
    EXPECT_FALSE(magazine.IsActive());
    Tap(Key::A);
    Hold({Key::A}, 0.1f);
    EXPECT_TRUE(Player().Leaping());
    EXPECT_TRUE(magazine.IsActive());
}

TEST_F(PlayerTest, HisDartHealsAFriendWhoStandsInTheSamePlace)
{
    Player().PickupWeapon(WeaponBase::Create(Equipment::Weapon_M17HDP));
    Player().CurrentWeapon()->m_Accuracy = 0;
    for (const float aside : {0.0f, -0.1f, 0.2f}) {
        auto& friendly = Spawn(UnitTeam::Ally, X() + aside).Health();
        Frames(40);
        friendly.TakeDamage({.Damage = friendly.MaxValue() / 2});
        const float before = friendly.Value();
        Tap(Key::L);
        Frames(10);
        EXPECT_GT(friendly.Value(), before) << aside;
        friendly.Kill();
        Advance(1);
    }
}

TEST_F(PlayerTest, HeChangesHisWeaponsAndTakesOneFromTheGround)
{
    const Ref rifle = Player().CurrentWeapon();
    const Ref pistol = Player().AltWeapon();
    Tap(Key::Q);
    EXPECT_TRUE(Player().CurrentWeapon() == pistol.Get() && Player().AltWeapon() == rifle.Get());

    auto& found = WeaponBase::Create(Equipment::Weapon_MP5, {21, 0});
    found.EnablePhysics();
    Hold({Key::D}, 0.3f);
    Tap(Key::F);
    EXPECT_EQ(Player().CurrentWeapon(), &found);
    EXPECT_FALSE(pistol->Owner());
    Advance(1);
    Tap(Key::F);    // the pistol that the player has just dropped
    EXPECT_TRUE(Player().CurrentWeapon() == pistol.Get());
}

TEST_F(PlayerTest, AGrenadeKillsAndCountsForHim)
{
    auto& enemy = Spawn(UnitTeam::Enemy, 25);
    auto& match = InGameManager::Instance();
    Player().Supplies().AddGrenade(Equipment::Grenade_Frag);
    Tap(Key::G);
    EXPECT_TRUE(Player().Supplies().Grenades().empty());
    Advance(2.5f);
    EXPECT_TRUE(enemy.Health().Dead());
    EXPECT_EQ(match.Bodycount(), 1);
    EXPECT_GE(match.Score(), 10);
    EXPECT_TRUE(Player().Health().Alive());    // the player's own grenades don't hurt the player
}

TEST_F(PlayerTest, WithTheSixthMineTheFirstGoes)
{
    constexpr int laid = 6;
    for (int i = 0; i < laid; ++i) {
        Player().Teleport({20 + 4 * static_cast<float>(i), 0});
        Player().Supplies().AddGrenade(Equipment::Grenade_Claymore);
        Tap(Key::G);
        Advance(1);
    }
    const auto mines = Scenes::FindAll<Weapon::ProximityMine>();
    EXPECT_EQ(mines.size(), 5u);
    EXPECT_TRUE(std::ranges::all_of(mines, [](const auto& mine) { return mine->Object().Position().x > 23; }));
    Player().Supplies().AddGrenade(Equipment::Grenade_Frag);
    Tap(Key::G);
    Advance(0.5f);
    EXPECT_TRUE(Scenes::Find<Weapon::ThrowingExplosiveGrenade>());
}

TEST_F(PlayerTest, TheFallenComesBackWholeAndWithoutHarmAtFirst)
{
    Player().Supplies().AddHealItem(Equipment::Med_FirstAidKit);
    Hurt(Player().Health(), 60);
    Tap(Key::H);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 100);

    Hurt(Player().Health(), 500);
    Frames(3);
    EXPECT_TRUE(Player().Health().Dead());
    EXPECT_FALSE(Player().m_Crosshair->Object().IsActive());
    EXPECT_EQ(Player().CurrentWeapon(), nullptr);
    EXPECT_TRUE(InGameUnitManager::Instance().SpawnedAllies().empty());
    EXPECT_NEAR(DistanceMoved({Key::D}), 0, 0.1f);
    EXPECT_ANY_THROW(Player().SetControllable());

    Player().Respawn({10, 0});
    Arm();
    Frames(2);
    EXPECT_NEAR(X(), 10, 0.1f);
    EXPECT_TRUE(Player().m_Crosshair->Object().IsActive());
    Hurt(Player().Health(), 500);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 100);
    EXPECT_NEAR(DistanceMoved({Key::D}), 3, 0.4f);
    Advance(4);
    Hurt(Player().Health(), 500);
    EXPECT_TRUE(Player().Health().Dead());
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(PlayerTest, EscapeStopsTheMatchAndEndsThePause)
{
    const float step = DistanceMoved({Key::D});
    Tap(Key::Escape);
    EXPECT_TRUE(InGameManager::Instance().Paused());
    EXPECT_NEAR(DistanceMoved({Key::D}), 0, 0.01f);
    Tap(Key::Escape);
    EXPECT_FALSE(InGameManager::Instance().Paused());
    EXPECT_NEAR(DistanceMoved({Key::D}), step, 0.2f);
}

/// The gunner crouches, stays in place, and fires once an enemy has been in range for long enough.
TEST_F(PlayerTest, AStationaryGunnerWaitsForHisMomentAndStays)
{
    auto& gunner = *InGameUnitManager::Instance().SpawnEnemy("EnemyStationary", {30, 0}).Get<HumanoidStationaryCharacterController>();
    auto& weapon = gunner.GenerateWeapon(Equipment::Weapon_M1919);
    Advance(1);
    EXPECT_EQ(weapon.m_CurrentAmmoInClip, weapon.GetClipSize());    // the player is still out of range
    Player().Teleport({23.5f, 0});
    Advance(0.4f);
    EXPECT_EQ(weapon.m_CurrentAmmoInClip, weapon.GetClipSize());
    Advance(0.5f);
    EXPECT_LT(weapon.m_CurrentAmmoInClip, weapon.GetClipSize());
    EXPECT_LT(Player().Health().Value(), 100);
    EXPECT_NEAR(gunner.Object().Position().x, 30, 0.05f);
}
