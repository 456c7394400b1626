#pragma once

#include "game/kinds/modes.h"
#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/scenery/event_trigger.h"

class Label;
class WorldLabel;

namespace Korvane {
/// A column rolls through a canyon: a VIP, two riflemen and two armed cars follow the master's player, and whoever waits
/// along the road wants the VIP dead.
class VIPEscort : public GameModeBase {
public:
    VIPEscort() : GameModeBase(GameMode::VIPEscort) {}

    // Set by the scene.
    Ref<SceneObject> m_AllyVIPSpawnPoint, m_AllyFrontRiflemanSpawnPoint, m_AllyRearRiflemanSpawnPoint, m_AllyFrontHMGVSpawnPoint,
        m_AllyRearHMGVSpawnPoint;
    std::vector<Ref<SceneObject>> m_StartingAllyStationaryMGSpawnPoints, m_EnemyStationaryMGSpawnPoints, m_DestinationAllySpawnPoints;
    // The lines on the way, each crossed once.
    Ref<ColliderTrigger> m_EnemyStartSpawnTrigger, m_EnemyFinalAssaultTrigger, m_EnemyStopSpawnTrigger, m_MissionCompleteTrigger;
    Ref<WorldLabel> m_MoveToDestinationIndicator, m_DestinationIndicator;
    Ref<Label> m_ResupplyTimerText;

    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnAwake() override;
    void OnGameStart() override;

    // The column.
    void SpawnColumn();

    // The lines.
    void HandleEnemyStartSpawnTrigger();
    void HandleEnemyStopSpawnTrigger();
    Routine CoStartResupplyTimer();

    // The enemies.
    void SpawnStationaryMG(UnitTeam team, Vec2 position);
    Routine CoSpawnEnemies();
    void SpawnEnemyInfantry();
    void SpawnEnemyTechnical();
    void HandleEnemyDead();

    RoutineHandle m_CoSpawnEnemies;
    bool m_EnemyFinalAssault = false;
    bool m_Resupply = true;    // the countdown goes on after its next drop
    size_t m_CurrentPhase = 0;
    int m_KilledInPhase = 0, m_KillCountForSpawnTechnical = 30;
    float m_WaitNextEnemySpawn = 1.5f;    // seconds
    int m_SpawnedEnemyCount = 0;          // alive
};
}
