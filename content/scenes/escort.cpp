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
    battle.AddPool("AllyVIPFollowing", 1);
    battle.AddVehicles("AllyHMGVFollowing", 2);
    battle.AddVehicles("EnemyTechnical", 3);
    mode->m_AllyRearHMGVSpawnPoint = scene.GetOnly("RearCar");
    mode->m_AllyVIPSpawnPoint = scene.GetOnly("VIP");
    mode->m_AllyRearRiflemanSpawnPoint = scene.GetOnly("RearRifleman");
    mode->m_AllyFrontRiflemanSpawnPoint = scene.GetOnly("FrontRifleman");
    mode->m_AllyFrontHMGVSpawnPoint = scene.GetOnly("FrontCar");
    mode->m_StartingAllyStationaryMGSpawnPoints = scene.All("AllyGunPost");
    mode->m_EnemyStationaryMGSpawnPoints = scene.All("EnemyGunPost");
    mode->m_DestinationAllySpawnPoints = scene.All("AllySpawnPoint");
    mode->m_EnemyStartSpawnTrigger = scene.GetOnly<ColliderTrigger>("EnemyStartSpawn");
    mode->m_EnemyFinalAssaultTrigger = scene.GetOnly<ColliderTrigger>("EnemyFinalAssault");
    mode->m_EnemyStopSpawnTrigger = scene.GetOnly<ColliderTrigger>("EnemyStopSpawn");
    mode->m_MissionCompleteTrigger = scene.GetOnly<ColliderTrigger>("MissionComplete");
    mode->m_MoveToDestinationIndicator = scene.GetOnly<WorldLabel>("RoadSign");
    mode->m_DestinationIndicator = scene.GetOnly<WorldLabel>("DestinationSign");
    mode->m_ResupplyTimerText = AddMissionText(scene, "ResupplyTimer");
});

const SceneContent ZombieStreetScene("ZombieStreet", [](SceneBuilder& scene) {
    Battle battle(scene, "zombie_street");
    const auto mode = battle.Managers.Add<ZombieStreet>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("EnemyZombie", 24);
    mode->m_StartingAllySpawnPoint = scene.GetOnly("StartingAlly");
    mode->m_AllyCivilianSpawnPoint = scene.GetOnly("Civilian");
    mode->m_AllyPoliceSpawnPoint = scene.GetOnly("Police");
    mode->m_AllyMachineGunnerSpawnPoints = scene.All("AllyGunPost");
    mode->m_AllyFollowingSoldierSpawnPoints = scene.All("AllySpawnPoint");
    mode->m_AmmoSpawnPoints = scene.All("AmmoPile");
    // In the order of `ZombieStreet::Zone`.
    for (const char* zone :
         {"CivilianAppears", "CivilianFollows", "PoliceAppears", "PoliceFollows", "SoldiersAppear", "FinalSpawn", "Goal"})
        mode->m_Zones.push_back(scene.GetOnly<ColliderTrigger>(zone));
    mode->m_ObjectIndicatorRunText = scene.GetOnly<WorldLabel>("RunSign");
    mode->m_ObjectIndicatorGoalText = scene.GetOnly<WorldLabel>("GoalSign");
});
}
}
