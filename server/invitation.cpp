#include "server/invitation.h"

#include "server/room_server.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>

namespace {
/// Where this machine is found.
struct Place {
    std::string Address;
    bool IsDevice;    // reached by cable or radio, as friends in the same house do
    bool LeadsOut;    // into the rest of the world, too
};

std::string TextOf(const sockaddr_in& address)
{
    char text[INET_ADDRSTRLEN]{};
    inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    return text;
}

/// The address that the rest of the world would hear from; empty without a network.
std::string FindWayOut()
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(9);
    inet_pton(AF_INET, "192.0.2.1", &address.sin_addr);    // nobody's, and nothing is sent to it
    auto* any = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    const int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const bool isFound = connect(probe, any, size) == 0 && getsockname(probe, any, &size) == 0;
    close(probe);
    return isFound ? TextOf(address) : "";
}

/// The likeliest first.
std::vector<Place> FindPlaces()
{
    const std::string wayOut = FindWayOut();
    std::vector<Place> places;
    ifaddrs* all = nullptr;
    getifaddrs(&all);
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_INET || !(one->ifa_flags & IFF_RUNNING) || one->ifa_flags & IFF_LOOPBACK)
            continue;
        const auto address = TextOf(*reinterpret_cast<const sockaddr_in*>(one->ifa_addr));
        const auto facts = std::filesystem::path("/sys/class/net") / one->ifa_name;
        if (address == wayOut || !std::filesystem::exists(facts / "bridge"))    // to containers on this machine
            places.push_back({address, std::filesystem::exists(facts / "device"), address == wayOut});
    }
    freeifaddrs(all);
    std::ranges::stable_sort(places, std::greater(), [](const Place& place) { return std::pair(place.IsDevice, place.LeadsOut); });
    return places;
}
}

std::vector<std::string> Invitations(const RoomServer& server)
{
    auto places = FindPlaces();
    if (places.empty())
        places.push_back({"127.0.0.1", false, false});    // a second game on this machine gets in
    std::vector<std::string> lines;
    for (const auto& place : places)
        lines.push_back(place.Address + ":" + std::to_string(server.Port()) + "#" + server.Fingerprint());
    return lines;
}
