#include "game/modes/train/train_mission.h"

#include "engine/interface/label.h"
#include "engine/room/network_objects.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_input_manager.h"
#include "game/characters/burning.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/passenger.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/scenery/event_trigger.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
constexpr float FlightSeconds = 13;    // the flight to the train, and the start of the scene

class TrainTest : public BattleFixture {
protected:
    TrainTest() { Open("TrainAssault", FlightSeconds); }
    static TrainMission& Mode() { return *GameModeBase::Instance()->As<TrainMission>(); }
    static Vec2 PlayerPlace() { return Player().Object().Position(); }
};
}

TEST_F(TrainTest, FromTheSkyToTheBombAndHome)
{
    for (const char* scene : {"TrainAssault", "TrainAssaultZ"}) {
        Open(scene, FlightSeconds);
        EXPECT_GT(PlayerPlace().y, -1) << scene;
        Advance(2);
        EXPECT_GE(Enemies().size(), 2u) << scene;
        for (const auto& enemy : Enemies())
            EXPECT_GT(enemy->Object().Position().x, PlayerPlace().x + 14) << scene;
        Enter(Mode().m_BombPlantTrigger);
        KillAll();
        Advance(9);    // the rest of the spawn cycle, a pause, and the first enemies from behind
        ASSERT_FALSE(Enemies().empty()) << scene;
        for (const auto& enemy : Enemies())
            EXPECT_LT(enemy->Object().Position().x, PlayerPlace().x) << scene;
        Advance(36);
        EXPECT_FALSE(Mode().m_EscapeTrigger->Object().IsActive()) << scene;
        Advance(5);
        EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), LanguageManager::Data().game.escape) << scene;
        Enter(Mode().m_EscapeTrigger);
        EXPECT_LT(PlayerPlace().y, -10) << "not aboard in " << scene;
        Advance(7.5f);
        EXPECT_FALSE(Mode().IsCleared()) << scene;
        Advance(1.5f);
        EXPECT_TRUE(Mode().IsCleared()) << scene;
    }
}

TEST_F(TrainTest, NobodyBurnsToDeathOnTheWayHome)
{
    auto& player = Player();
    player.RemoveInvulnerability();
    CharacterCondition::BurningOption fire;
    fire.Damage = 1000;
    player.Health().Burning()->Activate(fire);
    Passenger::GetIn(*Mode().m_EscapePlayerPosition, *Mode().m_EscapeHelicopter->Object().Children().front());
    Advance(6);
    EXPECT_TRUE(player.Health().Alive());
}

TEST_F(TrainTest, WhoLeapsAboardStaysInTheCabin)
{
    Player().m_MoveSpeed = 0.5f;    // as fast as a player with all speed bonuses
    Tap(Key::D);
    Tap(Key::D);
    ASSERT_TRUE(Player().Leaping());
    Passenger::GetIn(*Mode().m_EscapePlayerPosition, *Mode().m_EscapeHelicopter->Object().Children().front());
    Advance(3);
    EXPECT_LT(Player().GetDistance(Mode().m_EscapePlayerPosition->Position()), 4) << "the player falls out of the cabin";
}

TEST_F(TrainTest, WhoTakesABossesPlaceIsNoBoss)
{
    auto unit = Units::Soldier(UnitTeam::Enemy, PlayerPlace());
    unit.Weapon = Equipment::Weapon_Glock17;
    auto& boss = Units::SpawnHumanoid(unit);
    boss.SetStumbleResistance(60);
    boss.m_CanEvade = false;
    NetworkObjects::Destroy(boss.Object());
    Frames(2);
    int known = 0;
    for (int i = 0; i < 20; ++i) {
        const auto& soldier = Units::SpawnHumanoid(unit);
        EXPECT_EQ(soldier.StumbleResistance(), 0);
        EXPECT_TRUE(soldier.m_CanEvade);
        known += &soldier == &boss;
    }
    EXPECT_EQ(known, 1) << "the pool never returned the boss's object";
}

TEST_F(TrainTest, EachZoneBringsItsBoss)
{
    KillAll();
    const int killed = Mode().Kills();
    Enter(Mode().m_MiniBossTriggers[0].Event);
    auto& boss = *Enemies().back();
    EXPECT_EQ(boss.Health().MaxValue(), Scaled::ToughnessTimesPlayers(600));
    EXPECT_NEAR(boss.Object().Position().x, Mode().m_MiniBossTriggers[0].SpawnPosition->Position().x, 2);
    boss.Health().Kill();
    Advance(0.1f);
    EXPECT_EQ(Mode().Kills(), killed + 1);
    EXPECT_EQ(Mode().ExtraCashReward(), 2);
    EXPECT_EQ(Mode().ExtraEXPReward(), 2);
}

TEST_F(TrainTest, TheFirstKillEndsTheFirstPhase)
{
    Advance(2);
    for (int phase : {0, 1}) {
        EXPECT_EQ(Enemies().back()->Get<HumanoidCharacterController>()->m_MoveSpeed, Scaled::Speed(phase ? 0.225f : 0.2f));
        KillAll();
        Advance(4);
    }
}

/// The zone at the front of the train appears around a player who already stands there.
TEST_F(TrainTest, WhoWaitsAtTheNoseGetsIn)
{
    for (const char* scene : {"TrainAssault", "TrainAssaultZ"}) {
        Open(scene, FlightSeconds);
        Enter(Mode().m_BombPlantTrigger);
        Player().Teleport({185, 0});
        for (int second = 0; second < 60 && PlayerPlace().y > -10; ++second) {
            KillAll();
            Advance(1);
        }
        EXPECT_LT(PlayerPlace().y, -10) << "not aboard in " << scene;
    }
}
