#pragma once

#include "game/kinds/modes.h"
#include "game/modes/capture/capture_mode.h"

namespace Korvane {
class HowitzerController;

/// A landing: from the beach to the last battery, every flag must fall. Bunkers hold the way, and both armies are topped up
/// without end.
class Overlord : public CaptureMode {
public:
    // Set by the scene.
    std::vector<Ref<SceneObject>> m_BunkerSpawnPoints;
    Ref<SceneObject> m_EnemyMinimumSpawnPoint;    // no enemy comes for whoever is left of it
    std::vector<Ref<HowitzerController>> m_HowitzerControllers;

    Overlord() : CaptureMode(GameMode::Overlord) {}

private:
    static constexpr size_t ProducedKinds = 4;    // soldiers and three kinds of vehicles

    // overlord.cpp
    void OnGameStart() override;
    void HandleCapturePoint(CapturePoint& point) override;
    void SyncCaptured() override;
    Routine CoPlayRandomMortarSounds();
    Routine CoPlayRandomHowitzerScenery(Ref<HowitzerController> howitzer);

    // overlord_units.cpp
    void StartArmies();
    Vec2 GetEnemySpawnPosition() const override;
    void CountKill() override {}    // a landing is no hunt
    void Equip(UnitSpawnData& unit, FieldUnit gunner) const override;
    void CreateEnemyBunker(Vec2 place);
    Routine CoSpawnUnits(UnitTeam team, size_t kind);

    int m_AliveUnits[2][ProducedKinds] = {};    // allies, enemies
};
}
