#pragma once

#include "game/modes/stealth/stealth_mission.h"

namespace Korvane {
/// A stealth mission in which the players take all documents from a base and escape.
class BaseInfiltration : public StealthMission {
public:
    std::vector<Ref<SceneObject>> m_LootSpots;    // where the documents lie; set by the scene

    BaseInfiltration();

private:
    void OnAwake() override;
    void OnGameStart() override;
    void SyncTakeLoot();

    int m_CollectedLoots = 0;
};
}
