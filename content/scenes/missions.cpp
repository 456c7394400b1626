// The scenes of the missions in which the players rescue a pilot, and of those on a train.

#include "content/scenes/aircraft.h"
#include "content/scenes/battle.h"
#include "content/scenes/way_sign.h"
#include "content/screens/mode_displays.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/rescue/pilot_rescue.h"
#include "game/modes/rescue/pilot_rescue_z.h"
#include "game/modes/train/train_mission.h"
#include "game/scenery/event_trigger.h"
#include "game/scenery/moving_scenery.h"

namespace Korvane {
namespace {
/// Adds a sign above the zone and returns the zone's trigger. The mission sets the text of the sign.
Ref<ColliderTrigger> TriggerWithSign(const Ref<SceneObject>& zone)
{
    AddWaySign(*zone);
    return zone->Get<ColliderTrigger>();
}

/// Gives the mission the zones of the level in which the players trigger something.
void SetTriggers(const SceneBuilder& scene, RescueMission& mode)
{
    mode.m_SpawnAllyPilotTrigger = scene.GetOnly<ColliderTrigger>("PilotAppears");
    for (const auto& zone : scene.All("NextPhase"))    // each starts the next phase, so their order doesn't matter
        mode.m_NextPhaseTriggers.push_back(zone->Get<ColliderTrigger>());
    mode.m_PilotFollowTrigger = TriggerWithSign(scene.GetOnly("PilotFollow"));
    mode.m_CallExtractionHeloTrigger = TriggerWithSign(scene.GetOnly("CallExtraction"));
    mode.m_EscapeTrigger = TriggerWithSign(scene.GetOnly("Escape"));
}

void AddRescueAircraft(SceneBuilder& scene, RescueMission& mode)
{
    const auto positionOf = [&](const char* name) { return scene.GetOnly(name)->LocalPosition(); };
    // The first three helicopters only take off at the start. The mission moves the fourth one to where it has to land.
    mode.m_SceneryFirstTakeOffHelo1 = AddAircraft(scene, "FirstTakeOffHelo1", positionOf("Landing1"));
    mode.m_SceneryFirstTakeOffHelo2 = AddAircraft(scene, "FirstTakeOffHelo2", positionOf("Landing2"));
    mode.m_SceneryFirstTakeOffHelo3 = AddAircraft(scene, "FirstTakeOffHelo3", positionOf("Landing3"));
    mode.m_ReinforcementHelo = AddAircraft(scene, "ReinforcementHelo", positionOf("Landing1"));
    // The Osprey that picks the players up at the end.
    mode.m_EscapeOspreyLandingPosition = scene.GetOnly("ExtractionLanding");
    mode.m_ExtractionOsprey = AddAircraft(scene, "ExtractionOsprey", positionOf("ExtractionLanding"),
                                          {.Drawing = "vehicles/extraction_aircraft", .LooksLeft = true});
    // For the characters of players who are on board.
    mode.m_EscapePlayerPosition = AddHiddenFloor(scene, positionOf("ExtractionLanding").x);
}

/// Adds what the rescue missions against soldiers and against zombies have in common.
template <class Mode>
Ref<Mode> AddRescue(SceneBuilder& scene, Battle& battle)
{
    const auto mode = battle.Managers.Add<Mode>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("AllyFollowing", 5);
    battle.AddPool("AllyVIPFollowing", 1);

    SetTriggers(scene, *mode);
    AddRescueAircraft(scene, *mode);
    mode->m_AllyPilotSpawnPoint = scene.GetOnly("Pilot");
    mode->m_ReinforcementTimerText = AddMissionText(scene, "ReinforcementTimer");
    return mode;
}

const SceneContent PilotRescueScene("PilotRescue", [](SceneBuilder& scene) {
    Battle battle(scene, "pilot_rescue");
    const auto mode = AddRescue<PilotRescue>(scene, battle);
    battle.AddVehicles("EnemyTechnical", 4);
    mode->m_MGGunnerSpawnPoints = scene.All("EnemyGunPost");
    mode->m_ATGunnerSpawnPoints = scene.All("EnemyRocketPost");
});

/// This scene leaves `PilotRescueZ::m_GiantZombieSpawnPoints` empty: giants that are there from the start would attack the players as soon
/// as the match begins.
const SceneContent PilotRescueZScene("PilotRescueZ", [](SceneBuilder& scene) {
    Battle battle(scene, "pilot_rescue_z");
    AddRescue<PilotRescueZ>(scene, battle);
    battle.AddPool("EnemyZombie", 24);
});

/// Adds objects that pass the moving train, such as signals. Each kind has its own interval.
void AddTrackside(SceneBuilder& scene, Battle& battle, std::vector<ScenerySpawnData> kinds)
{
    constexpr float HiddenDistance = 20;    // the objects appear and disappear out of view, this many units beyond the ends of the level
    const auto addPoint = [&](const char* name, float x) -> Ref<SceneObject> {
        auto& point = scene.Add(name);
        point.SetLocalPosition({x, 0});
        return point;
    };
    const auto generator = scene.Add("Trackside").Add<MovingSceneryGenerator>();
    generator->m_SceneryCreatePoint = addPoint("TracksideAhead", battle.Width + HiddenDistance);
    generator->m_SceneryDestroyPoint = addPoint("TracksideBehind", -HiddenDistance);
    for (const auto& kind : kinds)
        battle.AddPool(kind.name, 2);    // enough, since the pool creates more objects when it is empty
    generator->m_ScenerySpawnData = std::move(kinds);
}

/// Adds the helicopters that bring the players to the train and fetch them at the end.
void AddTrainHelicopters(SceneBuilder& scene, TrainMission& mode, float levelWidth)
{
    mode.m_SpawnHelicopter = AddAircraft(scene, "SpawnHelicopter", scene.GetOnly("FirstLanding")->LocalPosition(),
                                         {.States = "train_helicopter", .LooksLeft = true});
    auto& exit = mode.m_SpawnHelicopter->Object().AddChild("PlayerPosition");
    exit.SetLocalPosition({0, -0.5f});    // the players jump out here
    mode.m_EscapeHelicopter =
        AddAircraft(scene, "EscapeHelicopter", scene.GetOnly("EscapeLanding")->LocalPosition(), {.States = "train_helicopter"});
    const auto hiddenFloor = AddHiddenFloor(scene, levelWidth / 2);    // for the characters of players who are on board
    mode.m_EscapePlayerPosition = hiddenFloor;
    mode.m_PlayerStartingPosition = hiddenFloor;
}

/// Builds what both missions on a train have in common.
Battle BuildTrain(SceneBuilder& scene, const char* level, const TrainDesign& design)
{
    Battle battle(scene, level);
    const auto mode = battle.Managers.Add<TrainMission>(design);
    battle.AddMatch(scene, *mode);
    battle.Managers.Get<InGameUnitManager>()->m_SpawnPoints = scene.All("RiderPlace");    // where enemies appear on the train
    // Cover that hides the enemies behind it.
    battle.AddPool("ContainerScreen", 4);
    battle.AddPool("DoorScreen", 5);

    const char* const bomb = "C4_Side";
    battle.AddPool(bomb, 1);

    const auto bossZones = scene.AllFromLeft("BossZone");
    const auto bossPositions = scene.AllFromLeft("BossPlace");
    // When the players reach a zone, the boss appears at the position with the same index.
    for (size_t i = 0; i < bossPositions.size(); ++i)
        mode->m_MiniBossTriggers.push_back({bossZones.at(i)->Get<ColliderTrigger>(), bossPositions[i]});
    mode->m_BombPlantTrigger = TriggerWithSign(scene.GetOnly("BombPlant"));
    mode->m_EscapeTrigger = TriggerWithSign(scene.GetOnly("Escape"));
    mode->m_C4SpawnPoint = scene.GetOnly("BombPlace");
    mode->m_SceneryC4Prefab = bomb;
    mode->m_DetonateSound = Sound("DetonateSound");
    AddTrainHelicopters(scene, *mode, battle.Width);
    return battle;
}

const SceneContent Trains[] = {
    {"TrainAssault",
     [](SceneBuilder& scene) {
         auto battle = BuildTrain(scene, "train_assault", TrainDesign::Soldiers);
         AddTrackside(scene, battle, {{"NightSignal", 4.7f}, {"NightSignalBox", 9.1f}, {"NightWaterTower", 13.3f}});
     }},
    {"TrainAssaultZ",
     [](SceneBuilder& scene) {
         auto battle = BuildTrain(scene, "train_assault_z", TrainDesign::Zombies);
         battle.AddPool("EnemyZombie", 24);
         AddTrackside(scene, battle, {{"SnowySignal", 11.3f}, {"SnowyWaterTower", 19.7f}});
     }},
};
}
}
