#pragma once

#include "game/modes/stealth/stealth_mission.h"

namespace Korvane {
/// A robbery: all loot of the base, and out again.
class BaseInfiltration : public StealthMission {
public:
    std::vector<Ref<SceneObject>> m_LootSpots;    // set by the scene

    BaseInfiltration();

private:
    void OnAwake() override;
    void OnGameStart() override;
    void SyncTakeLoot();

    int m_CollectedLoots = 0;
};
}
