#pragma once

#include "game/modes/siege/siege_mission.h"

namespace Korvane {
/// Midnight, rain, and one lit window on every floor of the tower.
class Siege : public SiegeMission {
public:
    Siege();

    std::vector<Ref<SceneObject>> m_EnemyStationarySpawns;    // in the street; set by the scene

    Korvane::GameMode GameMode() const override { return Korvane::GameMode::Siege; }
    int ClearCashReward() const override { return 200; }
    int ClearEXPReward() const override { return 400; }
    float KillCashReward() const override { return 1; }
    float KillEXPReward() const override { return 1; }
    int ExtraCashReward() const override { return 5 * (m_CollectedWeapons + m_CollectedDrugs); }
    int ExtraEXPReward() const override { return 10 * (m_CollectedWeapons + m_CollectedDrugs); }

private:
    void SpawnStreetEnemies() override;
    HumanoidGunnerController& SpawnFloorEnemy(const SpawnPoint& point) override;
    HumanoidCharacterController& SpawnBoss(Vec2 place, float players) override;
    GotScoreType Collect(LootType type) override;
    std::string CollectedText() const override;

    int m_CollectedWeapons = 0, m_CollectedDrugs = 0;    // by the squad
};
}
