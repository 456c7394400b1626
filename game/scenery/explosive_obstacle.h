#pragma once

#include "game/scenery/obstacle_base.h"

namespace Korvane {
/// A barrel that blows up when it is shot, and hurts all around it. One sets off the next.
class ExplosiveObstacle : public ObstacleBase {
public:
    uint32_t m_HitMask = 0;    // set by the template

private:
    void OnCreate() override;
    void OnDead(int attackerViewID) override;
    void ExplodeVFX();
    void OnReinitialize() override { Show(true); }
    void Show(bool visible);
};
}
