#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// A sign above a place that the players have to reach. While the place is out of view, the sign stays at the edge of the view, and
/// its arrow points to the place.
class WaySign : public Component {
public:
    Ref<SceneObject> m_Arrow;    // its drawing points to the right
    // The sign is only shown while the middle of the view is between these x positions. From elsewhere, the players can't walk to the
    // place.
    float m_MinViewX = -1e6f;
    float m_MaxViewX = 1e6f;

private:
    void OnStart() override;
    void OnLateFrame() override;

    Vec2 m_Place;    // the position of the sign when its place is in view
};
}
