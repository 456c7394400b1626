#include "game/frame/device_log_manager.h"

namespace Korvane {
void DeviceLogManager::OnSetUp()
{
    m_Record.Open();
    Log::Line("Device Log Loaded from Disk.");
}

/// Remembers a player from an online room, unless the list contains the player already. Keeps only the latest `MaxHistory` players.
void DeviceLogManager::AddMetUser(MetUser user)
{
    auto& users = DeviceLog().MetUsers;
    const bool isKnown = std::any_of(users.begin(), users.end(), [&](const MetUser& known) { return known.IsSameAs(user); });
    if (isKnown)
        return;
    users.push_back(std::move(user));
    if (users.size() > MaxHistory)
        users.erase(users.begin());
    m_Record.Save();
}
}
