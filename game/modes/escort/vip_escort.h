#pragma once

#include "game/kinds/modes.h"
#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/scenery/event_trigger.h"

class Label;
class WorldLabel;

namespace Korvane {
/// A mission in which the players escort a VIP through a canyon. The VIP, two riflemen and two armed cars follow the master's player. The
/// mission fails when the VIP dies.
class VIPEscort : public GameModeBase {
public:
    VIPEscort() : GameModeBase(GameMode::VIPEscort) {}

    // Set by the scene.
    Ref<SceneObject> m_AllyVIPSpawnPoint, m_AllyFrontRiflemanSpawnPoint, m_AllyRearRiflemanSpawnPoint, m_AllyFrontHMGVSpawnPoint,
        m_AllyRearHMGVSpawnPoint;
    std::vector<Ref<SceneObject>> m_StartingAllyStationaryMGSpawnPoints, m_EnemyStationaryMGSpawnPoints, m_DestinationAllySpawnPoints;
    // The triggers on the road, in the order in which the players reach them. Each works once.
    Ref<ColliderTrigger> m_EnemyStartSpawnTrigger, m_EnemyFinalAssaultTrigger, m_EnemyStopSpawnTrigger, m_MissionCompleteTrigger;
    Ref<WorldLabel> m_MoveToDestinationIndicator, m_DestinationIndicator;
    Ref<Label> m_ResupplyTimerText;

    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnAwake() override;
    void OnGameStart() override;

    // The convoy, on the master.
    void SpawnVIP();
    void SpawnRiflemen();
    void SpawnCars();

    // Called on all machines when a player has reached the trigger.
    void HandleEnemyStartSpawnTrigger();
    void HandleEnemyStopSpawnTrigger();
    Routine CoStartResupplyTimer();

    // The other units, on the master.
    void SpawnDestinationAllies();
    void SpawnStationaryMG(UnitTeam team, Vec2 position);
    Routine CoSpawnEnemies();
    void SpawnEnemyInfantry();
    void SpawnEnemyTechnical();
    void HandleEnemyDead();
    void CountKillInPhase();

    RoutineHandle m_CoSpawnEnemies;
    bool m_EnemyFinalAssault = false;
    bool m_Resupply = true;    // whether another ammo drop follows the next one
    size_t m_CurrentPhase = 0;
    int m_KilledInPhase = 0;
    int m_KillCountForSpawnTechnical = 30;    // a technical appears when `Kills()` is a multiple of this number
    float m_WaitNextEnemySpawn = 1.5f;        // seconds between two enemies
    int m_SpawnedEnemyCount = 0;              // enemies alive now, without gunners and technicals
};
}
