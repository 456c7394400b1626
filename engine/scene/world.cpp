#include "engine/scene/world.h"

#include "engine/core/guard.h"
#include "engine/scene/template.h"

#include <algorithm>

namespace {
/// Calls game code of a component. An exception is logged with the names of the class and the callback, and ends only this call.
template <class Call>
void CallGuarded(const Component& component, const char* callbackName, Call&& call)
{
    RunOrLogError([callbackName, className = component.ClassName()] { return std::string(className) + "::" + callbackName; }, call);
}

void AddComponentsOfActiveObjects(const SceneObject& object, std::vector<Ref<Component>>& list)
{
    for (const auto& component : object.Components())
        list.push_back(*component);
    for (const auto& child : object.Children()) {
        if (child->IsActive())
            AddComponentsOfActiveObjects(*child, list);
    }
}

/// Returns the components of an object and of its active children, including disabled components. Callbacks may change the tree of
/// objects, so callers go through this list instead.
std::vector<Ref<Component>> ComponentsOfActiveObjects(const SceneObject& object)
{
    std::vector<Ref<Component>> list;
    AddComponentsOfActiveObjects(object, list);
    return list;
}

/// Stops the routines of all components for which `mustStop(const Component&)` is true.
template <class Routines, class Test>
void StopRoutinesOf(const Routines& routines, Test mustStop)
{
    // Stopping a routine destroys its local variables. Their destructors may start other routines, and then the list moves in memory. So it
    // is read by index, and `run` is a copy.
    for (size_t i = 0; i < routines.size(); ++i) {
        if (!routines[i].Owner || !mustStop(*routines[i].Owner))
            continue;
        const auto run = routines[i].Run;
        run->Stop();
    }
}
}

World& World::Get()
{
    static World world;
    return world;
}

std::unique_ptr<SceneObject> World::NewObject(std::string name)
{
    ++m_LiveObjects;
    return std::unique_ptr<SceneObject>(new SceneObject(std::move(name)));
}

void World::UpdateActiveFlags(SceneObject& object, bool isParentActive)
{
    object.m_IsActive = isParentActive && object.m_IsSelfActive;
    for (const auto& child : object.m_Children)
        UpdateActiveFlags(*child, object.m_IsActive);
}

SceneObject& World::AddToScene(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    auto& added = AddToTree(std::move(object), parent);
    CallOnCreateOnce(added);    // `UpdateActivity` would leave out the children that an `OnCreate` deactivates
    UpdateActivity(added);
    return added;
}

SceneObject& World::AddInactiveToScene(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    auto& added = AddToTree(std::move(object), parent);
    CallOnCreateOnce(added);
    added.m_IsSelfActive = false;    // only now, because `CallOnCreateOnce` does nothing for inactive objects
    UpdateActiveFlags(added, false);
    return added;
}

/// Adds the root objects of a new scene, and calls `OnCreate` and `OnEnable` of their components.
void World::AddToScene(std::vector<std::unique_ptr<SceneObject>> roots)
{
    // All objects are in the tree before the first callback, so that callbacks find each other's objects.
    std::vector<Ref<SceneObject>> added;
    for (auto& root : roots)
        added.emplace_back(AddToTree(std::move(root), nullptr));
    for (const auto& root : added) {
        if (root)    // null if a callback of another one has destroyed it
            CallOnCreateOnce(*root);
    }
    for (const auto& root : added) {    // `OnEnable` comes after `OnCreate` of all objects
        if (root)
            UpdateActivity(*root);
    }
}

/// Puts a built object below `parent`, or among the roots if that is null. `OnCreate` and `OnEnable` aren't called yet.
SceneObject& World::AddToTree(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    auto& added = *object;
    added.m_Parent = parent;
    auto& siblings = parent ? parent->m_Children : m_Roots;
    siblings.push_back(std::move(object));
    added.InvalidatePose();
    MarkInScene(added);
    UpdateActiveFlags(added, !parent || parent->m_IsActive);
    return added;
}

void World::MarkInScene(SceneObject& object)
{
    object.m_IsInScene = true;
    for (const auto& child : object.m_Children)
        MarkInScene(*child);
}

/// Calls `OnCreate` of the components on this object and its active children, unless it was called for them before.
void World::CallOnCreateOnce(SceneObject& object)
{
    if (!object.m_IsActive)
        return;
    for (const auto& component : ComponentsOfActiveObjects(object)) {
        if (component)    // null if the `OnCreate` of another one has destroyed it
            CallOnCreateOnce(*component);
    }
}

/// Called when `m_IsSelfActive` or the parent has changed: activates or deactivates the object and its children.
void World::UpdateActivity(SceneObject& object)
{
    if (!object.m_IsInScene)    // the object is still being built; `AddToScene` calls this function later
        return;
    const bool isParentActive = !object.m_Parent || object.m_Parent->m_IsActive;
    if (isParentActive && object.m_IsSelfActive)
        Activate(object);
    else
        Deactivate(object);
}

/// Makes the object and its children active, and calls `OnEnable` of their components, after `OnCreate` if that hasn't happened yet.
void World::Activate(SceneObject& object)
{
    constexpr bool isParentActive = true;
    UpdateActiveFlags(object, isParentActive);
    const auto components = ComponentsOfActiveObjects(object);
    for (const auto& component : components) {    // `OnCreate` of all components comes before the first `OnEnable`
        if (component && component->Object().IsActive())
            CallOnCreateOnce(*component);
    }
    for (const auto& component : components) {
        if (component)
            EnableIfActive(*component);
    }
}

/// Makes the object and its children inactive, calls `OnDisable` of their components and stops their routines.
void World::Deactivate(SceneObject& object)
{
    std::vector<Ref<Component>> components;
    if (object.m_IsActive)    // otherwise, none of its components is running
        components = ComponentsOfActiveObjects(object);
    UpdateActiveFlags(object, false);    // as if the parent were inactive, so all below it is inactive, too
    for (const auto& component : components) {
        if (component)
            DisableIfRunning(*component);
    }
    StopRoutinesOf(m_Routines, [](const Component& owner) { return !owner.Object().IsActive(); });
}

void World::CallOnCreateOnce(Component& component)
{
    if (component.m_IsCreated)
        return;
    component.m_IsCreated = true;
    CallGuarded(component, "OnCreate", [&] { component.OnCreate(); });
}

/// Calls `OnEnable` if the component is enabled and its object is active. Does nothing if this has happened already.
void World::EnableIfActive(Component& component)
{
    if (component.m_IsRunning || !component.m_IsCreated || !component.IsActive())
        return;
    component.m_IsRunning = true;
    AddToCallLists(component);
    if (!component.m_IsStarted)
        m_ToStart.push_back(component);    // `StartPending` calls `OnStart`
    CallGuarded(component, "OnEnable", [&] { component.OnEnable(); });
}

/// Lets the component get the frame callbacks that its class overrides, such as `OnFrame`.
void World::AddToCallLists(Component& component)
{
    for (size_t call = 0; call < Component::FrequentCallCount; ++call) {
        if (component.m_IsInCallList[call] || !component.m_OverridesCallback[call])
            continue;
        component.m_IsInCallList[call] = true;
        m_CallLists[call].push_back(&component);
    }
}

void World::DisableIfRunning(Component& component)
{
    if (!component.m_IsRunning)
        return;
    component.m_IsRunning = false;    // `CallAll` removes it from the call lists later
    CallGuarded(component, "OnDisable", [&] { component.OnDisable(); });
}

/// Calls `OnStart` of the components that were enabled since the last call and haven't started yet.
void World::StartPending()
{
    // `OnStart` may activate further components. They start in the next round, still before the first `OnFrame` of any of them.
    while (!m_ToStart.empty()) {
        auto starting = std::exchange(m_ToStart, {});
        std::erase_if(starting, [](const auto& component) { return !component; });
        std::stable_sort(starting.begin(), starting.end(),
                         [](const auto& a, const auto& b) { return a->GetStartOrder() < b->GetStartOrder(); });
        for (const auto& component : starting) {
            // A component that is disabled again by now starts after it is enabled the next time.
            const bool canStart = component && component->m_IsRunning && !component->IsDestroyPending();
            if (!canStart || component->m_IsStarted)    // a component that was enabled twice is in the list twice
                continue;
            component->m_IsStarted = true;
            CallGuarded(*component, "OnStart", [&] { component->OnStart(); });
        }
    }
}

/// Calls a callback such as `OnFrame` of all active components whose class overrides it.
void World::CallAll(Component::FrequentCall call, void (Component::*callback)(), const char* callbackName)
{
    auto& components = m_CallLists[call];
    const size_t count = components.size();    // components that are added meanwhile wait for the next call
    for (size_t i = 0; i < count; ++i) {
        Component* component = components[i];
        // Whether a class overrides the callback is only known after the first call: the base class's version clears `m_OverridesCallback`.
        const bool needsCalls = component->m_IsRunning && component->m_OverridesCallback[call];
        if (!needsCalls) {
            component->m_IsInCallList[call] = false;
            components[i] = nullptr;    // removed from the list below
            continue;
        }
        const bool waitsForStart = !component->m_IsStarted;    // it has just been enabled, and `StartPending` will call `OnStart`
        const bool isDestroyPending = component->m_IsDestroyPending || component->m_Object->m_IsDestroyPending;
        if (!waitsForStart && !isDestroyPending)
            CallGuarded(*component, callbackName, [&] { (component->*callback)(); });
    }
    std::erase(components, nullptr);
}

void World::CallOnPhysicsStep() { CallAll(Component::PhysicsCall, &Component::OnPhysicsStep, "OnPhysicsStep"); }

void World::CallOnFrame()
{
    CallAll(Component::FrameCall, &Component::OnFrame, "OnFrame");
    MakeDelayedCalls();
}

void World::NotifyTriggerEnter(SceneObject& object, Collider& other)
{
    object.Each<Component>([&](Component& component) {
        if (component.m_IsRunning)
            CallGuarded(component, "OnTriggerEnter", [&] { component.OnTriggerEnter(other); });
    });
}

void World::NotifyTriggerExit(SceneObject& object, Collider& other)
{
    object.Each<Component>([&](Component& component) {
        if (component.m_IsCreated)    // also disabled components: they may have got `OnTriggerEnter` before
            CallGuarded(component, "OnTriggerExit", [&] { component.OnTriggerExit(other); });
    });
}

void World::NotifyCollisionEnter(SceneObject& object, const Contact& contact)
{
    object.Each<Component>([&](Component& component) {
        if (component.m_IsRunning)
            CallGuarded(component, "OnCollisionEnter", [&] { component.OnCollisionEnter(contact); });
    });
}

void World::CallOnLateFrame() { CallAll(Component::LateCall, &Component::OnLateFrame, "OnLateFrame"); }

/// Makes the calls of `Component::CallLater` whose time has come, the earliest first.
void World::MakeDelayedCalls()
{
    std::vector<std::pair<double, size_t>> due;    // time of each call that is due, and its index in `m_DelayedCalls`
    for (size_t i = 0; i < m_DelayedCalls.size(); ++i) {
        if (m_DelayedCalls[i].At <= Time::Now())
            due.emplace_back(m_DelayedCalls[i].At, i);
    }
    std::ranges::sort(due);
    // A call may add others, which wait for the next frame. It may also cancel others that are due: their `Call` is empty then.
    for (const auto& [at, i] : due) {
        const auto owner = m_DelayedCalls[i].Owner;
        const auto call = std::exchange(m_DelayedCalls[i].Call, nullptr);
        if (owner && call)
            CallGuarded(*owner, "a delayed call", call);
    }
    std::erase_if(m_DelayedCalls, [](const DelayedCall& call) { return !call.Call; });
}

RoutineHandle World::Start(Component& owner, Routine routine)
{
    if (!owner.m_Object->m_IsActive) {
        Log::Warning("\"" + owner.m_Object->Name() + "\" is inactive: " + std::string(owner.ClassName()) + " can't start a routine");
        return {};
    }
    const auto run = std::make_shared<RoutineRun>(std::move(routine));
    m_Routines.push_back({owner, run});
    CallGuarded(owner, "a routine", [&] { run->Step(Wait::Phase::Frame); });    // runs to its first wait
    return RoutineHandle(run);
}

/// Resumes the routines whose wait is over, if this kind of wait ends in this phase of the frame.
void World::StepRoutines(Wait::Phase phase)
{
    const size_t count = m_Routines.size();    // routines that are started meanwhile wait for the next call
    for (size_t i = 0; i < count; ++i) {
        const auto [owner, run] = m_Routines[i];    // copies: a routine may start others, and then the list moves in memory
        if (owner)
            CallGuarded(*owner, "a routine", [&] { run->Step(phase); });
    }
    std::erase_if(m_Routines, [](const OwnedRun& routine) { return !routine.Run->IsRunning(); });
}

void World::StopRoutines(const Component& owner)
{
    StopRoutinesOf(m_Routines, [&](const Component& other) { return &other == &owner; });
}

std::unique_ptr<SceneObject> World::TakeFromTree(SceneObject& object)
{
    auto& siblings = object.m_Parent ? object.m_Parent->m_Children : m_Roots;
    const auto entry = std::find_if(siblings.begin(), siblings.end(), [&](const auto& other) { return other.get() == &object; });
    if (entry == siblings.end())    // objects are added to the tree only when they are complete
        throw Error("\"" + object.m_Name + "\" is still being built");
    auto taken = std::move(*entry);
    siblings.erase(entry);
    return taken;
}

void World::DestroyPending()
{
    // `OnDestroy` may destroy further objects and components: they follow in the next round.
    while (!m_ObjectsToDestroy.empty() || !m_ComponentsToDestroy.empty()) {
        const auto components = std::exchange(m_ComponentsToDestroy, {});
        for (const auto& component : components) {
            if (component)
                DestroyNow(TakeFromObject(*component));
        }
        const auto objects = std::exchange(m_ObjectsToDestroy, {});
        for (const auto& object : objects) {
            if (object)
                DestroyNow(TakeFromTree(*object));
        }
    }
    FreeDestroyed();    // `DestroyNow` only calls the callbacks and clears the references
}

std::unique_ptr<Component> World::TakeFromObject(Component& component)
{
    auto& siblings = component.m_Object->m_Components;
    const auto entry = std::find_if(siblings.begin(), siblings.end(), [&](const auto& other) { return other.get() == &component; });
    auto taken = std::move(*entry);
    siblings.erase(entry);
    return taken;
}

/// Destroys all objects that don't survive a change of the scene, together with their children.
void World::DestroyScene()
{
    std::vector<std::unique_ptr<SceneObject>> destroyed;
    std::vector<std::unique_ptr<SceneObject>> kept;
    for (auto& root : m_Roots) {
        auto& list = root->m_SurvivesSceneChanges ? kept : destroyed;
        list.push_back(std::move(root));
    }
    m_Roots = std::move(kept);
    for (auto& root : destroyed)    // only now, because `OnDestroy` may look for objects in `m_Roots` or add some
        DestroyNow(std::move(root));
    DestroyPending();    // `OnDestroy` may have requested to destroy others
}

void World::DestroyNow(std::unique_ptr<SceneObject> object)
{
    Deactivate(*object);
    EndLifeOf(*object);
    m_DestroyedObjects.push_back(std::move(object));
}

void World::DestroyNow(std::unique_ptr<Component> component)
{
    StopRoutines(*component);
    DisableIfRunning(*component);
    EndLifeOf(*component);
    m_DestroyedComponents.push_back(std::move(component));
}

void World::EndLifeOf(SceneObject& object)
{
    for (const auto& child : object.m_Children)
        EndLifeOf(*child);
    for (const auto& component : object.m_Components)
        EndLifeOf(*component);
    object.InvalidateRefs();
}

void World::EndLifeOf(Component& component)
{
    if (component.m_IsCreated)
        CallGuarded(component, "OnDestroy", [&] { component.OnDestroy(); });
    component.m_IsDestroyed = true;
    component.InvalidateRefs();
}

/// Frees the memory of the objects and components that `DestroyNow` has destroyed.
void World::FreeDestroyed()
{
    if (m_DestroyedObjects.empty() && m_DestroyedComponents.empty())
        return;
    // The lists hold plain pointers, which would point to freed memory.
    for (auto& list : m_CallLists)
        std::erase_if(list, [](const Component* component) { return component->m_IsDestroyed; });
    m_DestroyedObjects.clear();
    m_DestroyedComponents.clear();
}

void World::Clear()
{
    for (const auto& root : m_Roots)
        root->m_SurvivesSceneChanges = false;
    DestroyScene();
    Template::DestroyPrototypes();
}

void World::NotifyPause(bool paused)
{
    m_IsPaused = paused;
    for (const auto& component : AllComponentsOfActiveObjects()) {
        if (component)
            CallGuarded(*component, "OnPause", [&] { component->OnPause(paused); });
    }
}

void World::NotifyQuit()
{
    for (const auto& component : AllComponentsOfActiveObjects()) {
        if (component)
            CallGuarded(*component, "OnQuit", [&] { component->OnQuit(); });
    }
}

std::vector<Ref<Component>> World::AllComponentsOfActiveObjects() const
{
    std::vector<Ref<Component>> list;
    for (const auto& root : m_Roots) {
        if (root->IsActive())
            AddComponentsOfActiveObjects(*root, list);
    }
    return list;
}
