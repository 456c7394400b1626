// Missions that lead from zone to zone: the coast where a pilot went down, and the train.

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
/// The mission writes what is to be done there.
Ref<ColliderTrigger> AddSign(const Ref<SceneObject>& zone)
{
    AddWaySign(*zone);
    return zone->Get<ColliderTrigger>();
}

template <class Mode>
Ref<Mode> AddRescue(SceneBuilder& scene, Battle& battle)
{
    const auto mode = battle.Managers.Add<Mode>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("AllyFollowing", 5);
    battle.AddUnits("AllyVIPFollowing", 1);

    mode->m_SpawnAllyPilotTrigger = scene.The<ColliderTrigger>("PilotAppears");
    for (const auto& zone : scene.All("NextPhase"))
        mode->m_NextPhaseTriggers.push_back(zone->template Get<ColliderTrigger>());
    mode->m_PilotFollowTrigger = AddSign(scene.The("PilotFollow"));
    mode->m_CallExtractionHeloTrigger = AddSign(scene.The("CallExtraction"));
    mode->m_EscapeTrigger = AddSign(scene.The("Escape"));

    const auto place = [&](const char* name) { return scene.The(name)->LocalPosition(); };
    mode->m_SceneryFirstTakeOffHelo1 = AddAircraft(scene, "FirstTakeOffHelo1", place("Landing1"));
    mode->m_SceneryFirstTakeOffHelo2 = AddAircraft(scene, "FirstTakeOffHelo2", place("Landing2"));
    mode->m_SceneryFirstTakeOffHelo3 = AddAircraft(scene, "FirstTakeOffHelo3", place("Landing3"));
    mode->m_ReinforcementHelo = AddAircraft(scene, "ReinforcementHelo", place("Landing1"));
    mode->m_EscapeOspreyLandingPosition = scene.The("ExtractionLanding");
    mode->m_ExtractionOsprey =
        AddAircraft(scene, "ExtractionOsprey", place("ExtractionLanding"), {.Drawing = "vehicles/extraction_aircraft", .LooksLeft = true});
    mode->m_EscapePlayerPosition = AddCabin(scene, place("ExtractionLanding").x);
    mode->m_AllyPilotSpawnPoint = scene.The("Pilot");
    mode->m_ReinforcementTimerText = AddMissionText(scene, "ReinforcementTimer");
    return mode;
}

const SceneContent Coast("PilotRescue", [](SceneBuilder& scene) {
    Battle battle(scene, "pilot_rescue");
    const auto mode = AddRescue<PilotRescue>(scene, battle);
    battle.AddVehicles("EnemyTechnical", 4);
    mode->m_MGGunnerSpawnPoints = scene.All("EnemyGunPost");
    mode->m_ATGunnerSpawnPoints = scene.All("EnemyRocketPost");
});

/// No giant waits for the players here: he would come at once.
const SceneContent CoastByNight("PilotRescueZ", [](SceneBuilder& scene) {
    Battle battle(scene, "pilot_rescue_z");
    AddRescue<PilotRescueZ>(scene, battle);
    battle.AddUnits("EnemyZombie", 24);
});

/// Signals and houses that the train leaves behind, each kind in its own time.
void AddTrackside(SceneBuilder& scene, Battle& battle, std::vector<ScenerySpawnData> things)
{
    constexpr float Beyond = 20;    // units past the ends of the level, where nobody sees them come and go
    const auto place = [&](const char* name, float x) -> Ref<SceneObject> {
        auto& point = scene.Add(name);
        point.SetLocalPosition({x, 0});
        return point;
    };
    const auto generator = scene.Add("Trackside").Add<MovingSceneryGenerator>();
    generator->m_SceneryCreatePoint = place("TracksideAhead", battle.Width + Beyond);
    generator->m_SceneryDestroyPoint = place("TracksideBehind", -Beyond);
    for (const auto& thing : things)
        battle.AddUnits(thing.name, 2);
    generator->m_ScenerySpawnData = std::move(things);
}

Battle BuildTrain(SceneBuilder& scene, const char* level, const TrainDesign& design)
{
    Battle battle(scene, level);
    const auto mode = battle.Managers.Add<TrainMission>(design);
    battle.AddMatch(scene, *mode);
    battle.Managers.Get<InGameUnitManager>()->m_SpawnPoints = scene.All("RiderPlace");
    battle.AddUnits("ContainerScreen", 4);
    battle.AddUnits("DoorScreen", 5);
    battle.AddUnits("C4_Side", 1);

    const auto bossZones = scene.AllFromLeft("BossZone"), bossPlaces = scene.AllFromLeft("BossPlace");
    for (size_t i = 0; i < bossPlaces.size(); ++i)
        mode->m_MiniBossTriggers.push_back({bossZones.at(i)->Get<ColliderTrigger>(), bossPlaces[i]});
    mode->m_BombPlantTrigger = AddSign(scene.The("BombPlant"));
    mode->m_EscapeTrigger = AddSign(scene.The("Escape"));
    mode->m_C4SpawnPoint = scene.The("BombPlace");
    mode->m_SceneryC4Prefab = "C4_Side";
    mode->m_DetonateSound = Sound("DetonateSound");

    mode->m_SpawnHelicopter = AddAircraft(scene, "SpawnHelicopter", scene.The("FirstLanding")->LocalPosition(),
                                          {.States = "train_helicopter", .LooksLeft = true});
    auto& door = mode->m_SpawnHelicopter->Object().AddChild("Sprite").AddChild("PlayerPosition");
    door.SetLocalPosition({0, -0.5f});
    mode->m_EscapeHelicopter =
        AddAircraft(scene, "EscapeHelicopter", scene.The("EscapeLanding")->LocalPosition(), {.States = "train_helicopter"});
    mode->m_PlayerStartingPosition = mode->m_EscapePlayerPosition = AddCabin(scene, battle.Width / 2);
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
         auto battle = BuildTrain(scene, "train_assault_z", TrainDesign::Dead);
         battle.AddUnits("EnemyZombie", 24);
         AddTrackside(scene, battle, {{"SnowySignal", 11.3f}, {"SnowyWaterTower", 19.7f}});
     }},
};
}
}
