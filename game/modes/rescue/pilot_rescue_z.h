#pragma once

#include "game/modes/rescue/rescue_mission.h"

namespace Korvane {
/// The same coast by night, and only the dead are awake.
class PilotRescueZ : public RescueMission {
public:
    PilotRescueZ();

    std::vector<Ref<SceneObject>> m_GiantZombieSpawnPoints;    // set by the scene: of those who are there from the start

    Korvane::GameMode GameMode() const override { return Korvane::GameMode::PilotRescueZ; }
    int ClearCashReward() const override { return 50; }
    float KillCashReward() const override { return 0.25f; }
    int ExtraCashReward() const override { return static_cast<int>(KillCashReward() * static_cast<float>(m_KilledGiantZombie) * 5); }
    int ExtraEXPReward() const override { return static_cast<int>(KillEXPReward() * static_cast<float>(m_KilledGiantZombie) * 10); }

private:
    void SpawnStationaryUnits() override;
    void SpawnSpecialEnemy(Vec2 position) override;

    int m_KilledGiantZombie = 0;
};
}
