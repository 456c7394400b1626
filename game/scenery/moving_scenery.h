#pragma once

#include "engine/scene/component.h"
#include "game/kinds/pooled_object.h"

#include <string>
#include <vector>

namespace Korvane {
/// One kind of object that passes a moving train again and again.
struct ScenerySpawnData {
    std::string name;      // name of the pool that contains the objects
    float duration = 1;    // seconds from one object to the next
    float secondsToNext = 0;
};

/// Creates the objects that pass a moving train. They are only decoration, so each machine creates its own.
class MovingSceneryGenerator : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> m_SceneryCreatePoint;     // ahead of the train: the objects appear here
    Ref<SceneObject> m_SceneryDestroyPoint;    // behind the train: left of this point, the objects return to their pool
    std::vector<ScenerySpawnData> m_ScenerySpawnData;

private:
    void OnFrame() override;
};

/// An object that passes a moving train.
class TrainSceneryObject : public Component, public IPooledObject {
public:
    Vec2 m_Velocity{-10, 0};    // units a second; set in `content/templates`
    Ref<SceneObject> m_SceneryDestroyPoint;
    bool m_Work = false;    // whether it moves

private:
    void OnFrame() override;
    void OnPooledObjectReturn() override { m_Work = false; }
};
}
