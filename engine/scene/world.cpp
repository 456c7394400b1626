#include "engine/scene/world.h"

#include "engine/core/guard.h"
#include "engine/scene/template.h"

#include <algorithm>

namespace {
/// Calls into a component: what it raises is logged under its name and ends only this call.
template <class Call>
void Guard(const Component& component, const char* callback, Call&& call)
{
    Guarded([callback, name = component.ClassName()] { return std::string(name) + "::" + callback; }, call);
}

/// The components of an object and of its active children, as they stand now: callbacks may change the tree.
void CollectActive(const SceneObject& object, std::vector<Ref<Component>>& found)
{
    for (const auto& component : object.Components())
        found.push_back(*component);
    for (const auto& child : object.Children()) {
        if (child->IsActive())
            CollectActive(*child, found);
    }
}

/// The end of one may begin others: the list grows meanwhile.
template <class Runs, class Test>
void StopRoutinesOf(const Runs& routines, Test isOwner)
{
    for (size_t i = 0; i < routines.size(); ++i) {
        if (routines[i].Owner && isOwner(*routines[i].Owner))
            std::shared_ptr(routines[i].Run)->Stop();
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

void World::MarkActivity(SceneObject& object, bool parentIsActive)
{
    object.m_IsActive = parentIsActive && object.m_IsSelfActive;
    for (const auto& child : object.m_Children)
        MarkActivity(*child, object.m_IsActive);
}

SceneObject& World::Awaken(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    auto& awakened = Place(std::move(object), parent);
    Create(awakened);
    RefreshActivity(awakened);
    return awakened;
}

SceneObject& World::AwakenInactive(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    auto& awakened = Place(std::move(object), parent);
    Create(awakened);
    awakened.m_IsSelfActive = false;
    MarkActivity(awakened, false);
    return awakened;
}

void World::Awaken(std::vector<std::unique_ptr<SceneObject>> roots)
{
    // All of them are in the scene before the first callback: look-ups there already find their neighbours.
    std::vector<Ref<SceneObject>> awakened;
    for (auto& root : roots)
        awakened.emplace_back(Place(std::move(root), nullptr));
    for (const auto& root : awakened) {
        if (root)
            Create(*root);
    }
    for (const auto& root : awakened) {
        if (root)
            RefreshActivity(*root);
    }
}

/// Gives a built tree its place, awake and active but not yet told so.
SceneObject& World::Place(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    auto& placed = *object;
    placed.m_Parent = parent;
    (parent ? parent->m_Children : m_Roots).push_back(std::move(object));
    placed.PoseChanged();
    const auto wake = [](auto& self, SceneObject& at) -> void {
        at.m_IsAwake = true;
        for (const auto& child : at.m_Children)
            self(self, *child);
    };
    wake(wake, placed);
    MarkActivity(placed, !parent || parent->m_IsActive);
    return placed;
}

void World::Create(SceneObject& object)
{
    if (!object.m_IsActive)
        return;
    std::vector<Ref<Component>> components;
    CollectActive(object, components);
    for (const auto& component : components) {
        if (component)
            CreateComponent(*component);
    }
}

/// Brings the active flag of an object and of those below it up to date, with their callbacks.
void World::RefreshActivity(SceneObject& object)
{
    if (!object.m_IsAwake)
        return;
    const bool active = object.m_IsSelfActive && (!object.m_Parent || object.m_Parent->m_IsActive);
    if (active) {
        MarkActivity(object, true);
        Activate(object);
    } else {
        Deactivate(object);
    }
}

void World::Activate(SceneObject& object)
{
    std::vector<Ref<Component>> components;
    CollectActive(object, components);
    for (const auto& component : components) {
        if (component && component->Object().IsActive())
            CreateComponent(*component);
    }
    for (const auto& component : components) {
        if (component)
            EnableComponent(*component);
    }
}

void World::Deactivate(SceneObject& object)
{
    std::vector<Ref<Component>> components;
    if (object.m_IsActive)
        CollectActive(object, components);
    MarkActivity(object, false);
    for (const auto& component : components) {
        if (component)
            DisableComponent(*component);
    }
    // A callback may have switched some on again.
    StopRoutinesOf(m_Routines, [](const Component& owner) { return !owner.Object().IsActive(); });
}

void World::CreateComponent(Component& component)
{
    if (component.m_IsCreated)
        return;
    component.m_IsCreated = true;
    Guard(component, "OnCreate", [&] { component.OnCreate(); });
}

void World::EnableComponent(Component& component)
{
    if (component.m_IsRunning || !component.m_IsCreated || !component.IsActive())
        return;
    component.m_IsRunning = true;
    for (size_t call = 0; call < Component::FrequentCalls; ++call) {
        if (component.m_Wants[call] && !std::exchange(component.m_IsListed[call], true))
            m_Lists[call].push_back(&component);
    }
    if (!component.m_IsStarted)
        m_ToStart.push_back(component);
    Guard(component, "OnEnable", [&] { component.OnEnable(); });
}

void World::DisableComponent(Component& component)
{
    if (!component.m_IsRunning)
        return;
    component.m_IsRunning = false;    // the lists drop it at their next walk
    Guard(component, "OnDisable", [&] { component.OnDisable(); });
}

void World::StartPending()
{
    // Those that become active meanwhile start too, before anything gets its first frame.
    while (!m_ToStart.empty()) {
        auto starting = std::exchange(m_ToStart, {});
        std::erase_if(starting, [](const auto& component) { return !component; });
        std::stable_sort(starting.begin(), starting.end(),
                         [](const auto& a, const auto& b) { return a->WhenToStart() < b->WhenToStart(); });
        for (const auto& component : starting) {
            if (!component || component->m_IsStarted || !component->m_IsRunning || component->m_IsDoomed || component->m_Object->m_IsDoomed)
                continue;
            component->m_IsStarted = true;
            Guard(*component, "OnStart", [&] { component->OnStart(); });
        }
    }
}

void World::CallAll(Component::FrequentCall call, void (Component::*callback)(), const char* name)
{
    auto& components = m_Lists[call];
    const size_t count = components.size();    // those added meanwhile wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        Component* component = components[i];
        if (!component)
            continue;
        if (!component->m_IsRunning || !component->m_Wants[call]) {
            component->m_IsListed[call] = false;
            components[i] = nullptr;
            continue;
        }
        if (!component->m_IsStarted || component->m_IsDoomed || component->m_Object->m_IsDoomed)
            continue;
        Guard(*component, name, [&] { (component->*callback)(); });
    }
    std::erase(components, nullptr);
}

void World::PhysicsStepCallbacks() { CallAll(Component::PhysicsCall, &Component::OnPhysicsStep, "OnPhysicsStep"); }

void World::FrameCallbacks()
{
    CallAll(Component::FrameCall, &Component::OnFrame, "OnFrame");
    MakeDelayedCalls();
}

void World::TellTriggerEnter(SceneObject& object, Collider& other)
{
    object.Each<Component>([&](Component& component) {
        if (component.m_IsRunning)
            Guard(component, "OnTriggerEnter", [&] { component.OnTriggerEnter(other); });
    });
}

void World::TellTriggerExit(SceneObject& object, Collider& other)
{
    object.Each<Component>([&](Component& component) {
        if (component.m_IsCreated)
            Guard(component, "OnTriggerExit", [&] { component.OnTriggerExit(other); });
    });
}

void World::TellCollisionEnter(SceneObject& object, const Contact& contact)
{
    object.Each<Component>([&](Component& component) {
        if (component.m_IsRunning)
            Guard(component, "OnCollisionEnter", [&] { component.OnCollisionEnter(contact); });
    });
}

void World::LateCallbacks() { CallAll(Component::LateCall, &Component::OnLateFrame, "OnLateFrame"); }

/// One at a time, since each may cancel others that are due. Those that it asks for wait for the next frame.
void World::MakeDelayedCalls()
{
    std::vector<std::pair<double, size_t>> due;
    for (size_t i = 0; i < m_DelayedCalls.size(); ++i) {
        if (m_DelayedCalls[i].At <= Time::Now())
            due.emplace_back(m_DelayedCalls[i].At, i);
    }
    std::ranges::sort(due);
    for (const auto& [at, i] : due) {
        const auto owner = m_DelayedCalls[i].Owner;
        const auto call = std::exchange(m_DelayedCalls[i].Call, nullptr);
        if (owner && call)
            Guard(*owner, "a delayed call", call);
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
    Guard(owner, "a routine", [&] { run->Step(Wait::Phase::Frame); });
    return RoutineHandle(run);
}

void World::StepRoutines(Wait::Phase phase)
{
    const size_t count = m_Routines.size();
    for (size_t i = 0; i < count; ++i) {
        const auto [owner, run] = m_Routines[i];
        if (owner)
            Guard(*owner, "a routine", [&] { run->Step(phase); });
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
    const auto at = std::find_if(siblings.begin(), siblings.end(), [&](const auto& other) { return other.get() == &object; });
    if (at == siblings.end())
        throw Error("\"" + object.m_Name + "\" is still being built");
    auto taken = std::move(*at);
    siblings.erase(at);
    return taken;
}

void World::DestroyDoomed()
{
    while (!m_DoomedObjects.empty() || !m_DoomedComponents.empty()) {
        for (const auto& component : std::exchange(m_DoomedComponents, {})) {
            if (!component)
                continue;
            auto& siblings = component->m_Object->m_Components;
            const auto at =
                std::find_if(siblings.begin(), siblings.end(), [&](const auto& other) { return other.get() == component.Get(); });
            auto taken = std::move(*at);
            siblings.erase(at);
            End(std::move(taken));
        }
        for (const auto& object : std::exchange(m_DoomedObjects, {})) {
            if (object)
                End(TakeFromTree(*object));
        }
    }
    Bury();
}

void World::EndScene()
{
    std::vector<std::unique_ptr<SceneObject>> ending;
    std::vector<std::unique_ptr<SceneObject>> kept;
    for (auto& root : m_Roots)
        (root->m_IsKept ? kept : ending).push_back(std::move(root));
    m_Roots = std::move(kept);
    for (auto& root : ending)
        End(std::move(root));
    DestroyDoomed();
}

void World::End(std::unique_ptr<SceneObject> object)
{
    Deactivate(*object);
    const auto end = [](auto& self, SceneObject& at) -> void {
        for (const auto& child : at.m_Children)
            self(self, *child);
        for (const auto& component : at.m_Components) {
            if (component->m_IsCreated)
                Guard(*component, "OnDestroy", [&] { component->OnDestroy(); });
            component->m_IsDead = true;
            component->EndLife();
        }
        at.EndLife();
    };
    end(end, *object);
    m_DeadObjects.push_back(std::move(object));
}

void World::End(std::unique_ptr<Component> component)
{
    StopRoutines(*component);
    DisableComponent(*component);
    if (component->m_IsCreated)
        Guard(*component, "OnDestroy", [&] { component->OnDestroy(); });
    component->m_IsDead = true;
    component->EndLife();
    m_DeadComponents.push_back(std::move(component));
}

/// Frees what has ended, once no list names it any more.
void World::Bury()
{
    if (m_DeadObjects.empty() && m_DeadComponents.empty())
        return;
    for (auto& list : m_Lists)
        std::erase_if(list, [](const Component* component) { return !component || component->m_IsDead; });
    m_DeadObjects.clear();
    m_DeadComponents.clear();
}

void World::Clear()
{
    for (const auto& root : m_Roots)
        root->m_IsKept = false;
    EndScene();
    Template::DropMasters();
}

void World::TellPause(bool paused)
{
    m_IsPaused = paused;
    std::vector<Ref<Component>> components;
    for (const auto& root : m_Roots) {
        if (root->IsActive())
            CollectActive(*root, components);
    }
    for (const auto& component : components) {
        if (component)
            Guard(*component, "OnPause", [&] { component->OnPause(paused); });
    }
}

void World::TellQuit()
{
    std::vector<Ref<Component>> components;
    for (const auto& root : m_Roots) {
        if (root->IsActive())
            CollectActive(*root, components);
    }
    for (const auto& component : components) {
        if (component)
            Guard(*component, "OnQuit", [&] { component->OnQuit(); });
    }
}
