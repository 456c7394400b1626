#include "server/invitation.h"

#include "server/room_server.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>

namespace {
/// An IPv4 address of this machine.
struct MachineAddress {
    std::string Text;
    bool IsOfNetworkCard;    // so other machines in the same home can reach it
    bool IsUsedForInternet;
};

std::string TextOf(const sockaddr_in& address)
{
    char text[INET_ADDRSTRLEN]{};
    inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    return text;
}

/// Returns the address from which this machine sends to the internet, or an empty text without a network.
std::string InternetAddress()
{
    sockaddr_in target{};
    target.sin_family = AF_INET;
    constexpr uint16_t AnyPort = 9;    // the number doesn't matter, because nothing is sent
    target.sin_port = htons(AnyPort);
    // A reserved address outside the local network. Connecting a UDP socket sends nothing, but the system chooses the
    // address from which it would send.
    inet_pton(AF_INET, "192.0.2.1", &target.sin_addr);
    sockaddr_in own{};
    socklen_t ownSize = sizeof own;
    const int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const bool isFound = connect(probe, reinterpret_cast<sockaddr*>(&target), sizeof target) == 0 &&
                         getsockname(probe, reinterpret_cast<sockaddr*>(&own), &ownSize) == 0;
    close(probe);
    return isFound ? TextOf(own) : "";
}

/// Returns the addresses at which other machines may reach this one. The one that most probably works comes first.
std::vector<MachineAddress> FindAddresses()
{
    const std::string internetAddress = InternetAddress();
    std::vector<MachineAddress> addresses;
    ifaddrs* firstInterface = nullptr;
    getifaddrs(&firstInterface);
    for (const ifaddrs* next = firstInterface; next; next = next->ifa_next) {
        const bool isIpv4 = next->ifa_addr && next->ifa_addr->sa_family == AF_INET;
        const bool isRunning = next->ifa_flags & IFF_RUNNING;
        const bool isLoopback = next->ifa_flags & IFF_LOOPBACK;
        if (!isIpv4 || !isRunning || isLoopback)
            continue;
        const auto text = TextOf(*reinterpret_cast<const sockaddr_in*>(next->ifa_addr));
        const auto systemFolder = std::filesystem::path("/sys/class/net") / next->ifa_name;
        const bool isUsedForInternet = text == internetAddress;
        const bool isOfNetworkCard = std::filesystem::exists(systemFolder / "device");
        const bool isBridge = std::filesystem::exists(systemFolder / "bridge");    // usually leads to containers on this machine only
        if (isUsedForInternet || !isBridge)
            addresses.push_back({.Text = text, .IsOfNetworkCard = isOfNetworkCard, .IsUsedForInternet = isUsedForInternet});
    }
    freeifaddrs(firstInterface);
    // The addresses of network cards come first, and among them the one that is used for the internet.
    const auto rank = [](const MachineAddress& address) { return std::pair(!address.IsOfNetworkCard, !address.IsUsedForInternet); };
    std::ranges::stable_sort(addresses, {}, rank);
    return addresses;
}
}

/// Returns one line for each address of this machine, such as "192.168.0.5:28100#FINGERPRINT". Players enter one of them in the game.
std::vector<std::string> Invitations(const RoomServer& server)
{
    auto addresses = FindAddresses();
    const bool hasNetwork = !addresses.empty();
    if (!hasNetwork)
        addresses.push_back({.Text = "127.0.0.1", .IsOfNetworkCard = false, .IsUsedForInternet = false});
    std::vector<std::string> lines;
    for (const auto& address : addresses)
        lines.push_back(address.Text + ":" + std::to_string(server.Port()) + "#" + server.Fingerprint());
    return lines;
}
