#include "game/online/room_servers.h"

#include "engine/core/enum_name.h"
#include "engine/core/time.h"
#include "engine/room/room_client.h"
#include "game/frame/prefs_data.h"
#include "game/frame/room_services.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane::Multiplayer {
namespace {
constexpr double MaxAnswerSeconds = 5;    // how long `CoConnectToFastest` waits for the first answer

void ConnectTo(const std::string& address) { RoomClient::Main().Connect(address, MultiplayerManager::GameAndVersion()); }

/// Contacts all servers at the same time and connects to the one that answers first. If none answers, connects to the first of the list.
Routine CoConnectToFastest()
{
    std::vector<std::string> addresses;
    std::vector<std::unique_ptr<RoomClient>> probes;    // only for the comparison: `ConnectTo` uses `RoomClient::Main`
    for (const auto& [region, address] : RoomServices::Instance().Servers) {
        addresses.push_back(address);
        probes.push_back(std::make_unique<RoomClient>());
        probes.back()->Connect(address, MultiplayerManager::GameAndVersion());
    }
    const double deadline = Time::RealNow() + MaxAnswerSeconds;
    const auto findConnected = [&] { return std::ranges::find_if(probes, [](const auto& probe) { return probe->IsConnected(); }); };
    co_await Until([&] {
        for (const auto& probe : probes) {
            probe->Deliver();    // receives the server's messages
            probe->Flush();
        }
        return findConnected() != probes.end() || Time::RealNow() > deadline;
    });
    const auto fastest = findConnected();
    const bool hasAnswer = fastest != probes.end();
    const auto serverIndex = hasAnswer ? static_cast<size_t>(fastest - probes.begin()) : 0;
    ConnectTo(addresses[serverIndex]);
}
}

bool RoomServers::HasAnyAddress() { return !PrefsData::RoomServer.Get().empty() || !RoomServices::Instance().Servers.empty(); }

/// Connects to the server whose address the player has entered. Without an address, connects to the server of the preferred region. If the
/// player prefers no region, or the region has no server, connects to the server that answers first.
Routine RoomServers::CoConnect()
{
    const auto& servers = RoomServices::Instance().Servers;
    const auto enteredAddress = PrefsData::RoomServer.Get();
    const auto preferred = servers.find(MultiplayerManager::GetRegionToken(PrefsData::PreferredRegion.Get()));
    if (!enteredAddress.empty())
        ConnectTo(enteredAddress);
    else if (preferred != servers.end())
        ConnectTo(preferred->second);
    else if (servers.size() == 1)
        ConnectTo(servers.begin()->second);    // there is nothing to compare
    else
        co_await CoConnectToFastest();
}
}
