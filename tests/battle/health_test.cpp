#include "content/screens/battle_display.h"
#include "engine/drawing/limb.h"
#include "game/characters/burning.h"
#include "game/characters/hit_vfx.h"
#include "game/kinds/items.h"
#include "game/weapons/damage_giver.h"
#include "game/weapons/weapon_base.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;

static const SceneContent BareField("BareField", [](SceneBuilder& scene) { Battle(scene, 40); });
/// A battle that doesn't start before its player is created.
static const SceneContent EmptyField("EmptyField", [](SceneBuilder& scene) {
    Battle(scene, 40);
    AddBattleDisplay(scene);
});

namespace {
using HealthTest = BattleTest;
}

TEST_F(HealthTest, ArmourTakesItsShareWhileItLasts)
{
    struct Case {
        float Armor, Damage, ArmorLeft, HealthLeft;
    };
    for (const auto& [armor, damage, armorLeft, healthLeft] :
         {Case{100, 40, 80, 80}, Case{10, 100, 0, 10}, Case{0, 40, 0, 60}, Case{100, 0, 100, 100}}) {
        auto& soldier = Spawn(UnitTeam::Enemy, 10);
        soldier.Armor()->Initialize(armor, 100);
        Hurt(soldier.Health(), damage);
        EXPECT_FLOAT_EQ(soldier.Armor()->Value(), armorLeft);
        EXPECT_FLOAT_EQ(soldier.Health().Value(), healthLeft);
    }
}

TEST_F(HealthTest, OverHealIsLostFirstAndRunsOut)
{
    auto& health = Spawn(UnitTeam::Enemy, 10).Health();
    health.OverHeal(0, 30, 50, HealthHealType::Medkit);
    Hurt(health, 20);
    EXPECT_FLOAT_EQ(health.OverValue(), 10);
    EXPECT_FLOAT_EQ(health.Value(), 100);
    Hurt(health, 40);
    EXPECT_FLOAT_EQ(health.OverValue(), 0);
    EXPECT_FLOAT_EQ(health.MaxOverValue(), 0);
    EXPECT_FLOAT_EQ(health.Value(), 70);

    health.Initialize(health.CharacterController(), 100);
    health.OverHeal(0, 3, 50, HealthHealType::Medkit);
    Advance(4.2f);
    EXPECT_FLOAT_EQ(health.OverValue(), 0);
    EXPECT_FLOAT_EQ(health.MaxOverValue(), 0);
}

TEST_F(HealthTest, TheDeadStayDeadAndDieOnce)
{
    auto& health = Spawn(UnitTeam::Enemy, 10).Health();
    int deaths = 0;
    health.OnDead().Add([&](Health&, int, Weapon::DamageType, float) { ++deaths; });
    Hurt(health, 130);
    Hurt(health, 10);
    health.Heal(0, 50, HealthHealType::Medkit);
    EXPECT_EQ(deaths, 1);
    EXPECT_TRUE(health.Dead());
}

TEST_F(HealthTest, ABoostEndsWithItsLastGift)
{
    auto& soldier = Spawn(UnitTeam::Ally, 10);
    soldier.GiveBoost({0}, {20}, {5});
    Advance(2);
    soldier.GiveBoost({0}, {10}, {5});
    EXPECT_FLOAT_EQ(soldier.GetBoost(BoostType::Damage), 10);
    Advance(4.5f);
    EXPECT_FLOAT_EQ(soldier.GetBoost(BoostType::Damage), 10);
    Advance(1);
    EXPECT_FLOAT_EQ(soldier.GetBoost(BoostType::Damage), 0);
    soldier.GiveBoost({0, 1}, {10}, {5});    // a malformed message from another machine: it has two types, but one amount and one duration
    EXPECT_FLOAT_EQ(soldier.GetBoost(BoostType::Damage), 0);
}

TEST_F(HealthTest, AFallenSoldierReturnsToHisPoolCleanAndComesBackWhole)
{
    auto& soldier = Spawn(UnitTeam::Enemy, 10, Equipment::Weapon_MK18);
    const Ref weapon = soldier.CurrentWeapon();
    Hurt(soldier.Health(), 500, Weapon::DamageType::Explosive, 2);    // strong enough to tear the soldier apart
    EXPECT_TRUE(InGameUnitManager::Instance().SpawnedEnemies().empty());
    EXPECT_EQ(soldier.CurrentWeapon(), nullptr);
    EXPECT_EQ(weapon->Owner(), nullptr);
    Advance(5.1f);
    EXPECT_FALSE(soldier.Object().IsActive());
    Advance(5.1f);
    EXPECT_FALSE(weapon->Object().IsActive());

    auto& pool = InGamePoolManager::Instance();
    auto& taken = pool.Get("Enemy", {12, 0});    // another player's machine shows the soldier like this until the owner sends its state
    EXPECT_FLOAT_EQ(taken.Get<Health>()->Value(), 100);
    pool.Return(taken);
    auto& again = Spawn(UnitTeam::Enemy, 12, Equipment::Weapon_Glock17);
    ASSERT_EQ(&again, &soldier);
    EXPECT_TRUE(again.Health().Alive());
    EXPECT_FLOAT_EQ(again.Health().Value(), 100);
    int heard = 0;
    again.OnBodyAmputated().Add([&](const std::string&) { ++heard; });
    Hurt(again.Health(), 20);
    EXPECT_FLOAT_EQ(again.Health().Value(), 80);
    EXPECT_EQ(heard, 0);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(HealthTest, FireHurtsByTheSecondAndBurnsAnewWhenRenewed)
{
    auto& soldier = Spawn(UnitTeam::Enemy, 10);
    const auto burning = soldier.Get<CharacterCondition::Burning>();
    CharacterCondition::BurningOption fire;
    fire.Damage = 4;
    burning->Activate(fire);
    Advance(3.1f);
    EXPECT_FLOAT_EQ(soldier.Health().Value(), 100 - 3 * 4);
    burning->Activate(fire);
    Advance(4.8f);
    EXPECT_TRUE(burning->IsBurning());
    Advance(0.3f);
    EXPECT_FALSE(burning->IsBurning());
    const float left = soldier.Health().Value();
    EXPECT_FLOAT_EQ(left, 100 - 8 * 4);
    Advance(2);
    EXPECT_FLOAT_EQ(soldier.Health().Value(), left);
}

TEST_F(HealthTest, AFireBitesAsOftenAtAnyFrameRate)
{
    CharacterCondition::BurningOption fire;
    fire.Damage = 4;
    for (const int rate : {10, 24, 30, 60, 75, 144, 240}) {
        auto& soldier = Spawn(UnitTeam::Enemy, 10);
        const auto burning = soldier.Get<CharacterCondition::Burning>();
        for (const float left : {100 - 5 * 4, 100 - 10 * 4}) {
            burning->Activate(fire);
            for (int i = 0; i < 6 * rate; ++i)
                Loop::RunFrame(1 / static_cast<float>(rate));
            EXPECT_FALSE(burning->IsBurning());
            EXPECT_FLOAT_EQ(soldier.Health().Value(), left) << rate;
        }
        soldier.Health().Kill();
    }
}

TEST_F(HealthTest, OnlyTheBodyTakesTheCharactersColour)
{
    constexpr Color Blue = Color::Hex(0x2bc4ff), Red = Color::Hex(0xff3b30, 0.45f);
    auto& soldier = Spawn(UnitTeam::Enemy, 10);
    auto& weapon = soldier.Object().AddChild("Weapon");
    const auto beam = weapon.Add<Limb>(std::vector<Limb::Joint>{{weapon, {}}, {weapon, {6, 0}}}, 0.015f, 0);
    beam->SetTint(Red);
    soldier.HitVFX().SetOriginalSpriteColor(Blue);
    Frames(2);
    for (const float seconds : {0.02f, 0.2f}) {    // while the hit effect is shown, and afterwards
        Hurt(soldier.Health(), 5);
        Advance(seconds);
        EXPECT_EQ(beam->Tint(), Red);
        EXPECT_EQ(soldier.Object().FindBelow("Torso")->Get<Limb>()->Tint(), Blue);
    }
}

TEST(DamageGiver, AnExplosionIsWeakerFartherAway)
{
    const std::pair<float, float> cases[] = {{0, 1}, {1, 1}, {2.5f, 0.7f}, {5, 0.2f}, {6, 0}, {7, 0}};
    for (const auto& [distance, share] : cases)
        EXPECT_NEAR(DamageGiver::GetExplosiveDamageDistanceFallOff(5, distance), share, 1e-5f) << distance;
}
