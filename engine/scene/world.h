#pragma once

#include "engine/scene/scene_object.h"

#include <memory>
#include <string>
#include <vector>

/// Holds all objects and calls their components. Only the engine and tests use most of it; game code uses `SceneObject`, `Component`,
/// `Scenes` and `Create`.
class World {
public:
    static World& Get();

    /// Creates an object that isn't in the scene yet. The caller adds its components and children, and then passes
    /// it to `AddToScene`, which calls their callbacks.
    std::unique_ptr<SceneObject> NewObject(std::string name);
    /// Puts a built object into the tree and calls `OnCreate` and `OnEnable` of its components.
    SceneObject& AddToScene(std::unique_ptr<SceneObject> object, SceneObject* parent);
    /// Puts a built object into the tree, calls `OnCreate` of its components and leaves it inactive.
    SceneObject& AddInactiveToScene(std::unique_ptr<SceneObject> object, SceneObject* parent);
    /// Adds all roots of a scene. `OnCreate` of all of them is called before the first `OnEnable`.
    void AddToScene(std::vector<std::unique_ptr<SceneObject>> roots);

    std::span<const std::unique_ptr<SceneObject>> Roots() const { return m_Roots; }

    // The steps of a frame, in the order in which the frame loop and the physics call them.

    /// Calls `OnStart` of the components that have become active for the first time.
    void StartPending();
    void CallOnPhysicsStep();
    /// Calls `OnFrame`, then the delayed calls that are due.
    void CallOnFrame();
    void StepRoutines(Wait::Phase phase);
    void CallOnLateFrame();
    /// Destroys the objects and components for which this was requested.
    void DestroyPending();

    // These functions report contacts, which the physics has found, to the components of an object. Disabled components don't get new
    // contacts, but they do get `OnTriggerExit`.
    void NotifyTriggerEnter(SceneObject& object, Collider& other);
    void NotifyTriggerExit(SceneObject& object, Collider& other);
    void NotifyCollisionEnter(SceneObject& object, const Contact& contact);

    /// Destroys all objects that don't survive scene changes, without waiting for the end of the frame.
    void DestroyScene();
    /// Calls `OnPause` of all active objects.
    void NotifyPause(bool paused);
    /// The value of the last `NotifyPause`, for objects that were created after it.
    bool IsPaused() const { return m_IsPaused; }
    /// Calls `OnQuit` of all active objects.
    void NotifyQuit();
    /// Destroys all objects, also those that survive scene changes.
    void Clear();

    /// The number of objects that exist, including those that are in no scene.
    int ObjectCount() const { return m_LiveObjects; }

private:
    friend class SceneObject;
    friend class Component;

    struct OwnedRun {
        Ref<Component> Owner;
        std::shared_ptr<RoutineRun> Run;
    };
    struct DelayedCall {
        Ref<Component> Owner;
        double At;    // game time
        int Number;
        std::function<void()> Call;    // empty after the call was made or cancelled
    };

    /// Puts a built object into the tree and sets its flags, without any callbacks.
    SceneObject& AddToTree(std::unique_ptr<SceneObject> object, SceneObject* parent);
    static void MarkInScene(SceneObject& object);
    /// Sets `m_IsActive` of the object and its children, without any callbacks.
    static void UpdateActiveFlags(SceneObject& object, bool isParentActive);
    /// Sets `m_IsActive` of the object and its children, and calls `OnCreate`, `OnEnable` and `OnDisable` where they are due.
    void UpdateActivity(SceneObject& object);
    void Activate(SceneObject& object);
    void Deactivate(SceneObject& object);
    /// Calls `OnCreate` of the components on the object and its active children, unless it was called for them before.
    void CallOnCreateOnce(SceneObject& object);
    void CallOnCreateOnce(Component& component);
    void EnableIfActive(Component& component);
    void AddToCallLists(Component& component);
    void DisableIfRunning(Component& component);
    void DestroyNow(std::unique_ptr<SceneObject> object);
    void DestroyNow(std::unique_ptr<Component> component);
    /// Calls `OnDestroy` and makes all references to the component empty. Its memory is freed later.
    static void EndLifeOf(Component& component);
    static void EndLifeOf(SceneObject& object);
    /// Frees the memory of destroyed objects and components.
    void FreeDestroyed();
    /// Calls a frame callback of all active components that override it.
    void CallAll(Component::FrequentCall call, void (Component::*callback)(), const char* callbackName);
    void MakeDelayedCalls();
    RoutineHandle Start(Component& owner, Routine routine);
    void StopRoutines(const Component& owner);
    /// Removes the object from its parent or from the roots, and returns it. Throws an error if the object is still being built.
    std::unique_ptr<SceneObject> TakeFromTree(SceneObject& object);
    /// Removes the component from its object, and returns it.
    static std::unique_ptr<Component> TakeFromObject(Component& component);
    /// Returns the components in a list of their own, because their callbacks may change the tree of objects.
    std::vector<Ref<Component>> AllComponentsOfActiveObjects() const;

    std::vector<std::unique_ptr<SceneObject>> m_Roots;
    std::vector<Component*> m_CallLists[Component::FrequentCallCount];    // for each frame callback, the components that need it
    std::vector<Ref<Component>> m_ToStart;
    std::vector<Ref<SceneObject>> m_ObjectsToDestroy;
    std::vector<Ref<Component>> m_ComponentsToDestroy;
    std::vector<std::unique_ptr<SceneObject>> m_DestroyedObjects;    // until their memory is freed
    std::vector<std::unique_ptr<Component>> m_DestroyedComponents;
    std::vector<OwnedRun> m_Routines;
    std::vector<DelayedCall> m_DelayedCalls;    // sorted by number
    int m_NextCallNumber = 1;
    int m_LiveObjects = 0;
    bool m_IsPaused = false;
};
