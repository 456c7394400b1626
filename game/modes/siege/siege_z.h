#pragma once

#include "game/modes/siege/siege_mission.h"

namespace Korvane {
/// The siege of a building full of zombies, where the players collect blood samples.
class SiegeZ : public SiegeMission {
public:
    SiegeZ();

private:
    HumanoidGunnerController& SpawnFloorEnemy(const SpawnPoint& point) override;
    HumanoidCharacterController& SpawnBoss(Vec2 position, int playerCount) override;
    GotScoreType AddCollected(LootType type) override;
    std::string CollectedText() const override;

    int m_CollectedSamples = 0;    // by all players together
};
}
