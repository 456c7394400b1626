#include "game/online/quota.h"

#include "engine/core/time.h"
#include "engine/room/network_identity.h"

bool Quota::IsFull()
{
    std::erase_if(m_Things, [](const Thing& thing) { return Time::Now() >= thing.Until && !NetworkIdentity::Find(thing.Id); });
    return m_Things.size() >= m_Most;
}

void Quota::Add(int id) { m_Things.push_back({id, Time::Now() + 1}); }
