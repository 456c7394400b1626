#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// A sign over a place that the players have to reach. While the place lies beyond the picture, its sign waits at the edge
/// and points there.
class WaySign : public Component {
public:
    Ref<SceneObject> m_Arrow;                // looks to the right
    float m_Left = -1e6f, m_Right = 1e6f;    // the part of the level from which one can walk there; it isn't shown elsewhere

private:
    void OnStart() override;
    void OnLateFrame() override;

    Vec2 m_Place;
};
}
