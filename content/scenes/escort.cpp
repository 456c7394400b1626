#include "content/scenes/battle.h"
#include "content/screens/mode_displays.h"
#include "engine/drawing/world_label.h"
#include "game/modes/escort/vip_escort.h"
#include "game/modes/escort/zombie_street.h"
#include "game/scenery/event_trigger.h"

namespace Korvane {
namespace {
const SceneContent VIPEscortScene("VIPEscort", [](SceneBuilder& scene) {
    Battle battle(scene, "vip_escort");
    const auto mode = battle.Managers.Add<VIPEscort>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("AllyVIPFollowing", 1);
    battle.AddVehicles("AllyHMGVFollowing", 2);
    battle.AddVehicles("EnemyTechnical", 3);
    mode->m_AllyRearHMGVSpawnPoint = scene.The("RearCar");
    mode->m_AllyVIPSpawnPoint = scene.The("VIP");
    mode->m_AllyRearRiflemanSpawnPoint = scene.The("RearRifleman");
    mode->m_AllyFrontRiflemanSpawnPoint = scene.The("FrontRifleman");
    mode->m_AllyFrontHMGVSpawnPoint = scene.The("FrontCar");
    mode->m_StartingAllyStationaryMGSpawnPoints = scene.All("AllyGunPost");
    mode->m_EnemyStationaryMGSpawnPoints = scene.All("EnemyGunPost");
    mode->m_DestinationAllySpawnPoints = scene.All("AllySpawnPoint");
    mode->m_EnemyStartSpawnTrigger = scene.The<ColliderTrigger>("EnemyStartSpawn");
    mode->m_EnemyFinalAssaultTrigger = scene.The<ColliderTrigger>("EnemyFinalAssault");
    mode->m_EnemyStopSpawnTrigger = scene.The<ColliderTrigger>("EnemyStopSpawn");
    mode->m_MissionCompleteTrigger = scene.The<ColliderTrigger>("MissionComplete");
    mode->m_MoveToDestinationIndicator = scene.The<WorldLabel>("RoadSign");
    mode->m_DestinationIndicator = scene.The<WorldLabel>("DestinationSign");
    mode->m_ResupplyTimerText = AddMissionText(scene, "ResupplyTimer");
});

const SceneContent ZombieStreetScene("ZombieStreet", [](SceneBuilder& scene) {
    Battle battle(scene, "zombie_street");
    const auto mode = battle.Managers.Add<ZombieStreet>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("EnemyZombie", 24);
    mode->m_StartingAllySpawnPoint = scene.The("StartingAlly");
    mode->m_AllyCivilianSpawnPoint = scene.The("Civilian");
    mode->m_AllyPoliceSpawnPoint = scene.The("Police");
    mode->m_AllyMachineGunnerSpawnPoints = scene.All("AllyGunPost");
    mode->m_AllyFollowingSoldierSpawnPoints = scene.All("AllySpawnPoint");
    mode->m_AmmoSpawnPoints = scene.All("AmmoPile");
    // In the order of `ZombieStreet::Zone`.
    for (const char* zone :
         {"CivilianAppears", "CivilianFollows", "PoliceAppears", "PoliceFollows", "SoldiersAppear", "FinalSpawn", "Goal"})
        mode->m_Zones.push_back(scene.The<ColliderTrigger>(zone));
    mode->m_ObjectIndicatorRunText = scene.The<WorldLabel>("RunSign");
    mode->m_ObjectIndicatorGoalText = scene.The<WorldLabel>("GoalSign");
});
}
}
