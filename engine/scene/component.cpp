#include "engine/scene/component.h"

#include "engine/scene/world.h"

void ComponentClass::GrowOffsets(size_t classNumber)
{
    constexpr size_t Reserve = 8;    // so that the list doesn't grow for each new class
    Offsets.resize(classNumber + Reserve, ComponentDetail::NotLookedUp);
}

Component::~Component() = default;

bool Component::IsActive() const { return m_IsEnabled && m_Object->IsActive(); }

void Component::SetEnabled(bool enabled)
{
    if (m_IsEnabled == enabled)
        return;
    m_IsEnabled = enabled;
    if (enabled)
        World::Get().EnableIfActive(*this);
    else
        World::Get().DisableIfRunning(*this);
}

void Component::Remove()
{
    if (m_IsDestroyPending)
        return;
    m_IsDestroyPending = true;
    World::Get().m_ComponentsToDestroy.push_back(*this);
}

bool Component::IsDestroyPending() const { return m_IsDestroyPending || m_Object->IsDestroyPending(); }

RoutineHandle Component::Start(Routine routine) { return World::Get().Start(*this, std::move(routine)); }

void Component::StopAll() { World::Get().StopRoutines(*this); }

int Component::CallLater(float seconds, std::function<void()> call)
{
    auto& world = World::Get();
    const int number = world.m_NextCallNumber++;
    world.m_DelayedCalls.push_back({*this, Time::Now() + seconds, number, std::move(call)});
    return number;
}

void Component::CancelCall(int number)
{
    auto& calls = World::Get().m_DelayedCalls;    // sorted by number
    const auto call = std::ranges::lower_bound(calls, number, {}, &World::DelayedCall::Number);
    if (call != calls.end() && call->Number == number)
        call->Call = nullptr;
}
