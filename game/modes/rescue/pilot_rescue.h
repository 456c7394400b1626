#pragma once

#include "game/modes/rescue/rescue_mission.h"
#include "game/scenery/spawn_point.h"

namespace Korvane {
/// The way to the pilot is held by soldiers: gunners at their posts, and armed pickups.
class PilotRescue : public RescueMission {
public:
    PilotRescue();

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_MGGunnerSpawnPoints, m_ATGunnerSpawnPoints;
    float m_StationaryEnemyAttackRange = 8.5f;    // units

    int ExtraCashReward() const override { return GetExtraReward(2.5f, 7.5f); }
    int ExtraEXPReward() const override { return GetExtraReward(5, 15); }

private:
    int GetExtraReward(float gunner, float technical) const;
    void SpawnStationaryUnits() override;
    void SpawnStationaryEnemy(UnitType unitType, Vec2 position);
    void SpawnSpecialEnemy(Vec2 position) override;

    int m_KilledMGGunner = 0, m_KilledATGunner = 0, m_KilledTechnical = 0;
};
}
