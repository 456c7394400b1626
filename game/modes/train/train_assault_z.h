#pragma once

#include "game/modes/train/train_mission.h"

namespace Korvane {
/// A night train rolls into a white morning, and every seat is taken by the dead.
class TrainAssaultZ : public TrainMission {
public:
    TrainAssaultZ();

    Korvane::GameMode GameMode() const override { return Korvane::GameMode::TrainAssaultZ; }
    int ClearCashReward() const override { return 100; }
    float KillCashReward() const override { return 0.25f; }
    float KillEXPReward() const override { return 0.5f; }
    int ExtraCashReward() const override { return static_cast<int>(KillCashReward() * static_cast<float>(SpecialUnitsKilled())); }
    int ExtraEXPReward() const override { return static_cast<int>(KillEXPReward() * static_cast<float>(SpecialUnitsKilled())); }

private:
    const std::string& MissionText() const override;
    TrainBoss CreateMiniBossDesign() const override;
    TrainBoss CreateMicroBossDesign() const override;
};
}
