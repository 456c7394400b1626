#pragma once

#include "game/modes/train/train_mission.h"

namespace Korvane {
/// The last train of the evening, full of soldiers and fuel.
class TrainAssault : public TrainMission {
public:
    TrainAssault();

    Korvane::GameMode GameMode() const override { return Korvane::GameMode::TrainAssault; }
    int ClearCashReward() const override { return 125; }
    float KillCashReward() const override { return 1; }
    float KillEXPReward() const override { return 1; }
    int ExtraCashReward() const override { return static_cast<int>(KillCashReward() * static_cast<float>(SpecialUnitsKilled()) * 2); }
    int ExtraEXPReward() const override { return static_cast<int>(KillEXPReward() * static_cast<float>(SpecialUnitsKilled()) * 2); }

private:
    const std::string& MissionText() const override;
    TrainBoss CreateMiniBossDesign() const override;
    TrainBoss CreateMicroBossDesign() const override;
};
}
