// Feeds the server with bytes that a hostile player could send, while another player hosts a room.

#include "server/room_manager.h"

#include <sys/socket.h>

#include <cstdlib>
#include <filesystem>

namespace {
constexpr size_t MaxFrameBytes = 4096;

std::unique_ptr<Link> DeadLink()
{
    static const auto certificate = Certificate::Open(std::filesystem::temp_directory_path() / "korvane_fuzz.pem");
    return Link::Accept(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0), certificate, MaxFrameBytes);
}
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static const ServerSettings settings;
    RoomManager rooms(settings);
    Client::PendingClients pendingClients;
    Client host(DeadLink(), pendingClients), hostile(DeadLink(), pendingClients);
    const auto receive = [&](Client& client, const auto& message) {
        rooms.HandleMessage(client, std::string_view(ToFrame(message)).substr(sizeof(uint32_t)));
    };
    receive(host, ToServer::Hello{.Game = "G"});
    receive(host, ToServer::CreateRoom{"R", {}});
    FrameSplitter splitter(MaxFrameBytes);
    splitter.Add({reinterpret_cast<const char*>(data), size});
    try {
        while (const auto body = splitter.Next())
            rooms.HandleMessage(hostile, *body);
    } catch (const Error&) {
        // An error ends only the connection of the hostile player.
    }
    rooms.Remove(hostile);
    rooms.SendRoomLists();
    if (!host.CurrentRoom || !host.CurrentRoom->IsMaster(host) || host.IsClosing())
        std::abort();    // the hostile player has affected the host
    rooms.Remove(host);
    return rooms.RoomCount() == 0 ? 0 : (std::abort(), 0);
}
