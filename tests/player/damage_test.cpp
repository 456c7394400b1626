#include "content/screens/battle_display.h"
#include "engine/drawing/world_label.h"
#include "game/characters/character_ui.h"
#include "game/kinds/items.h"
#include "tests/player/match_test.h"

using namespace Korvane;
using Weapon::DamageType;

static const SceneContent DrillField("DrillField", [](SceneBuilder& scene) {
    Battle battle(scene, 60);
    AddBattleDisplay(scene);
    auto& gate = scene.Add("Gate");
    gate.SetLocalPosition({20, 0});
    scene.Add("Mode").Add<DrillMode>()->m_PlayerSpawnPoints = {gate};
});

namespace {
class DamageTest : public MatchTest {
protected:
    static Health& Fresh()
    {
        Player().Health().Initialize(&Player(), 100);
        return Player().Health();
    }
};
}

TEST_F(DamageTest, TheDifficultyDecidesFirst)
{
    const std::pair<Difficulty, float> cases[] = {
        {Difficulty::Easy, 12}, {Difficulty::Normal, 20}, {Difficulty::Hard, 40}, {Difficulty::HellsHighway, 80}};
    for (const auto& [difficulty, lost] : cases) {
        GlobalData::Difficulty = difficulty;
        Fresh();
        EXPECT_NEAR(Hurt(40), lost, 1e-3f) << EnumName(difficulty);
    }
}

TEST_F(DamageTest, PerksResistWhatTheyKnow)
{
    struct Case {
        PerkType Perk;
        int Level;
        DamageType Type;
        float Lost;    // health lost by a hit of 80
    };
    const Case cases[] = {
        {PerkType::Rifleman, 50, DamageType::Flame, 80},       {PerkType::Pyromaniac, 1, DamageType::Flame, 8},
        {PerkType::Pyromaniac, 1, DamageType::Burning, 0},     {PerkType::Pyromaniac, 1, DamageType::Bullet, 80},
        {PerkType::MachineGunner, 50, DamageType::Bullet, 24}, {PerkType::Juggernaut, 1, DamageType::Bullet, 25},
    };
    for (const auto& [perk, level, type, lost] : cases) {
        Choose(perk, level);
        Fresh();
        EXPECT_NEAR(Hurt(80, type), lost, 1e-3f) << EnumName(perk) << " " << EnumName(type);
    }
}

TEST_F(DamageTest, AMachineGunnersWeaponCoolsWhenItLeavesHisHand)
{
    Choose(PerkType::MachineGunner, GameSettings::MaxPerkLevel, GameSettings::MaxTierLevel);
    auto& enemy = InGameUnitManager::Instance().SpawnEnemy("Enemy", {23, 0});
    enemy.m_Active = false;
    enemy.Health().Initialize(&enemy, 10000);
    Frames(2);
    auto& gun = Rifle();
    const auto shoot = [&gun] {
        float damage = 0;
        gun.OnHit().RemoveAll();
        gun.OnHit().Add([&damage](Weapon::WeaponBase&, float done) { damage = done; });
        gun.ResetFireLock();
        gun.Fire();
        return damage;
    };
    const float cold = shoot();
    EXPECT_GT(shoot(), cold);
    Player().DropCurrentWeapon();
    Player().PickupWeapon(gun);
    EXPECT_FLOAT_EQ(shoot(), cold);
}

TEST_F(DamageTest, GadgetsCompoundEachInItsOwnPlace)
{
    auto& loadout = Data().GetPerkEquipment(*GlobalData::ActivePerk);
    loadout.CharacterGadget1 = Equipment::CharacterGadget_BlastProtection1;
    loadout.CharacterGadget2 = Equipment::CharacterGadget_BlastProtection2;
    loadout.CharacterGadget3 = Equipment::CharacterGadget_BlastProtection1;    // a gadget in a slot where it has no effect
    BeginAnew();
    EXPECT_NEAR(Hurt(40, DamageType::Explosive), 40 * 0.85f * 0.85f, 1e-3f);
    Fresh();
    EXPECT_NEAR(Hurt(40), 40, 1e-3f);
}

TEST_F(DamageTest, AShieldStopsShotsOnlyFromBefore)
{
    Choose(PerkType::Shield, 10);
    Data().GetPerkEquipment(PerkType::Shield).DedicatedEquipment = Equipment::Shield_BallisticShield;
    const auto attackerAt = [](float x) { return InGameUnitManager::Instance().SpawnUnit("Enemy", {x, 0}).ViewId(); };
    ASSERT_FALSE(Player().Flipped());
    EXPECT_NEAR(Hurt(50, DamageType::Bullet, attackerAt(30)), 50 * (1 - 0.38f), 1e-3f);
    Fresh();
    EXPECT_NEAR(Hurt(50, DamageType::Bullet, attackerAt(10)), 50, 1e-3f);
}

TEST_F(DamageTest, RoundsThatComeWithAMedikitAreCountedAboveHisHead)
{
    Data().SetSkillLevel(Skill::BloodPowder, 10);
    BeginAnew();
    Rifle().m_CurrentAmmo = 0;
    Player().Health().Heal(0, 1, HealthHealType::ItemPickup);
    EXPECT_GT(Rifle().m_CurrentAmmo, 0);
    EXPECT_EQ(Player().CharacterUI().m_AmmoText->Text(), CharacterUI::GetAmmoTextWithSubWeapon(Rifle(), AmmoTextFormat::All));
}

/// However high the chance to dodge is, at least one hit in a hundred does damage.
TEST_F(DamageTest, DodgingNeverSavesFromEverything)
{
    Data().SetSkillLevel(Skill::LastDitch, 150);
    BeginAnew();
    int hits = 0;
    for (int i = 0; i < 2000; ++i) {
        Player().Health().Initialize(&Player(), 20, 100);
        hits += Hurt(1) > 0;
    }
    EXPECT_GT(hits, 5);
    EXPECT_LT(hits, 45);
}

TEST_F(DamageTest, TheBackupDeviceSavesHimOnce)
{
    Data().itemRealityBackupDevice = true;
    Player().RenewKit();
    Hurt(40);
    Hurt(500);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 100);    // 60 were left, and the device adds half of the maximum
    Advance(4.9f);
    EXPECT_EQ(Hurt(500), 0);
    Advance(0.2f);
    Hurt(500);
    EXPECT_TRUE(Player().Health().Dead());
}

TEST_F(DamageTest, TheBackupDeviceWaitsForAHitThatKills)
{
    Data().itemRealityBackupDevice = true;
    Player().RenewKit();
    Player().Armor()->Initialize(100);
    Player().Armor()->m_AbsorptionRate = 0.5f;
    Player().Health().Initialize(&Player(), 40, 100);
    EXPECT_FLOAT_EQ(Hurt(60), 30);    // the armor absorbs the other half
    Player().Health().OverHeal(0, 90 + 50, 50, HealthHealType::HealingWeapon);
    EXPECT_FLOAT_EQ(Hurt(200), 80);    // the armor absorbs what it has left; the health includes 50 extra points
    Hurt(200);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 70);    // 20 were left, and the device adds half of the maximum
}

TEST_F(DamageTest, ABrokenArmourStartsTheTitaniumVestOnce)
{
    Data().itemTitaniumVest = true;
    Player().RenewKit();
    Player().Armor()->m_AbsorptionRate = 0.5f;
    Player().Armor()->Initialize(10);
    Hurt(30);
    EXPECT_EQ(Player().Armor()->Value(), 0);
    EXPECT_EQ(Hurt(50), 0);
    Advance(3.1f);
    EXPECT_GT(Hurt(10), 0);
}

TEST_F(DamageTest, AdrenalineComesAfterTheLastHitAndNotIntoTheNextLife)
{
    Data().SetSkillLevel(Skill::Adrenaline, 4);
    BeginAnew();
    Hurt(20);
    Advance(2);
    Hurt(20);
    Advance(2.9f);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 60);
    Advance(0.2f);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 70);

    Hurt(500);
    Player().Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0));
    Player().Health().Initialize(&Player(), 50, 100);
    Advance(4);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 50);
}

TEST_F(DamageTest, AJuggernautRecoversByHimselfWhileHeLives)
{
    Choose(PerkType::Juggernaut, 40);
    Player().Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0));
    Player().Health().Initialize(&Player(), 50, 100);
    Advance(3.1f);
    EXPECT_FLOAT_EQ(Player().Health().Value(), 80);
    Player().RemoveInvulnerability();
    for (int i = 0; i < 5; ++i)
        Hurt(500);
    const float atTheEnd = Player().Health().Value();
    Advance(2);
    EXPECT_FLOAT_EQ(Player().Health().Value(), atTheEnd);
}

/// The explosion kills the enemies around the player. It happens only once.
TEST_F(DamageTest, ReactiveArmourExplodesWhenHalfOfHimIsLeft)
{
    auto& enemy = InGameUnitManager::Instance().SpawnEnemy("Enemy", {23, 0});
    enemy.m_Active = false;
    Player().m_ReactiveArmor = true;
    Hurt(40);
    EXPECT_TRUE(enemy.Health().Alive());
    Hurt(20);
    EXPECT_TRUE(enemy.Health().Dead());
    EXPECT_FALSE(Player().m_ReactiveArmor);
    EXPECT_TRUE(Player().Health().Alive());
    EXPECT_EQ(Log::ErrorCount(), 0);
}
