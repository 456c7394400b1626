#include "game/modes/rescue/rescue_mission.h"

#include "engine/drawing/camera.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/display_notices.h"
#include "game/player/player_camera_controller.h"
#include "game/scenery/event_trigger.h"
#include "game/scenery/mission_zones.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
class RescueTest : public BattleFixture {
protected:
    RescueTest() { Open("PilotRescue", 1); }
    static RescueMission& Mode() { return *GameModeBase::Instance()->As<RescueMission>(); }
    BaseCharacterController& SpawnPilot()
    {
        Enter(Mode().m_SpawnAllyPilotTrigger);
        return *Allies().back();
    }
    static auto CountVehicles()
    {
        return std::ranges::count_if(Enemies(), [](const auto& enemy) { return enemy->template Get<VehicleBase>() != nullptr; });
    }
};
}

TEST_F(RescueTest, ThePilotIsFoundBroughtBackAndFlownOut)
{
    for (const char* scene : {"PilotRescue", "PilotRescueZ"}) {
        Open(scene, 1);
        auto& pilot = SpawnPilot();
        pilot.Health().Initialize(&pilot, 1e6f);
        const Ref call = Mode().m_CallExtractionHeloTrigger;
        EXPECT_FALSE(call->Object().IsActive()) << scene;
        Enter(Mode().m_PilotFollowTrigger);
        Enter(call);
        const float start = pilot.Object().Position().x;
        // The player waits where the aircraft will land.
        Player().Teleport(Mode().m_EscapeTrigger->Object().Position());
        Advance(50);
        EXPECT_NE(pilot.Object().Position().x, start) << scene;
        EXPECT_FALSE(Mode().m_EscapeTrigger->Object().IsActive()) << scene;
        Advance(3);
        EXPECT_FALSE(Mode().m_EscapeTrigger) << scene;
        EXPECT_EQ(pilot.Object().Position().y < -10, true) << "not aboard in " << scene;
        EXPECT_FALSE(DisplayNotices::Instance().m_ETAText->Object().IsActive()) << "the aircraft has already landed in " << scene;
        EXPECT_EQ(Mode().m_ReinforcementTimerText->Text(), "") << "no reinforcements follow in " << scene;
        pilot.Health().Kill();    // a pilot who boarded while burning may die on the flight
        Advance(0.1f);
        EXPECT_FALSE(Mode().IsGameOver()) << scene;
        Advance(5);
        EXPECT_TRUE(Mode().IsCleared()) << scene;
    }
}

TEST_F(RescueTest, WithoutThePilotTheMissionIsLost)
{
    SpawnPilot().Health().Kill();
    Advance(0.1f);
    EXPECT_TRUE(Mode().IsGameOver());
    EXPECT_FALSE(Mode().IsCleared());
}

TEST_F(RescueTest, AZoneIsServedOnceWhoeverReportsIt)
{
    auto& zones = *Mode().Get<MissionZones>();
    Player().Teleport(Mode().m_NextPhaseTriggers.front()->Object().Position());
    const int firstPhaseZone = 2;    // the first zones belong to the pilot
    for (const int zone : {firstPhaseZone, firstPhaseZone, -1, 99})
        zones.Send("ReportZone", To::Master, zone);
    Advance(0.2f);
    ASSERT_EQ(CountVehicles(), 1);
    (*std::ranges::find_if(Enemies(), [](const auto& enemy) { return enemy->template Get<VehicleBase>() != nullptr; }))->Health().Kill();
    EXPECT_EQ(Mode().Kills(), 0);
    EXPECT_EQ(Mode().ExtraCashReward(), 7);
    EXPECT_EQ(Mode().ExtraEXPReward(), 15);
}

TEST_F(RescueTest, ASignWaitsAtTheEdgeOfThePictureAndPointsTheWay)
{
    const float zone = Mode().m_PilotFollowTrigger->Object().Position().x;
    auto& sign = Mode().m_PilotFollowTrigger->Object().Child("Sign");
    for (const float away : {-30.0f, 0.0f, 30.0f}) {
        PlayerCameraController::Instance().m_Target = nullptr;
        Camera::Main()->Object().SetPosition({zone + away, 3});
        Frames(1);
        const auto view = Camera::Main()->VisibleArea();
        EXPECT_TRUE(view.Min.x < sign.Position().x && sign.Position().x < view.Max.x) << away;
        EXPECT_EQ(sign.Position().x == zone, away == 0) << away;
        EXPECT_EQ(sign.Child("Arrow").IsActive(), away != 0) << away;
    }
}

TEST_F(RescueTest, TheyComeFromBothSidesUntilTheAircraftIsCalled)
{
    SpawnPilot();
    const auto comesFrom = [this](const Ref<ColliderTrigger>& zone) {
        Enter(zone);
        KillAll();
        Advance(3);
        const float player = Player().Object().Position().x;
        bool left = false, right = false;
        for (const auto& enemy : Enemies())
            (enemy->Object().Position().x < player ? left : right) = true;
        return std::pair(left, right);
    };
    EXPECT_EQ(comesFrom(Mode().m_PilotFollowTrigger), std::pair(true, true));
    EXPECT_EQ(comesFrom(Mode().m_CallExtractionHeloTrigger), std::pair(false, true));
}

TEST_F(RescueTest, TheHelicopterReplacesTheFallen)
{
    const auto squad = Allies().size();
    const auto isFollower = [](const auto& ally) { return ally->template Get<HumanoidFollowingCharacterController>() != nullptr; };
    (*std::ranges::find_if(Allies(), isFollower))->Health().Kill();
    Advance(0.1f);
    ASSERT_EQ(Allies().size(), squad - 1);
    Advance(58);
    EXPECT_EQ(Allies().size(), squad - 1);
    Advance(10);
    EXPECT_EQ(Allies().size(), squad);
}
