#pragma once

#include "engine/scene/component.h"

/// A sign over a place that the players have to reach. While the place lies beyond the picture, its sign waits at the edge
/// and points there.
class WaySign : public Component {
public:
    Ref<SceneObject> m_Arrow;    // looks to the right

private:
    void OnStart() override;
    void OnLateFrame() override;

    Vec2 m_Place;
};
