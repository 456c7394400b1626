#include "engine/scene/component.h"

#include "engine/scene/world.h"

void ComponentClass::MakeRoomFor(size_t number) { Offsets.resize(number + 8, ComponentDetail::Unasked); }

Component::~Component() = default;

bool Component::IsActive() const { return m_IsEnabled && m_Object->IsActive(); }

void Component::SetEnabled(bool enabled)
{
    if (m_IsEnabled == enabled)
        return;
    m_IsEnabled = enabled;
    if (enabled)
        World::Get().EnableComponent(*this);
    else
        World::Get().DisableComponent(*this);
}

void Component::Remove()
{
    if (m_IsDoomed)
        return;
    m_IsDoomed = true;
    World::Get().m_DoomedComponents.push_back(*this);
}

bool Component::IsDoomed() const { return m_IsDoomed || m_Object->IsDoomed(); }

RoutineHandle Component::Start(Routine routine) { return World::Get().Start(*this, std::move(routine)); }

void Component::StopAll() { World::Get().StopRoutines(*this); }

int Component::CallLater(float seconds, std::function<void()> call)
{
    auto& world = World::Get();
    world.m_DelayedCalls.push_back({*this, Time::Now() + seconds, world.m_NextCall, std::move(call)});
    return world.m_NextCall++;
}

void Component::CancelCall(int number)
{
    auto& calls = World::Get().m_DelayedCalls;    // in the order of their numbers
    const auto call = std::ranges::lower_bound(calls, number, {}, &World::DelayedCall::Number);
    if (call != calls.end() && call->Number == number)
        call->Call = nullptr;
}
