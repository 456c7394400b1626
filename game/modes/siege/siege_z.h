#pragma once

#include "game/modes/siege/siege_mission.h"

namespace Korvane {
/// The tower without power, and full of zombies.
class SiegeZ : public SiegeMission {
public:
    SiegeZ();

private:
    HumanoidGunnerController& SpawnFloorEnemy(const SpawnPoint& point) override;
    HumanoidCharacterController& SpawnBoss(Vec2 place, float players) override;
    GotScoreType Collect(LootType type) override;
    std::string CollectedText() const override;

    int m_CollectedSamples = 0;    // by the squad
};
}
