#pragma once

#include "engine/scene/component.h"
#include "game/kinds/pooled_object.h"

#include <string>
#include <vector>

/// One stream of things that pass a moving train.
struct ScenarySpawnData {
    std::string name;      // of their pool
    float duration = 1;    // seconds between two of them
};

/// Lets scenery stream past a moving train, on each machine for itself.
class MovingScenaryGenerator : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> m_ScenaryCreatePoint, m_ScenaryDestroyPoint;    // where things appear, and how far to the left they go
    std::vector<ScenarySpawnData> m_ScenarySpawnData;

    static MovingScenaryGenerator* Instance() { return s_Instance.Get(); }

private:
    void OnCreate() override { s_Instance = *this; }
    void OnStart() override { Start(CoWork()); }
    void OnFrame() override;
    Routine CoWork();

    inline static Ref<MovingScenaryGenerator> s_Instance;
    std::vector<float> m_ScenarySpawnTime;    // seconds until the next of each stream
    bool m_Work = false;
};

/// One of these things.
class TrainScenaryObject : public Component, public IPooledObject {
public:
    Vec2 m_Velocity{-10, 0};    // units a second; set by the template
    Ref<SceneObject> m_ScenaryDestroyPoint;
    bool m_Work = false;

private:
    void OnFrame() override;
    void OnPooledObjectReturn() override { m_Work = false; }
};
