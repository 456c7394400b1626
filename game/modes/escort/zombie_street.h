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
/// A mission in which the players run through a street full of zombies. A civilian, a police officer and soldiers on the way can join them,
/// but the mission is won without them, too.
class ZombieStreet : public GameModeBase {
public:
    ZombieStreet() : GameModeBase(GameMode::ZombieStreet) {}

    /// The zones, in the order in which the players reach them.
    enum Zone : int { CivilianAppears, CivilianFollows, PoliceAppears, PoliceFollows, SoldiersAppear, FinalSpawn, Goal, ZoneCount };

    // Set by the scene.
    Ref<SceneObject> m_StartingAllySpawnPoint, m_AllyCivilianSpawnPoint, m_AllyPoliceSpawnPoint;
    std::vector<Ref<SceneObject>> m_AllyMachineGunnerSpawnPoints, m_AllyFollowingSoldierSpawnPoints, m_AmmoSpawnPoints;
    std::vector<Ref<ColliderTrigger>> m_Zones;    // one for each `Zone`, in the same order
    Ref<WorldLabel> m_ObjectIndicatorRunText, m_ObjectIndicatorGoalText;

    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnAwake() override;
    void OnGameStart() override;

    /// Called on the master when the first player enters a zone.
    void HandleZone(Zone zone);
    void ShowNews(bool isPolice);
    void SpawnAllySoldiers();
    void SpawnMachineGunners();
    void SpawnFollowingSoldiers();

    // The zombies, on the master.
    enum class ZombieKind : uint8_t { Ordinary, Giant };
    enum class Side : uint8_t { AheadOfPlayers, BehindPlayers };
    Routine SpawnZombies();
    Routine CoSpawnGroups(float interval);
    Routine CoChasePlayers(float interval);
    void SpawnGroup(bool hasGiants);
    void SpawnZombie(ZombieKind kind, Side side);

    Ref<HumanoidFollowingCharacterController> m_AllyCivilian, m_AllyPolice;
    bool m_FinalSpawn = false;
    int m_EnemyEnhancer = 0;        // rises over time; each step adds health to new zombies
    int m_SpawnedEnemyCount = 0;    // zombies alive now
};
}
