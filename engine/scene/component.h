#pragma once

#include "engine/core/class_name.h"
#include "engine/core/ref.h"
#include "engine/scene/routine.h"

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

class Collider;
class Component;
class SceneObject;
struct Contact;

/// The order in which `OnStart` is called for components that start in the same frame.
enum class StartOrder : uint8_t { Pool, Manager, Usual };

/// Run-time information about a component class. There is one for each class.
struct ComponentClass {
    std::string_view Name;
    /// Where each class or interface lies inside a component, in bytes from its start. `Component::As` fills this when it needs an entry.
    std::vector<int32_t> Offsets;
    void GrowOffsets(size_t classNumber);
};

template <class T>
ComponentClass& ComponentClassOf();

/// A part of a scene object that does one thing.
///
/// The engine calls `OnCreate` once, after the template has set all fields; `OnEnable` at each activation; `OnStart` once, before
/// the first frame in which the component is active; then `OnFrame` and `OnLateFrame` in each frame. Frame callbacks that a class
/// doesn't override cost nothing after their first call. Derived classes declare their overrides private, or protected if their own
/// derived classes call them.
class Component : public Referable {
public:
    ~Component() override;

    SceneObject& Object() const { return *m_Object; }
    std::string_view ClassName() const { return m_Class->Name; }

    /// A disabled component gets no frame callbacks and doesn't notice new contacts. Its listeners, routines, delayed calls and
    /// network calls go on.
    bool IsEnabled() const { return m_IsEnabled; }
    void SetEnabled(bool enabled);
    /// Whether the component is enabled and its object is active.
    bool IsActive() const;
    /// Destroys only this component, at the end of the frame. The object stays.
    void Remove();
    /// Whether the component will be destroyed at the end of the frame, alone or with its object.
    bool IsDestroyPending() const;

    /// Casts the component to a base class, derived class or interface. Returns null if it isn't one.
    template <class T>
    T* As();

    // `Get` looks for a component on the same object. `GetInChildren` then also looks on the objects below it.
    template <class T>
    Ref<T> Get() const;
    template <class T>
    Ref<T> GetInChildren() const;

    /// Starts the routine and runs it to its first wait. The routine is stopped when the object is deactivated or the component destroyed.
    RoutineHandle Start(Routine routine);
    void Stop(const RoutineHandle& routine) { RoutineHandle(routine).Stop(); }
    /// Stops all routines that this component has started.
    void StopAll();

    /// Calls `call` once after some seconds of game time, even if the object is inactive by then. If the component is destroyed
    /// before, the call isn't made. Returns a number for `CancelCall`.
    int CallLater(float seconds, std::function<void()> call);
    void CancelCall(int number);

protected:
    Component() = default;
    virtual StartOrder GetStartOrder() const { return StartOrder::Usual; }

private:
    friend class SceneObject;
    friend class World;

    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnFrame() { m_OverridesCallback[FrameCall] = false; }
    virtual void OnLateFrame() { m_OverridesCallback[LateCall] = false; }
    virtual void OnPhysicsStep() { m_OverridesCallback[PhysicsCall] = false; }

    /// Called when the object, or an object above it, has got another parent. Inactive components aren't called.
    virtual void OnParentChanged() {}

    virtual void OnTriggerEnter(Collider& other) {}
    virtual void OnTriggerExit(Collider& other) {}
    virtual void OnCollisionEnter(const Contact& contact) {}

    /// Called with true when the window loses the focus or is minimized, with false when the player returns to it.
    virtual void OnPause(bool paused) {}
    virtual void OnQuit() {}

    enum FrequentCall : uint8_t { FrameCall, LateCall, PhysicsCall, FrequentCallCount };

    SceneObject* m_Object = nullptr;
    ComponentClass* m_Class = nullptr;
    // For each callback, whether the class overrides it. If it doesn't, the first call reaches the version above, which sets this to false.
    // Those versions are private, so that no override can call them by mistake.
    bool m_OverridesCallback[FrequentCallCount] = {true, true, true};
    bool m_IsInCallList[FrequentCallCount] = {};    // the lists are in `World`
    bool m_IsEnabled = true;
    bool m_IsCreated = false;           // OnCreate was called
    bool m_IsRunning = false;           // between OnEnable and OnDisable
    bool m_IsStarted = false;           // OnStart was called
    bool m_IsDestroyPending = false;    // `Remove` was called
    bool m_IsDestroyed = false;
};

namespace ComponentDetail {
inline int g_ClassCount = 0;

/// Returns the number of a class or interface: its index in `ComponentClass::Offsets`.
template <class T>
int ClassNumber()
{
    static const int number = g_ClassCount++;
    return number;
}

// Values in `ComponentClass::Offsets` that aren't offsets.
inline constexpr int32_t NotLookedUp = INT32_MIN;
inline constexpr int32_t NotImplemented = INT32_MIN + 1;
}

template <class T>
ComponentClass& ComponentClassOf()
{
    static ComponentClass theClass{::ClassName<T>(), {}};
    return theClass;
}

template <class T>
T* Component::As()
{
    // All components of one class have the same memory layout, so the slow `dynamic_cast` is needed only once for each class.
    auto& offsets = m_Class->Offsets;
    const auto classNumber = static_cast<size_t>(ComponentDetail::ClassNumber<std::remove_const_t<T>>());
    if (offsets.size() <= classNumber)
        m_Class->GrowOffsets(classNumber);
    const auto address = reinterpret_cast<intptr_t>(this);
    int32_t& offset = offsets[classNumber];
    if (offset == ComponentDetail::NotLookedUp) {
        T* cast = dynamic_cast<T*>(this);
        offset = cast ? static_cast<int32_t>(reinterpret_cast<intptr_t>(cast) - address) : ComponentDetail::NotImplemented;
    }
    return offset == ComponentDetail::NotImplemented ? nullptr : reinterpret_cast<T*>(address + offset);
}

#include "engine/scene/scene_object.h"    // defines `Component::Get` and `GetInChildren`
