#include "game/online/room_servers.h"

#include "engine/core/enum_name.h"
#include "engine/core/time.h"
#include "engine/room/room_client.h"
#include "game/frame/prefs_data.h"
#include "game/frame/room_services.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane::Multiplayer {
namespace {
constexpr double AnswerSeconds = 5;    // how long to wait for the first answer

void ConnectTo(const std::string& address) { RoomClient::Main().Connect(address, MultiplayerManager::GameAndVersion()); }

/// Tries all servers at once and connects to the one that answers first. If none does, tries the first of the list again.
Routine CoConnectToFastest()
{
    std::vector<std::string> addresses;
    std::vector<std::unique_ptr<RoomClient>> probes;
    for (const auto& [region, address] : RoomServices::Instance().Servers) {
        addresses.push_back(address);
        probes.push_back(std::make_unique<RoomClient>());
        probes.back()->Connect(address, MultiplayerManager::GameAndVersion());
    }
    const double end = Time::RealNow() + AnswerSeconds;
    size_t fastest = 0;
    co_await Until([&] {
        for (size_t i = 0; i < probes.size(); ++i) {
            probes[i]->Deliver();
            probes[i]->Flush();
            if (probes[i]->IsConnected()) {
                fastest = i;
                return true;
            }
        }
        return Time::RealNow() > end;
    });
    ConnectTo(addresses[fastest]);
}
}

bool RoomServers::AreKnown() { return !PrefsData::RoomServer.Get().empty() || !RoomServices::Instance().Servers.empty(); }

Routine RoomServers::CoConnect()
{
    const auto& servers = RoomServices::Instance().Servers;
    const auto inRegion = servers.find(MultiplayerManager::GetRegionToken(PrefsData::PreferredRegion.Get()));
    if (const auto enteredAddress = PrefsData::RoomServer.Get(); !enteredAddress.empty())
        ConnectTo(enteredAddress);
    else if (inRegion != servers.end())
        ConnectTo(inRegion->second);
    else if (servers.size() == 1)
        ConnectTo(servers.begin()->second);
    else
        co_await CoConnectToFastest();
}
}
