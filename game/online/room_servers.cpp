#include "game/online/room_servers.h"

#include "engine/core/enum_name.h"
#include "engine/core/time.h"
#include "engine/room/room_client.h"
#include "game/frame/prefs_data.h"
#include "game/frame/room_services.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane::Multiplayer {
namespace {
constexpr double PatienceSeconds = 5;    // until one of the servers has answered

void ConnectTo(const std::string& address) { RoomClient::Main().Connect(address, MultiplayerManager::GameAndVersion()); }

/// Says hello to all of them; the first who answers is the nearest.
Routine CoConnectToQuickest()
{
    std::vector<std::string> addresses;
    std::vector<std::unique_ptr<RoomClient>> scouts;
    for (const auto& [region, address] : RoomServices::Instance().Servers) {
        addresses.push_back(address);
        scouts.push_back(std::make_unique<RoomClient>());
        scouts.back()->Connect(address, MultiplayerManager::GameAndVersion());
    }
    const double end = Time::RealNow() + PatienceSeconds;
    size_t quickest = 0;
    co_await Until([&] {
        for (size_t i = 0; i < scouts.size(); ++i) {
            scouts[i]->Deliver();
            scouts[i]->Flush();
            if (scouts[i]->IsConnected()) {
                quickest = i;
                return true;
            }
        }
        return Time::RealNow() > end;
    });
    ConnectTo(addresses[quickest]);
}
}

bool RoomServers::AreKnown() { return !PrefsData::RoomServer.Get().empty() || !RoomServices::Instance().Servers.empty(); }

Routine RoomServers::CoConnect()
{
    const auto& servers = RoomServices::Instance().Servers;
    const auto inRegion = servers.find(MultiplayerManager::GetRegionToken(PrefsData::PreferredRegion.Get()));
    if (const auto friends = PrefsData::RoomServer.Get(); !friends.empty())
        ConnectTo(friends);
    else if (inRegion != servers.end())
        ConnectTo(inRegion->second);
    else if (servers.size() == 1)
        ConnectTo(servers.begin()->second);
    else
        co_await CoConnectToQuickest();
}
}
