#pragma once

#include "engine/scene/scene_object.h"

#include <memory>
#include <string>
#include <vector>

/// Everything that lives: the roots of all objects, and the lists of who is called when. The engine's own; game code
/// uses `SceneObject`, `Component`, `Scenes` and `Create`.
class World {
public:
    static World& Get();

    // Building. An object is built whole, asleep, before its first callback.
    std::unique_ptr<SceneObject> NewObject(std::string name);
    /// Gives a built object its place in the tree and its creation and enable callbacks.
    SceneObject& Awaken(std::unique_ptr<SceneObject> object, SceneObject* parent);
    /// Creation callbacks only: the object waits inactive, in a pool.
    SceneObject& AwakenInactive(std::unique_ptr<SceneObject> object, SceneObject* parent);
    /// The same for all roots of a scene: every creation callback comes before any enable callback.
    void Awaken(std::vector<std::unique_ptr<SceneObject>> roots);

    std::span<const std::unique_ptr<SceneObject>> Roots() const { return m_Roots; }

    // The steps of a frame, in the order in which the loop calls them.
    void StartPending();
    void PhysicsStepCallbacks();
    void FrameCallbacks();
    void StepRoutines(Wait::Phase phase);
    void LateCallbacks();
    void DestroyDoomed();

    // What the physics found, told to the components of an object. Only enabled ones hear of a touch that begins.
    void TellTriggerEnter(SceneObject& object, Collider& other);
    void TellTriggerExit(SceneObject& object, Collider& other);
    void TellCollisionEnter(SceneObject& object, const Contact& contact);

    /// Ends all roots that aren't kept, at once.
    void EndScene();
    void TellPause(bool paused);
    /// As told last, also to those who weren't there yet.
    bool IsPaused() const { return m_IsPaused; }
    void TellQuit();
    /// Ends everything, kept objects too.
    void Clear();

    int LiveObjects() const { return m_LiveObjects; }

private:
    friend class SceneObject;
    friend class Component;

    struct OwnedRun {
        Ref<Component> Owner;
        std::shared_ptr<RoutineRun> Run;
    };
    struct DelayedCall {
        Ref<Component> Owner;
        double At;
        int Number;
        std::function<void()> Call;    // none once it is made or cancelled
    };

    SceneObject& Place(std::unique_ptr<SceneObject> object, SceneObject* parent);
    static void MarkActivity(SceneObject& object, bool parentIsActive);
    void Create(SceneObject& object);
    void Activate(SceneObject& object);
    void Deactivate(SceneObject& object);
    void RefreshActivity(SceneObject& object);
    void CreateComponent(Component& component);
    void EnableComponent(Component& component);
    void DisableComponent(Component& component);
    void End(std::unique_ptr<SceneObject> object);
    void End(std::unique_ptr<Component> component);
    void Bury();
    void CallAll(Component::FrequentCall call, void (Component::*callback)(), const char* name);
    void MakeDelayedCalls();
    RoutineHandle Start(Component& owner, Routine routine);
    void StopRoutines(const Component& owner);
    std::unique_ptr<SceneObject> TakeFromTree(SceneObject& object);

    std::vector<std::unique_ptr<SceneObject>> m_Roots;
    std::vector<Component*> m_Lists[Component::FrequentCalls];    // null where one left while the list was walked
    std::vector<Ref<Component>> m_ToStart;
    std::vector<Ref<SceneObject>> m_DoomedObjects;
    std::vector<Ref<Component>> m_DoomedComponents;
    std::vector<std::unique_ptr<SceneObject>> m_DeadObjects;    // ended, until no list names them
    std::vector<std::unique_ptr<Component>> m_DeadComponents;
    std::vector<OwnedRun> m_Routines;
    std::vector<DelayedCall> m_DelayedCalls;
    int m_NextCall = 1;
    int m_LiveObjects = 0;
    bool m_IsPaused = false;
};
