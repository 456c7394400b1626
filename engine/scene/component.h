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

/// When a component starts among those that start in the same frame.
enum class StartOrder : uint8_t { Pool, Manager, Usual, Mode };

/// What is known of a concrete component class at run time. One per class.
struct ComponentClass {
    std::string_view Name;
    /// For each class or interface asked for so far: where it lies in the component. See `Component::As`.
    std::vector<int32_t> Offsets;
    void MakeRoomFor(size_t number);
};

template <class T>
ComponentClass& ComponentClassOf();

/// A part of a scene object that does one thing.
///
/// The engine calls, in this order: OnCreate once (all fields set); OnEnable at each activation; OnStart once, before
/// the first frame in which the object is active; then each frame. A callback that a class doesn't override costs
/// nothing after its first call. An overriding class declares these private, or protected where its own derived
/// classes call them.
class Component : public Referable {
public:
    ~Component() override;

    SceneObject& Object() const { return *m_Object; }
    std::string_view ClassName() const { return m_Class->Name; }

    /// Off: no frame, late or physics callbacks. Listeners, routines, streams and calls go on.
    bool IsEnabled() const { return m_IsEnabled; }
    void SetEnabled(bool enabled);
    /// Enabled, and its object active.
    bool IsActive() const;
    /// Removes this component alone at the end of the frame; the object stays.
    void Remove();
    /// Told to go at the end of the frame, alone or with its object.
    bool IsDoomed() const;

    /// This component as another class or interface it has; null if it hasn't.
    template <class T>
    T* As();

    // Look-up on the own object.
    template <class T>
    Ref<T> Get() const;
    template <class T>
    Ref<T> GetInChildren() const;

    /// Runs the routine to its first wait, inside this call. It ends when the object is deactivated or destroyed.
    RoutineHandle Start(Routine routine);
    void Stop(const RoutineHandle& routine) { RoutineHandle(routine).Stop(); }
    void StopAll();

    /// Calls after some game seconds; survives deactivation, ends with the object. Returns a number for `CancelCall`.
    int CallLater(float seconds, std::function<void()> call);
    void CancelCall(int number);

protected:
    Component() = default;
    virtual StartOrder WhenToStart() const { return StartOrder::Usual; }

private:
    friend class SceneObject;
    friend class World;

    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnFrame() { m_Wants[FrameCall] = false; }
    virtual void OnLateFrame() { m_Wants[LateCall] = false; }
    virtual void OnPhysicsStep() { m_Wants[PhysicsCall] = false; }

    /// Its object, or one above it, hangs below another one now. Not told while inactive.
    virtual void OnParentChanged() {}

    virtual void OnTriggerEnter(Collider& other) {}
    virtual void OnTriggerExit(Collider& other) {}
    virtual void OnCollisionEnter(const Contact& contact) {}

    /// The player has turned away from the window (true) or is back.
    virtual void OnPause(bool paused) {}
    virtual void OnQuit() {}

    enum FrequentCall : uint8_t { FrameCall, LateCall, PhysicsCall, FrequentCalls };

    SceneObject* m_Object = nullptr;
    ComponentClass* m_Class = nullptr;
    // The defaults above take themselves off; they are private, so that no override can call them by mistake.
    bool m_Wants[FrequentCalls] = {true, true, true};
    bool m_IsListed[FrequentCalls] = {};    // by the world
    bool m_IsEnabled = true;
    bool m_IsCreated = false;    // OnCreate was called
    bool m_IsRunning = false;    // between OnEnable and OnDisable
    bool m_IsStarted = false;
    bool m_IsDoomed = false;
    bool m_IsDead = false;
};

namespace ComponentDetail {
inline int g_Classes = 0;
template <class T>
int ClassNumber()
{
    static const int number = g_Classes++;
    return number;
}
inline constexpr int32_t Unasked = INT32_MIN, NotOne = INT32_MIN + 1;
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
    // Objects of one class have the same layout, so each question is answered once a class.
    auto& offsets = m_Class->Offsets;
    const auto number = static_cast<size_t>(ComponentDetail::ClassNumber<std::remove_const_t<T>>());
    if (offsets.size() <= number)
        m_Class->MakeRoomFor(number);
    const auto address = reinterpret_cast<intptr_t>(this);
    if (offsets[number] == ComponentDetail::Unasked) {
        T* found = dynamic_cast<T*>(this);
        offsets[number] = found ? static_cast<int32_t>(reinterpret_cast<intptr_t>(found) - address) : ComponentDetail::NotOne;
    }
    return offsets[number] == ComponentDetail::NotOne ? nullptr : reinterpret_cast<T*>(address + offsets[number]);
}

#include "engine/scene/scene_object.h"    // where the look-ups stand
