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
    Hall hall(settings);
    Visitor::Due due;
    Visitor host(DeadLink(), due), hostile(DeadLink(), due);
    const auto hear = [&](Visitor& visitor, const auto& message) {
        hall.Hear(visitor, std::string_view(ToFrame(message)).substr(sizeof(uint32_t)));
    };
    hear(host, ToServer::Hello{.Game = "G"});
    hear(host, ToServer::CreateRoom{"R", {}});
    FrameCutter cutter(MaxFrameBytes);
    cutter.Add({reinterpret_cast<const char*>(data), size});
    try {
        while (const auto body = cutter.Next())
            hall.Hear(hostile, *body);
    } catch (const Error&) {
        // An error ends only the connection of the hostile player.
    }
    hall.Forget(hostile);
    hall.TellLobbies();
    if (!host.In || !host.In->IsMaster(host) || host.IsClosing())
        std::abort();    // the hostile player has affected the host
    hall.Forget(host);
    return hall.RoomCount() == 0 ? 0 : (std::abort(), 0);
}
