#pragma once

#include "game/modes/rescue/rescue_mission.h"

namespace Korvane {
/// The same coast by night, and only the dead are awake.
class PilotRescueZ : public RescueMission {
public:
    PilotRescueZ();

    std::vector<Ref<SceneObject>> m_GiantZombieSpawnPoints;    // set by the scene: of those who are there from the start

private:
    void SpawnStationaryUnits() override;
    void SpawnSpecialEnemy(Vec2 position) override;
};
}
