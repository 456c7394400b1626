#pragma once

#include "game/modes/train/train_mission.h"

namespace Korvane {
/// A night train rolls into a white morning, and every seat is taken by the dead.
class TrainAssaultZ : public TrainMission {
public:
    TrainAssaultZ();

    int ExtraCashReward() const override { return static_cast<int>(0.25f * static_cast<float>(SpecialUnitsKilled())); }
    int ExtraEXPReward() const override { return SpecialUnitsKilled() / 2; }

private:
    TrainBoss CreateMiniBossDesign() const override;
    TrainBoss CreateMicroBossDesign() const override;
};
}
