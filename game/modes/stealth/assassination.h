#pragma once

#include "game/modes/stealth/stealth_mission.h"

namespace Korvane {
/// One officer, well guarded, and the way back to the car.
class Assassination : public StealthMission {
public:
    // Set by the scene.
    Ref<SceneObject> m_TargetSpawnPoint;
    Ref<SceneObject> m_EngineActivatedEscapingCarFX;    // seen and heard once they can flee

    Assassination();

private:
    void OnAwake() override;
    void OnGameStart() override;
    void EnableEscape();
};
}
