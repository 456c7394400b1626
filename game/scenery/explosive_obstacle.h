#pragma once

#include "game/scenery/obstacle_base.h"

namespace Korvane {
/// A barrel that explodes when it is shot. The explosion also sets off other barrels nearby.
class ExplosiveObstacle : public ObstacleBase {
public:
    uint32_t m_HitMask = 0;    // the layers that the explosion damages; set by the template

private:
    void OnCreate() override;
    void OnDead(int attackerViewID) override;
    void ExplodeVFX();
    void OnReinitialize() override { SetStanding(true); }
    void SetStanding(bool isStanding);
};
}
