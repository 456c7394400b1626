#pragma once

#include "game/modes/stealth/stealth_mission.h"

namespace Korvane {
/// A robbery: all loot of the base, and out again.
class BaseInfiltration : public StealthMission {
public:
    std::vector<Ref<SceneObject>> m_LootSpots;    // set by the scene

    BaseInfiltration();
    int ExtraCashReward() const override { return 10 * m_CollectedLoots + GetStealthKillReward(7); }
    int ExtraEXPReward() const override { return 20 * m_CollectedLoots + GetStealthKillReward(14); }

private:
    void OnAwake() override;
    void OnGameStart() override;
    void SyncTakeLoot();

    int m_CollectedLoots = 0;
};
}
