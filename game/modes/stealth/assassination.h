#pragma once

#include "game/modes/stealth/stealth_mission.h"

namespace Korvane {
/// A stealth mission in which the players kill an officer and escape by car.
class Assassination : public StealthMission {
public:
    // Set by the scene.
    Ref<SceneObject> m_TargetSpawnPoint;
    Ref<SceneObject> m_EngineActivatedEscapingCarFX;    // active once the players can escape

    Assassination();

private:
    void OnAwake() override;
    void OnGameStart() override;
    void EnableEscape();
};
}
