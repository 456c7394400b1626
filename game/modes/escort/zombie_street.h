#pragma once

#include "game/kinds/modes.h"
#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/scenery/event_trigger.h"

namespace Korvane {
class HumanoidFollowingCharacterController;
}
class WorldLabel;

namespace Korvane {
/// A street full of the dead, and a goal at its end. Who is still alive along the way joins the players; whether he gets there
/// is up to them.
class ZombieStreet : public GameModeBase {
public:
    ZombieStreet() : GameModeBase(GameMode::ZombieStreet) {}

    /// In the order in which the street leads through them.
    enum Zone : int { CivilianAppears, CivilianFollows, PoliceAppears, PoliceFollows, SoldiersAppear, FinalSpawn, Goal, ZoneCount };

    // Set by the scene.
    Ref<SceneObject> m_StartingAllySpawnPoint, m_AllyCivilianSpawnPoint, m_AllyPoliceSpawnPoint;
    std::vector<Ref<SceneObject>> m_AllyMachineGunnerSpawnPoints, m_AllyFollowingSoldierSpawnPoints, m_AmmoSpawnPoints;
    std::vector<Ref<ColliderTrigger>> m_Zones;    // one of each kind
    Ref<WorldLabel> m_ObjectIndicatorRunText, m_ObjectIndicatorGoalText;

    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnAwake() override;
    void OnGameStart() override;

    /// On the master, once each.
    void ReachZone(Zone zone);
    void ShowNews(bool isPolice);
    void SpawnAllySoldiers();

    // The dead.
    Routine SpawnZombies();
    void SpawnZombie(bool isGiant, bool isAhead);

    Ref<HumanoidFollowingCharacterController> m_AllyCivilian, m_AllyPolice;
    bool m_FinalSpawn = false;
    int m_EnemyEnhancer = 0, m_SpawnedEnemyCount = 0;
};
}
