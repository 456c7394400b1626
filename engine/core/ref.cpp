#include "engine/core/ref.h"

#include <memory_resource>

namespace {
std::pmr::memory_resource& Pulses()
{
    static auto* const pool = new std::pmr::unsynchronized_pool_resource;    // the last references end after all else
    return *pool;
}
}

void* Referable::Pulse::operator new(size_t size) { return Pulses().allocate(size, alignof(Pulse)); }
void Referable::Pulse::operator delete(void* pulse, size_t size) { Pulses().deallocate(pulse, size, alignof(Pulse)); }

Referable::~Referable() { EndLife(); }

void Referable::EndLife()
{
    m_IsOver = true;
    const auto pulse = std::exchange(m_Pulse, nullptr);
    if (!pulse)
        return;
    pulse->Alive = false;
    if (pulse->Count == 0)
        delete pulse;
}

Life::Life(const Referable* thing)
{
    if (!thing || thing->m_IsOver)
        return;
    if (!thing->m_Pulse)
        thing->m_Pulse = new Referable::Pulse{0, true};
    m_Pulse = thing->m_Pulse;
    Hold();
}

void Life::RaiseNone(std::string_view className) { throw Error("A reference to " + std::string(className) + " is none"); }
