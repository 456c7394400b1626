#pragma once

#include "game/characters/base_character_controller.h"
#include "game/frame/singletons.h"

#include <optional>
#include <vector>

namespace Korvane::Events {
using UnitSpawnEvent = Event<SceneObject&>;
}

namespace Korvane {
/// Makes the computer-controlled units of a battle, and knows who still stands on each side. The master spawns; the
/// objects appear for everybody.
class InGameUnitManager : public SceneManager<InGameUnitManager> {
public:
    using UnitList = std::vector<Ref<BaseCharacterController>>;

    std::vector<Ref<SceneObject>> m_SpawnPoints;
    // Where each side heads while it sees no opponent.
    Ref<SceneObject> m_AllyDefaultTargetPoint, m_EnemyDefaultTargetPoint;
    bool m_HasEnemyVehicles = false;    // set by the scene

    /// The living, in the order in which they came. Players add and remove themselves.
    UnitList& GetSpawnedUnits(UnitTeam team) { return m_SpawnedUnits[team == UnitTeam::Enemy]; }
    UnitList& SpawnedAllies() { return GetSpawnedUnits(UnitTeam::Ally); }
    UnitList& SpawnedEnemies() { return GetSpawnedUnits(UnitTeam::Enemy); }
    /// The living of a side, players among them, as every machine sees them. The lists above are the master's.
    static UnitList FindLiving(UnitTeam team);
    SceneObject& GetSpawnPointByIndex(int index) const { return *m_SpawnPoints.at(static_cast<size_t>(index)); }

    /// A unit of the pool group `key`, with 100 health and on no side's list.
    BaseCharacterController& SpawnUnit(std::string_view key, Vec2 position);
    /// One that fights for the enemy or for the player, whatever its key says.
    BaseCharacterController& SpawnEnemy(std::string_view key, Vec2 position);
    BaseCharacterController& SpawnAlly(std::string_view key, Vec2 position);

    Events::UnitSpawnEvent& OnEnemySpawn() { return m_OnEnemySpawn; }
    /// Where somebody killed an enemy a moment ago, on the master.
    std::optional<Vec2> JustFallenEnemy() const;

private:
    void OnFrame() override;
    BaseCharacterController& SpawnFor(UnitTeam team, std::string_view key, Vec2 position);

    UnitList m_SpawnedUnits[2];    // allies, enemies
    Events::UnitSpawnEvent m_OnEnemySpawn;
    Vec2 m_LastFallenEnemy;
    double m_LastFallenAt = -1;
};
}
