#pragma once

#include "game/modes/stealth/stealth_mission.h"

namespace Korvane {
/// One officer, well guarded, and the way back to the car.
class Assassination : public StealthMission {
public:
    using Base = GameModeBase;

    // Set by the scene.
    Ref<SceneObject> m_TargetSpawnPoint;
    Ref<SceneObject> m_EngineActivatedEscapingCarFX;    // seen and heard once they can flee

    Assassination();
    Korvane::GameMode GameMode() const override { return Korvane::GameMode::Assassination; }
    int ClearCashReward() const override { return 75; }
    int ClearEXPReward() const override { return 150; }
    int ExtraCashReward() const override { return GetStealthKillReward(7); }
    int ExtraEXPReward() const override { return GetStealthKillReward(14); }

private:
    void OnAwake() override;
    void OnGameStart() override;
    void EnableEscape();
};
}
