#pragma once

#include "game/modes/rescue/rescue_mission.h"

namespace Korvane {
/// The rescue of a pilot from zombies.
class PilotRescueZ : public RescueMission {
public:
    PilotRescueZ();

    std::vector<Ref<SceneObject>> m_GiantZombieSpawnPoints;    // of the giants that are there from the start; set by the scene

private:
    void SpawnStationaryUnits() override;
    void SpawnSpecialEnemy(Vec2 position) override;
};
}
