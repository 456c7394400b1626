#pragma once

#include "game/modes/rescue/rescue_mission.h"
#include "game/scenery/spawn_point.h"

namespace Korvane {
/// The rescue of a pilot from soldiers, stationary gunners and armed pickup trucks.
class PilotRescue : public RescueMission {
public:
    PilotRescue();

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_MGGunnerSpawnPoints, m_ATGunnerSpawnPoints;
    float m_StationaryEnemyAttackRange = 8.5f;    // units

private:
    void SpawnStationaryUnits() override;
    void SpawnStationaryEnemy(UnitType unitType, Vec2 position);
    void SpawnSpecialEnemy(Vec2 position) override;
};
}
