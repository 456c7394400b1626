#include "game/online/quota.h"

#include "engine/core/time.h"
#include "engine/room/network_identity.h"

#include <algorithm>

namespace Korvane {
bool Quota::Counts(const Entry& entry) { return Time::Now() < entry.MinCountUntil || NetworkIdentity::Find(entry.NetworkId); }

bool Quota::IsFull() const { return static_cast<size_t>(std::ranges::count_if(m_Entries, Counts)) >= m_Limit; }

int Quota::OldestId() const { return std::ranges::find_if(m_Entries, Counts)->NetworkId; }

void Quota::Add(int networkId)
{
    std::erase_if(m_Entries, [](const Entry& entry) { return !Counts(entry); });
    constexpr double MinCountSeconds = 1;
    m_Entries.push_back({networkId, Time::Now() + MinCountSeconds});
}
}
