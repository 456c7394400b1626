#pragma once

#include "game/modes/rescue/rescue_mission.h"

namespace Korvane {
/// The same coast by night, and only the dead are awake.
class PilotRescueZ : public RescueMission {
public:
    PilotRescueZ();

    std::vector<Ref<SceneObject>> m_GiantZombieSpawnPoints;    // set by the scene: of those who are there from the start

    int ExtraCashReward() const override { return static_cast<int>(1.25f * static_cast<float>(m_KilledGiantZombie)); }
    int ExtraEXPReward() const override { return 5 * m_KilledGiantZombie; }

private:
    void SpawnStationaryUnits() override;
    void SpawnSpecialEnemy(Vec2 position) override;

    int m_KilledGiantZombie = 0;
};
}
