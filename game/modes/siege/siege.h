#pragma once

#include "game/modes/siege/siege_mission.h"

namespace Korvane {
/// Midnight, rain, and one lit window on every floor of the tower.
class Siege : public SiegeMission {
public:
    Siege();

    std::vector<Ref<SceneObject>> m_EnemyStationarySpawns;    // in the street; set by the scene

private:
    void SpawnStreetEnemies() override;
    HumanoidGunnerController& SpawnFloorEnemy(const SpawnPoint& point) override;
    HumanoidCharacterController& SpawnBoss(Vec2 place, float players) override;
    GotScoreType Collect(LootType type) override;
    std::string CollectedText() const override;

    int m_CollectedWeapons = 0, m_CollectedDrugs = 0;    // by the squad
};
}
