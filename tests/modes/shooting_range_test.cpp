#include "engine/input/input.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/characters/cosmetic_controller.h"
#include "game/frame/toast.h"
#include "game/kinds/items.h"
#include "game/menus/horizontal_selector.h"
#include "game/modes/range/shooting_range.h"
#include "game/player/player_supplies.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
class ShootingRangeTest : public BattleFixture {
protected:
    ShootingRangeTest() : BattleFixture("ShootingRange") { Advance(1); }

    static ShootingRange& Range() { return *GameModeBase::Instance()->As<ShootingRange>(); }
    static std::vector<Ref<Health>> Targets(std::string_view name)
    {
        std::vector<Ref<Health>> targets;
        for (const auto& health : Scenes::FindAll<Health>()) {
            if (health->Object().Name().starts_with(name) && health->Alive())
                targets.push_back(health);
        }
        return targets;
    }
    static void Hit(Health& target, float damage)
    {
        target.TakeDamage({.AttackerViewID = Player().ViewId(), .Damage = damage, .DamageGiverDistance = 1});
    }
};
}

TEST_F(ShootingRangeTest, HitsAddUpUntilTheNextReset)
{
    const auto targets = Targets("PracticeTarget");
    ASSERT_EQ(targets.size(), 10u);
    Hit(*targets[0], 1e9f);
    EXPECT_TRUE(targets[0]->Alive());
    Hit(*targets[1], 57.8f);
    EXPECT_EQ(Range().m_PerformanceText->Text(), "Total damage: <color=#10FF54>1,000,000,064</color>");
    Range().m_ResetMeasurementsButton->Click();
    EXPECT_EQ(Range().m_PerformanceText->Text(), "Total damage: <color=#10FF54>0</color>");
}

TEST_F(ShootingRangeTest, APracticeTargetHasAFullBarOnEveryDifficulty)
{
    for (int i = 0; i < 6; ++i)
        Range().m_DifficultySelector->MoveNext();
    EXPECT_EQ(GlobalData::Difficulty, Difficulty::HellsHighway);
    const auto& target = *Targets("PracticeTarget").front();
    EXPECT_EQ(target.Value() / target.MaxValue(), 1);
}

TEST_F(ShootingRangeTest, TheFallenComeBackWithAnotherChoice)
{
    Range().m_TargetChoices.at(TargetType::Obstacle).UseButton->Click();
    EXPECT_TRUE(Targets("PracticeTarget").empty());
    Hit(*Targets("ObstacleTarget").front(), 10000);
    Advance(1);
    EXPECT_EQ(Targets("ObstacleTarget").size(), 9u);
    Range().m_DifficultySelector->MoveNext();
    EXPECT_EQ(Targets("ObstacleTarget").size(), 10u);
    EXPECT_EQ(Targets("ObstacleTarget").front()->MaxValue(), 600);
}

TEST_F(ShootingRangeTest, ADummyThatStandsThereAgainIsAsGoodAsNew)
{
    while (GlobalData::Difficulty != Difficulty::HellsHighway)
        Range().m_DifficultySelector->MoveNext();
    Range().m_TargetChoices.at(TargetType::Humanoid).UseButton->Click();
    Hit(*Targets("HumanoidTarget").front(), 50);
    while (GlobalData::Difficulty != Difficulty::Hard)
        Range().m_DifficultySelector->MovePrevious();
    ASSERT_EQ(Targets("HumanoidTarget").size(), 10u);
    for (const auto& dummy : Targets("HumanoidTarget")) {
        EXPECT_TRUE(dummy->m_Armor->IsFull());
        EXPECT_EQ(dummy->Get<CosmeticController>()->CosmeticHat(), Equipment::None);
        EXPECT_EQ(dummy->Get<CosmeticController>()->CosmeticBack(), Equipment::None);
    }
}

TEST_F(ShootingRangeTest, KeysAloneChooseATarget)
{
    const auto strike = [this](Key key) {
        Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = key});
        Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = key});
        Frames(2);
    };
    for (const auto key : {Key::Down, Key::Right, Key::Right, Key::Return})    // past the buttons for reset and ammunition to the setup
        strike(key);
    ASSERT_TRUE(Range().m_SetupUI->IsActive());
    for (const auto key : {Key::Right, Key::Up, Key::Up, Key::Up, Key::Up, Key::Right, Key::Down, Key::Down, Key::Return})
        strike(key);    // to the tabs, and from there to the second target
    EXPECT_FALSE(Range().m_SetupUI->IsActive());
    EXPECT_TRUE(Targets("PracticeTarget").empty());
}

TEST_F(ShootingRangeTest, AmmunitionIsFilledUp)
{
    auto& player = *PlayerController::Instance();
    auto& weapon = *player.CurrentWeapon();
    weapon.m_CurrentAmmo = 0;
    player.Supplies().DropAll();
    Range().m_AmmoSupplyButton->Click();
    EXPECT_EQ(weapon.m_CurrentAmmo, weapon.GetMaxAmmo());
    EXPECT_EQ(static_cast<int>(player.Supplies().Grenades().size()), player.Supplies().m_MaxGrenades);
}

TEST_F(ShootingRangeTest, WhoIsSentHomeIsntToldThatKillsWouldHavePaid)
{
    Range().MissionFail(MissionFailureType::StoodStill);
    InGameManager::Instance().GameOver();
    EXPECT_EQ(Toast::Instance().m_Text->Text(), "You stood still for too long\nMission failed");
}

TEST_F(ShootingRangeTest, BulletsRocketsAndFlamesMeetEveryTarget)
{
    auto& player = *PlayerController::Instance();
    player.m_Kit.MoveSpeed = 0;
    for (const auto& [type, choice] : Range().m_TargetChoices) {
        for (const auto arm : {Equipment::Weapon_Glock17, Equipment::Weapon_RPG7, Equipment::Weapon_XM3Flamethrower}) {
            choice.UseButton->Click();
            player.Teleport(Range().m_TargetSpawnPoint->Position() - Vec2{3, 0});
            auto& weapon = Weapon::WeaponBase::Create(arm);
            player.ReplaceWeapon(weapon);
            Range().m_ResetMeasurementsButton->Click();
            const std::string nothing = Range().m_PerformanceText->Text();
            for (int shot = 0; shot < 3; ++shot) {    // a single rocket may fly over the obstacle
                weapon.m_CurrentAmmoInClip = weapon.GetClipSize();
                weapon.ResetFireLock();
                weapon.Fire();
                Advance(0.4f);
            }
            EXPECT_NE(Range().m_PerformanceText->Text(), nothing) << EnumName(type) << " " << EnumName(arm);
        }
    }
}
