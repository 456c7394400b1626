#include "server/invitation.h"

#include "server/room_server.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <optional>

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
    constexpr const char* AnyAddressOutside = "192.0.2.1";
    constexpr uint16_t AnyPort = 9;
    sockaddr_in target{};
    target.sin_family = AF_INET;
    target.sin_port = htons(AnyPort);
    inet_pton(AF_INET, AnyAddressOutside, &target.sin_addr);

    // Connecting a UDP socket sends nothing, but the system chooses the address from which it would send.
    const int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    sockaddr_in own{};
    socklen_t ownSize = sizeof own;
    const bool isFound = connect(probe, reinterpret_cast<sockaddr*>(&target), sizeof target) == 0 &&
                         getsockname(probe, reinterpret_cast<sockaddr*>(&own), &ownSize) == 0;
    close(probe);
    return isFound ? TextOf(own) : "";
}

/// Returns the IPv4 address of a network interface, or nothing if other machines can't reach it.
std::optional<MachineAddress> FindAddress(const ifaddrs& interface, const std::string& internetAddress)
{
    const bool isIpv4 = interface.ifa_addr && interface.ifa_addr->sa_family == AF_INET;
    const bool isRunning = interface.ifa_flags & IFF_RUNNING;
    const bool isLoopback = interface.ifa_flags & IFF_LOOPBACK;
    if (!isIpv4 || !isRunning || isLoopback)
        return std::nullopt;
    const auto text = TextOf(*reinterpret_cast<const sockaddr_in*>(interface.ifa_addr));
    const auto systemFolder = std::filesystem::path("/sys/class/net") / interface.ifa_name;
    const bool isUsedForInternet = text == internetAddress;
    const bool isBridge = std::filesystem::exists(systemFolder / "bridge");    // usually to containers that run on this machine
    if (isBridge && !isUsedForInternet)
        return std::nullopt;
    const bool isOfNetworkCard = std::filesystem::exists(systemFolder / "device");
    return MachineAddress{.Text = text, .IsOfNetworkCard = isOfNetworkCard, .IsUsedForInternet = isUsedForInternet};
}

/// Returns the addresses at which other machines may reach this one. The one that most probably works comes first.
std::vector<MachineAddress> FindAddresses()
{
    const std::string internetAddress = InternetAddress();
    std::vector<MachineAddress> addresses;
    ifaddrs* firstInterface = nullptr;
    getifaddrs(&firstInterface);
    for (const ifaddrs* next = firstInterface; next; next = next->ifa_next) {
        if (const auto address = FindAddress(*next, internetAddress))
            addresses.push_back(*address);
    }
    freeifaddrs(firstInterface);
    // The addresses of network cards come first, and among them the one that is used for the internet: `false` is sorted before `true`.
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
    if (!hasNetwork)    // then only a game on this machine can connect
        addresses.push_back({.Text = "127.0.0.1", .IsOfNetworkCard = false, .IsUsedForInternet = false});
    std::vector<std::string> lines;
    for (const auto& address : addresses)
        lines.push_back(address.Text + ":" + std::to_string(server.Port()) + "#" + server.Fingerprint());
    return lines;
}
