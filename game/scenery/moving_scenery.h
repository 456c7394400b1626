#pragma once

#include "engine/scene/component.h"
#include "game/kinds/pooled_object.h"

#include <string>
#include <vector>

namespace Korvane {
/// One stream of things that pass a moving train.
struct ScenerySpawnData {
    std::string name;      // of their pool
    float duration = 1;    // seconds between two of them
    float rest = 0;        // seconds until the next
};

/// Lets scenery stream past a moving train, on each machine for itself.
class MovingSceneryGenerator : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> m_SceneryCreatePoint, m_SceneryDestroyPoint;    // where things appear, and how far to the left they go
    std::vector<ScenerySpawnData> m_ScenerySpawnData;

private:
    void OnFrame() override;
};

/// One of these things.
class TrainSceneryObject : public Component, public IPooledObject {
public:
    Vec2 m_Velocity{-10, 0};    // units a second; set by the template
    Ref<SceneObject> m_SceneryDestroyPoint;
    bool m_Work = false;

private:
    void OnFrame() override;
    void OnPooledObjectReturn() override { m_Work = false; }
};
}
