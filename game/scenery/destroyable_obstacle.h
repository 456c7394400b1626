#pragma once

#include "engine/drawing/drawing.h"
#include "game/scenery/obstacle_base.h"

namespace Korvane {
/// Cover that can be shot to pieces. Its wreck stops nothing.
class DestroyableObstacle : public ObstacleBase {
public:
    Drawing m_OriginalSprite, m_DestroyedSprite;    // set by the template

private:
    void SyncDead() override { Show(m_DestroyedSprite, false); }
    void OnReinitialize() override { Show(m_OriginalSprite, true); }
    void Show(const Drawing& picture, bool isSolid);
};
}
