#pragma once

#include "game/kinds/modes.h"
#include "game/modes/capture/capture_mode.h"

namespace Korvane {
class HowitzerController;

/// A landing on a beach. The players win when they have captured all flags. Bunkers block the way, and both sides always get new units.
class Overlord : public CaptureMode {
public:
    // Set by the scene.
    std::vector<Ref<SceneObject>> m_BunkerSpawnPoints;
    Ref<SceneObject> m_EnemyMinimumSpawnPoint;    // while all allies are to the left of it, enemies spawn to its right
    std::vector<Ref<HowitzerController>> m_HowitzerControllers;

    Overlord() : CaptureMode(GameMode::Overlord) {}

private:
    static constexpr size_t ProductionCount = 4;    // soldiers and three kinds of vehicles

    // overlord.cpp
    void OnGameStart() override;
    void HandleCapturePoint(CapturePoint& point) override;
    void SyncCaptured() override;
    Routine CoPlayRandomMortarSounds();
    Routine CoPlayRandomHowitzerScenery(Ref<HowitzerController> howitzer);

    // overlord_units.cpp
    void StartArmies();
    Vec2 GetEnemySpawnPosition() const override;
    void CountKill() override {}    // kills in this mode don't count as lifetime kills
    void Equip(UnitSpawnData& unit, FieldUnit gunner) const override;
    void CreateEnemyBunker(Vec2 position);
    Routine CoSpawnUnits(UnitTeam team, size_t production);

    int m_AliveUnits[2][ProductionCount] = {};    // indices: `IndexOf(team)`, then the production
};
}
