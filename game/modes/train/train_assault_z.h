#pragma once

#include "game/modes/train/train_mission.h"

namespace Korvane {
/// A night train rolls into a white morning, and every seat is taken by the dead.
class TrainAssaultZ : public TrainMission {
public:
    TrainAssaultZ();

private:
    TrainBoss CreateMiniBossDesign() const override;
    TrainBoss CreateMicroBossDesign() const override;
};
}
