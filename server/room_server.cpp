#include "server/room_server.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/storage/files.h"

#include <netinet/in.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
constexpr int LookMilliseconds = 500;
constexpr double BurstSeconds = 5;    // a player may send so much of his limit at once: a match begins with a burst
constexpr int Backlog = 512;

/// One household: an address of the older protocol, or the half of a newer one that its network was given.
std::string AddressOf(const sockaddr_in6& peer)
{
    if (peer.sin6_family != AF_INET6) {
        const auto& old = reinterpret_cast<const sockaddr_in&>(peer);
        return {reinterpret_cast<const char*>(&old.sin_addr), sizeof old.sin_addr};
    }
    const auto* bytes = reinterpret_cast<const char*>(&peer.sin6_addr);
    constexpr size_t Half = sizeof peer.sin6_addr / 2;
    return IN6_IS_ADDR_V4MAPPED(&peer.sin6_addr) ? std::string(bytes + Half, Half) : std::string(bytes, Half);
}

std::string CertificateFile(const ServerSettings& settings)
{
    return settings.Certificate.empty() ? Files::Folder() + "/server.pem" : settings.Certificate;
}
}

RoomServer::RoomServer(ServerSettings settings)
    : m_Settings(std::move(settings)), m_Certificate(Certificate::Open(CertificateFile(m_Settings))), m_Hall(m_Settings)
{
    // One socket for both versions of the protocol; a machine without the newer one gets the older.
    m_Listener = socket(AF_INET6, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const bool isNew = m_Listener >= 0;
    if (!isNew)
        m_Listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int yes = 1, no = 0;
    setsockopt(m_Listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    if (isNew)
        setsockopt(m_Listener, IPPROTO_IPV6, IPV6_V6ONLY, &no, sizeof no);
    sockaddr_in6 newAddress{};
    newAddress.sin6_family = AF_INET6;
    newAddress.sin6_port = htons(static_cast<uint16_t>(m_Settings.Port));
    sockaddr_in oldAddress{};
    oldAddress.sin_family = AF_INET;
    oldAddress.sin_port = newAddress.sin6_port;
    auto* address = isNew ? reinterpret_cast<sockaddr*>(&newAddress) : reinterpret_cast<sockaddr*>(&oldAddress);
    socklen_t size = isNew ? sizeof newAddress : sizeof oldAddress;
    if (bind(m_Listener, address, size) != 0 || listen(m_Listener, Backlog) != 0) {
        close(m_Listener);
        throw Error("Port " + std::to_string(m_Settings.Port) + " is taken");
    }
    getsockname(m_Listener, address, &size);
    m_Port = ntohs(isNew ? newAddress.sin6_port : oldAddress.sin_port);

    m_Poll = epoll_create1(EPOLL_CLOEXEC);
    m_Waker = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    for (int* socket : {&m_Listener, &m_Waker}) {
        epoll_event event{EPOLLIN, {socket}};
        epoll_ctl(m_Poll, EPOLL_CTL_ADD, *socket, &event);
    }
}

RoomServer::~RoomServer()
{
    for (const int socket : {m_Poll, m_Waker, m_Listener})
        close(socket);
}

void RoomServer::Stop()
{
    m_Stops = true;
    const uint64_t one = 1;
    [[maybe_unused]] const auto written = write(m_Waker, &one, sizeof one);
}

void RoomServer::Run()
{
    std::array<epoll_event, 256> events;
    while (!m_Stops) {
        const int count = epoll_wait(m_Poll, events.data(), static_cast<int>(events.size()), LookMilliseconds);
        m_Now = Time::ClockNow();
        for (int i = 0; i < count; ++i) {
            void* ready = events[static_cast<size_t>(i)].data.ptr;
            if (ready == &m_Listener)
                Accept();
            else if (ready != &m_Waker)
                Hear(*static_cast<Guest*>(ready));
        }
        if (m_Now - m_LookedAroundAt >= LookMilliseconds / 1000.0)
            LookAround();
        ServeDue();
    }
}

/// What isn't urgent: the lobbies, and players who have fallen silent.
void RoomServer::LookAround()
{
    const double passed = m_Now - std::exchange(m_LookedAroundAt, m_Now);
    m_Hall.Forgive(passed);
    m_Connections.Forgive(passed / 60 * m_Settings.ConnectionsPerMinute);
    m_Hall.TellLobbies();
    for (auto& guest : m_Guests) {
        if (m_Now - guest.HeardAt > (guest.Game.empty() ? m_Settings.GreetingSeconds : m_Settings.IdleSeconds))
            guest.Close("Silent for too long");
    }
}

/// Who hasn't said hello takes nobody's place: the oldest such connection makes room.
void RoomServer::MakeRoom(const std::string& address)
{
    const auto isNameless = [&](const Guest& guest) { return guest.Game.empty() && !guest.IsClosing() && guest.Address == address; };
    if (std::ranges::count_if(m_Guests, isNameless) >= m_Settings.MaxGreetingsPerAddress)
        std::ranges::find_if(m_Guests, isNameless)->Close("Silent while others came");
}

void RoomServer::Accept()
{
    for (;;) {
        sockaddr_in6 peer{};
        socklen_t size = sizeof peer;
        const int socket = accept4(m_Listener, reinterpret_cast<sockaddr*>(&peer), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket < 0)
            return;
        const auto address = AddressOf(peer);
        if (m_Connections.IsFull(address, m_Settings.ConnectionsPerMinute)) {
            close(socket);    // before it costs anything, be it a line in the log
            continue;
        }
        m_Connections.Add(address);
        const auto isKnown = [&](const Guest& guest) { return !guest.Game.empty() && guest.Address == address; };
        MakeRoom(address);
        if (m_Guests.size() >= static_cast<size_t>(m_Settings.MaxConnections) ||
            std::ranges::count_if(m_Guests, isKnown) >= m_Settings.MaxConnectionsPerAddress) {
            Log::Warning("A connection was refused: there are " + std::to_string(m_Guests.size()));
            close(socket);
            continue;
        }
        auto& guest = m_Guests.emplace_back(Link::Accept(socket, m_Certificate, static_cast<size_t>(m_Settings.MaxFrameKilobytes) * 1024),
                                            m_Due, address);
        guest.Place = std::prev(m_Guests.end());
        guest.HeardAt = m_Now;
        epoll_event event{EPOLLIN, {&guest}};
        epoll_ctl(m_Poll, EPOLL_CTL_ADD, socket, &event);
    }
}

/// Whatever a player sends can end his own connection only.
void RoomServer::Hear(Guest& guest)
{
    if (guest.WaitsToWrite)
        guest.BecomeDue();
    if (guest.IsClosing())
        return;
    try {
        guest.Wire->Receive([&](std::string_view body) {
            Spend(guest, body.size() + std::exchange(guest.BytesHandled, 0));
            m_Hall.Hear(guest, body);
        });
    } catch (const std::exception& error) {
        guest.Close(error.what());
    }
}

/// A room's master answers all of his guests: none of them shall have him thrown out by asking.
void RoomServer::Spend(Guest& guest, size_t bytes)
{
    const double passed = m_Now - std::exchange(guest.HeardAt, m_Now);
    const int share = guest.In && guest.In->IsMaster(guest) ? guest.In->PlayerCount() : 1;
    const double byteRate = 1024.0 * m_Settings.KilobytesPerSecond * share, messageRate = 1.0 * m_Settings.MessagesPerSecond * share;
    guest.Bytes = std::max(guest.Bytes - passed * byteRate, 0.0) + static_cast<double>(bytes);
    guest.Messages = std::max(guest.Messages - passed * messageRate, 0.0) + 1;
    if (guest.Bytes > byteRate * BurstSeconds || guest.Messages > messageRate * BurstSeconds)
        throw Error("Sends too much");
}

/// Whoever ends makes others due: they hear of it.
void RoomServer::ServeDue()
{
    while (!m_Due.empty()) {
        for (auto* visitor : std::exchange(m_Due, {})) {
            auto& guest = static_cast<Guest&>(*visitor);
            guest.m_IsDue = false;
            if (!guest.IsClosing())
                Flush(guest);
            if (guest.IsClosing())
                End(guest);
        }
    }
}

void RoomServer::Flush(Guest& guest)
{
    try {
        guest.Wire->Flush();
        if (guest.Wire->WaitingBytes() > static_cast<size_t>(m_Settings.MaxWaitingKilobytes) * 1024)
            throw Error("Reads too slowly");
        Watch(guest, guest.Wire->HasWaiting());
    } catch (const std::exception& error) {
        guest.Close(error.what());
    }
}

void RoomServer::Watch(Guest& guest, bool alsoWrite)
{
    if (std::exchange(guest.WaitsToWrite, alsoWrite) == alsoWrite)
        return;
    epoll_event event{EPOLLIN | (alsoWrite ? EPOLLOUT : 0u), {&guest}};
    epoll_ctl(m_Poll, EPOLL_CTL_MOD, guest.Wire->Socket(), &event);
}

void RoomServer::End(Guest& guest)
{
    Log::Line("Player \"" + guest.Player.Nickname + "\" has gone: " + guest.ClosingCause());
    m_Hall.Forget(guest);
    try {
        guest.Wire->Send(std::make_shared<const std::string>(ToFrame(ToClient::Goodbye{guest.ClosingCause()})));
        guest.Wire->Flush();
        guest.Wire->Close();
    } catch (const std::exception&) {
        // He has left already.
    }
    std::erase(m_Due, &guest);
    m_Guests.erase(guest.Place);
}
