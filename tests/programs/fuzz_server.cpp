// What a hostile player can send: his bytes go to a hall in which somebody else has a room.

#include "server/hall.h"

#include <sys/socket.h>

#include <cstdlib>
#include <filesystem>

namespace {
constexpr size_t LongestFrame = 4096;

std::unique_ptr<Link> DeadLink()
{
    static const auto certificate = Certificate::Open(std::filesystem::temp_directory_path() / "korvane_fuzz.pem");
    return Link::Accept(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0), certificate, LongestFrame);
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
    FrameCutter cutter(LongestFrame);
    cutter.Add({reinterpret_cast<const char*>(data), size});
    try {
        while (const auto body = cutter.Next())
            hall.Hear(hostile, *body);
    } catch (const Error&) {
        // Ends his own connection.
    }
    hall.Forget(hostile);
    hall.TellLobbies();
    if (!host.In || !host.In->IsMaster(host) || host.IsClosing())
        std::abort();    // somebody else noticed
    hall.Forget(host);
    return hall.RoomCount() == 0 ? 0 : (std::abort(), 0);
}
