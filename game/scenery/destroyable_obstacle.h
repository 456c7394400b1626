#pragma once

#include "engine/drawing/drawing.h"
#include "game/scenery/obstacle_base.h"

namespace Korvane {
/// Cover that can be destroyed. Its wreck stays visible, but stops no shots.
class DestroyableObstacle : public ObstacleBase {
public:
    Drawing m_OriginalSprite, m_DestroyedSprite;    // set in `content/templates`

private:
    void SyncDead() override { SetStanding(false); }
    void OnReinitialize() override { SetStanding(true); }
    void SetStanding(bool isStanding);
};
}
