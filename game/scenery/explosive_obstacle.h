#pragma once

#include "game/scenery/obstacle_base.h"

namespace Korvane {
/// A barrel that explodes when its hit points are used up. The explosion also damages other barrels nearby, which may then explode, too.
class ExplosiveObstacle : public ObstacleBase {
public:
    uint32_t m_HitMask = 0;    // the layers that the explosion damages; set in `content/templates`

private:
    void OnCreate() override;
    void OnDead(int attackerViewID) override;
    void ExplodeVFX();
    void OnReinitialize() override { SetStanding(true); }
    void SetStanding(bool isStanding);
};
}
