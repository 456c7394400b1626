#include "content/scenes/battle.h"
#include "content/screens/mission_texts.h"
#include "engine/drawing/world_label.h"
#include "game/modes/escort/vip_escort.h"
#include "game/modes/escort/zombie_street.h"
#include "game/scenery/event_trigger.h"

using namespace Korvane;

namespace {
const SceneContent Escort("VIPEscort", [](SceneBuilder& scene) {
    Battle battle(scene, "vip_escort");
    const auto mode = battle.Managers.Add<VIPEscort>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("AllyVIPFollowing", 1);
    battle.AddVehicles("AllyHMGVFollowing", 2);
    battle.AddVehicles("EnemyTechnical", 3);
    const auto column = scene.All("ColumnPlace");    // from its rear to its front
    mode->m_AllyRearHMGVSpawnPoint = column.at(0);
    mode->m_AllyVIPSpawnPoint = column.at(1);
    mode->m_AllyRearRiflemanSpawnPoint = column.at(2);
    mode->m_AllyFrontRiflemanSpawnPoint = column.at(3);
    mode->m_AllyFrontHMGVSpawnPoint = column.at(4);
    mode->m_StartingAllyStationaryMGSpawnPoints = scene.All("AllyGunPost");
    mode->m_EnemyStationaryMGSpawnPoints = scene.All("EnemyGunPost");
    mode->m_DestinationAllySpawnPoints = scene.All("AllySpawnPoint");
    const auto lines = scene.All("ColliderTrigger");    // in the order in which the column crosses them
    mode->m_EnemyStartSpawnTrigger = lines.at(0)->Get<ColliderTrigger>();
    mode->m_EnemyFinalAssaultTrigger = lines.at(1)->Get<ColliderTrigger>();
    mode->m_EnemyStopSpawnTrigger = lines.at(2)->Get<ColliderTrigger>();
    mode->m_MissionCompleteTrigger = lines.at(3)->Get<ColliderTrigger>();
    const auto signs = scene.All("SignText");
    mode->m_MoveToDestinationIndicator = signs.at(0)->Get<WorldLabel>();
    mode->m_DestinationIndicator = signs.at(1)->Get<WorldLabel>();
    mode->m_ResupplyTimerText = AddMissionText(scene, "ResupplyTimer");
});

const SceneContent Street("ZombieStreet", [](SceneBuilder& scene) {
    Battle battle(scene, "zombie_street");
    const auto mode = battle.Managers.Add<ZombieStreet>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("EnemyZombie", 24);
    const auto survivors = scene.All("ColumnPlace");    // in the order in which they are met
    mode->m_StartingAllySpawnPoint = survivors.at(0);
    mode->m_AllyCivilianSpawnPoint = survivors.at(1);
    mode->m_AllyPoliceSpawnPoint = survivors.at(2);
    mode->m_AllyMachineGunnerSpawnPoints = scene.All("AllyGunPost");
    mode->m_AllyFollowingSoldierSpawnPoints = scene.All("AllySpawnPoint");
    mode->m_AmmoSpawnPoints = scene.All("AmmoPile");
    for (const auto& zone : scene.All("ColliderTrigger"))
        mode->m_Zones.push_back(zone->Get<ColliderTrigger>());
    const auto signs = scene.All("SignText");
    mode->m_ObjectIndicatorRunText = signs.at(0)->Get<WorldLabel>();
    mode->m_ObjectIndicatorGoalText = signs.at(1)->Get<WorldLabel>();
});
}
