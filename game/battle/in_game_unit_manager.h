#pragma once

#include "game/characters/base_character_controller.h"
#include "game/frame/singletons.h"

#include <optional>
#include <vector>

namespace Korvane::Events {
using UnitSpawnEvent = Event<SceneObject&>;
}

namespace Korvane {
/// Spawns the AI units of a battle and lists the living units of both teams. Only the master spawns units; they appear on all machines.
class InGameUnitManager : public SceneManager<InGameUnitManager> {
public:
    using UnitList = std::vector<Ref<BaseCharacterController>>;

    std::vector<Ref<SceneObject>> m_SpawnPoints;
    // The units of each team go to its point while there are no opponents.
    Ref<SceneObject> m_AllyDefaultTargetPoint, m_EnemyDefaultTargetPoint;
    bool m_HasEnemyVehicles = false;    // whether enemy vehicles may appear in this battle; set in `content/scenes`

    /// Returns the living units of a team in the order of their spawning. On the master, these are the AI units and all players. On other
    /// machines, the AI units are missing: use `FindLiving` there.
    const UnitList& GetSpawnedUnits(UnitTeam team) const { return team == UnitTeam::Enemy ? m_SpawnedEnemies : m_SpawnedAllies; }
    const UnitList& SpawnedAllies() const { return m_SpawnedAllies; }
    const UnitList& SpawnedEnemies() const { return m_SpawnedEnemies; }
    /// Adds a unit that none of the functions below has spawned, such as a player, unless it is in the list already. The caller removes it
    /// when it dies.
    void AddAlly(BaseCharacterController& unit);
    /// Removes a unit that has died or leaves the match alive.
    void Remove(const BaseCharacterController* unit);
    /// Returns the living AI units and players of a team, on all machines.
    static UnitList FindLiving(UnitTeam team);
    SceneObject& GetSpawnPointByIndex(int index) const { return *m_SpawnPoints.at(static_cast<size_t>(index)); }

    /// Creates a unit from the pool group with the name `pool`, with 100 health. The unit is in none of the lists.
    BaseCharacterController& SpawnUnit(std::string_view pool, Vec2 position);
    // These functions also add the unit to the list of its team.
    BaseCharacterController& SpawnEnemy(std::string_view pool, Vec2 position);
    BaseCharacterController& SpawnAlly(std::string_view pool, Vec2 position);

    Events::UnitSpawnEvent& OnEnemySpawn() { return m_OnEnemySpawn; }
    /// Returns where an enemy was killed within the last half second, or nothing. Only works on the master.
    std::optional<Vec2> FindRecentKillPosition() const;

private:
    void OnFrame() override;
    BaseCharacterController& SpawnForTeam(UnitTeam team, std::string_view pool, Vec2 position);

    UnitList m_SpawnedAllies, m_SpawnedEnemies;
    Events::UnitSpawnEvent m_OnEnemySpawn;
    Vec2 m_LastKillPosition;
    double m_LastKillAt = -1;    // game time, in seconds; -1: no enemy was killed yet
};
}
