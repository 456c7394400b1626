#include "engine/core/ref.h"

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
