#pragma once

#include "game/modes/train/train_mission.h"

namespace Korvane {
/// The last train of the evening, full of soldiers and fuel.
class TrainAssault : public TrainMission {
public:
    TrainAssault();

private:
    TrainBoss CreateMiniBossDesign() const override;
    TrainBoss CreateMicroBossDesign() const override;
};
}
