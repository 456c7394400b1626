#pragma once

#include "game/modes/siege/siege_mission.h"

namespace Korvane {
/// The siege of a building held by soldiers, where the players collect weapons and drugs.
class Siege : public SiegeMission {
public:
    Siege();

    std::vector<Ref<SceneObject>> m_EnemyStationarySpawns;    // spawn points of the gunners in the street; set by the scene

private:
    void SpawnStreetEnemies() override;
    HumanoidGunnerController& SpawnFloorEnemy(const SpawnPoint& point) override;
    HumanoidCharacterController& SpawnBoss(Vec2 position, int playerCount) override;
    GotScoreType AddCollected(LootType type) override;
    std::string CollectedText() const override;

    int m_CollectedWeapons = 0, m_CollectedDrugs = 0;    // by all players together
};
}
