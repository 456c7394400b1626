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
constexpr int UpdateMilliseconds = 500;    // interval of `UpdatePeriodically`
// A client may send at once what its limits allow in this many seconds, because matches begin with many messages.
constexpr double BurstSeconds = 5;
constexpr int MaxWaitingConnections = 512;    // that haven't been accepted yet; the system refuses more

/// Returns the part of an IP address that all machines of a household share: a whole IPv4 address, or the first half of an IPv6 address.
std::string SharedAddressOf(const sockaddr_in6& peer)
{
    if (peer.sin6_family == AF_INET) {
        const auto& ipv4 = reinterpret_cast<const sockaddr_in&>(peer);
        return {reinterpret_cast<const char*>(&ipv4.sin_addr), sizeof ipv4.sin_addr};
    }
    const std::string ipv6(reinterpret_cast<const char*>(&peer.sin6_addr), sizeof peer.sin6_addr);
    const size_t half = ipv6.size() / 2;
    const bool isIpv4InSecondHalf = IN6_IS_ADDR_V4MAPPED(&peer.sin6_addr);
    return isIpv4InSecondHalf ? ipv6.substr(half) : ipv6.substr(0, half);
}

std::string CertificateFile(const ServerSettings& settings)
{
    return settings.Certificate.empty() ? Files::Folder() + "/server.pem" : settings.Certificate;
}
}

RoomServer::RoomServer(ServerSettings settings)
    : m_Settings(std::move(settings)), m_Certificate(Certificate::Open(CertificateFile(m_Settings))), m_RoomManager(m_Settings)
{
    // An IPv6 socket also accepts IPv4 connections. Machines without IPv6 get an IPv4 socket.
    m_Listener = socket(AF_INET6, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const bool hasIpv6 = m_Listener >= 0;
    if (!hasIpv6)
        m_Listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int yes = 1, no = 0;
    setsockopt(m_Listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    if (hasIpv6)
        setsockopt(m_Listener, IPPROTO_IPV6, IPV6_V6ONLY, &no, sizeof no);
    sockaddr_in6 ipv6Address{};
    ipv6Address.sin6_family = AF_INET6;
    ipv6Address.sin6_port = htons(static_cast<uint16_t>(m_Settings.Port));
    sockaddr_in ipv4Address{};
    ipv4Address.sin_family = AF_INET;
    ipv4Address.sin_port = ipv6Address.sin6_port;
    auto* address = hasIpv6 ? reinterpret_cast<sockaddr*>(&ipv6Address) : reinterpret_cast<sockaddr*>(&ipv4Address);
    socklen_t size = hasIpv6 ? sizeof ipv6Address : sizeof ipv4Address;
    if (bind(m_Listener, address, size) != 0 || listen(m_Listener, MaxWaitingConnections) != 0) {
        close(m_Listener);
        throw Error("Port " + std::to_string(m_Settings.Port) + " is taken");
    }
    getsockname(m_Listener, address, &size);    // the system has chosen the port if the settings say 0
    m_Port = ntohs(hasIpv6 ? ipv6Address.sin6_port : ipv4Address.sin_port);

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
    m_IsStopping = true;
    const uint64_t anyNumber = 1;
    [[maybe_unused]] const auto written = write(m_Waker, &anyNumber, sizeof anyNumber);
}

/// Waits for messages and new connections and handles them, until `Stop` is called.
void RoomServer::Run()
{
    std::array<epoll_event, 256> events;
    while (!m_IsStopping) {
        const int count = epoll_wait(m_Poll, events.data(), static_cast<int>(events.size()), UpdateMilliseconds);
        m_Now = Time::ClockNow();
        for (int i = 0; i < count; ++i) {
            void* ready = events[static_cast<size_t>(i)].data.ptr;
            if (ready == &m_Listener)
                AcceptClients();
            else if (ready != &m_Waker)    // `m_Waker` isn't a client: it only ends the wait when `Stop` is called
                ReceiveFrom(*static_cast<LimitedClient*>(ready));
        }
        if (m_Now - m_LastUpdateAt >= UpdateMilliseconds / 1000.0)
            UpdatePeriodically();
        ServePendingClients();    // sends the messages that were queued above, and removes the clients that were closed
    }
}

/// Does the work that can wait: sends changes to the lobby, updates the limits, and disconnects clients that are silent for too long.
void RoomServer::UpdatePeriodically()
{
    const double passedSeconds = m_Now - m_LastUpdateAt;
    m_LastUpdateAt = m_Now;
    m_RoomManager.UpdateLimits(passedSeconds);
    // `m_NewConnections` counts the connections of each address. From each count, subtracts what was allowed in this time.
    const double allowedConnections = passedSeconds / 60 * m_Settings.ConnectionsPerMinute;
    m_NewConnections.Reduce(allowedConnections);
    m_RoomManager.SendRoomLists();
    for (auto& client : m_Clients) {
        const int maxSilentSeconds = client.IsIdentified() ? m_Settings.IdleSeconds : m_Settings.GreetingSeconds;
        if (m_Now - client.LastMessageAt > maxSilentSeconds)
            client.Close("Silent for too long");
    }
}

/// Makes room for a new client from this address: if too many others haven't identified themselves with `Hello` yet, disconnects
/// the oldest of them.
void RoomServer::LimitUnidentified(const std::string& address)
{
    const auto isUnidentified = [&](const LimitedClient& client) {
        return !client.IsIdentified() && !client.IsClosing() && client.Address == address;
    };
    if (std::ranges::count_if(m_Clients, isUnidentified) < m_Settings.MaxGreetingsPerAddress)
        return;
    const auto oldest = std::ranges::find_if(m_Clients, isUnidentified);    // `m_Clients` is sorted by age
    oldest->Close("Silent while others came");
}

/// Accepts all connections that are waiting, and closes those that exceed a limit.
void RoomServer::AcceptClients()
{
    for (;;) {
        sockaddr_in6 peer{};
        socklen_t size = sizeof peer;
        const int socket = accept4(m_Listener, reinterpret_cast<sockaddr*>(&peer), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket < 0)
            return;                                    // no more connections are waiting
        const auto address = SharedAddressOf(peer);    // the same for all machines of a household
        if (m_NewConnections.IsLimitReached(address, m_Settings.ConnectionsPerMinute)) {
            close(socket);    // without a line in the log, which would cost time in a flood of connections
            continue;
        }
        m_NewConnections.Add(address);
        LimitUnidentified(address);    // may disconnect an older client that hasn't sent `Hello`
        if (HasTooManyClients(address)) {
            Log::Warning("Refused a connection: there are " + std::to_string(m_Clients.size()) + " already, or too many from its address");
            close(socket);
            continue;
        }
        AddClient(socket, address);
    }
}

/// Whether the server is full, or has too many players from this address.
bool RoomServer::HasTooManyClients(const std::string& address) const
{
    const auto isPlayerAtAddress = [&](const LimitedClient& client) { return client.IsIdentified() && client.Address == address; };
    return m_Clients.size() >= static_cast<size_t>(m_Settings.MaxConnections) ||
           std::ranges::count_if(m_Clients, isPlayerAtAddress) >= m_Settings.MaxConnectionsPerAddress;
}

void RoomServer::AddClient(int socket, const std::string& address)
{
    const size_t maxFrameBytes = static_cast<size_t>(m_Settings.MaxFrameKilobytes) * 1024;
    // The client adds itself to the list `m_PendingClients` when it has messages to send, or when its connection has to end.
    auto& client = m_Clients.emplace_back(Link::Accept(socket, m_Certificate, maxFrameBytes), m_PendingClients, address);
    client.ListEntry = std::prev(m_Clients.end());
    client.LastMessageAt = m_Now;
    epoll_event event{EPOLLIN, {&client}};    // `Run` gets this pointer when a message arrives
    epoll_ctl(m_Poll, EPOLL_CTL_ADD, socket, &event);
}

/// Called when messages of a client have arrived, or when the network accepts more bytes for it. Handles the messages. An error only ends
/// this client's connection.
void RoomServer::ReceiveFrom(LimitedClient& client)
{
    if (client.IsAwaitingWrite)
        client.MarkPending();    // lets `ServePendingClients` send more of the queue
    if (client.IsClosing())
        return;
    try {
        client.Connection->Receive([&](std::string_view body) {
            // Some messages cause more work than their size tells. That work counts with the next message, as if it were sent bytes.
            CheckSendRate(client, body.size() + client.BytesOfExtraWork);
            client.BytesOfExtraWork = 0;
            m_RoomManager.HandleMessage(client, body);
        });
    } catch (const std::exception& error) {
        client.Close(error.what());
    }
}

/// Counts a message. Raises an error if the client sends more than it may.
void RoomServer::CheckSendRate(LimitedClient& client, size_t bytes)
{
    const double passedSeconds = m_Now - client.LastMessageAt;
    client.LastMessageAt = m_Now;
    // The master answers the requests of all players, so it may send as much as all of them together.
    const bool isMaster = client.CurrentRoom && client.CurrentRoom->IsMaster(client);
    const int factor = isMaster ? client.CurrentRoom->PlayerCount() : 1;
    const double bytesPerSecond = 1024.0 * m_Settings.KilobytesPerSecond * factor;
    const double messagesPerSecond = 1.0 * m_Settings.MessagesPerSecond * factor;

    // Both counts grow with each message, and fall each second by what the client may send in a second.
    client.ExcessBytes = std::max(client.ExcessBytes - passedSeconds * bytesPerSecond, 0.0);
    client.ExcessMessages = std::max(client.ExcessMessages - passedSeconds * messagesPerSecond, 0.0);
    client.ExcessBytes += static_cast<double>(bytes);
    client.ExcessMessages += 1;
    if (client.ExcessBytes > bytesPerSecond * BurstSeconds || client.ExcessMessages > messagesPerSecond * BurstSeconds)
        throw Error("Sends too much");
}

/// Sends the messages that are queued for clients, and removes the clients whose connection ends.
void RoomServer::ServePendingClients()
{
    // Repeated, because removing a client queues messages for the other players in its room.
    while (!m_PendingClients.empty()) {
        const auto clients = std::exchange(m_PendingClients, {});
        for (auto* pending : clients) {
            auto& client = static_cast<LimitedClient&>(*pending);
            client.m_IsPending = false;
            if (!client.IsClosing())
                Flush(client);    // may close the client
            if (client.IsClosing())
                Remove(client);
        }
    }
}

/// Sends as many queued messages as the network accepts now. Closes the client if its connection fails, or if too much stays in the queue.
void RoomServer::Flush(LimitedClient& client)
{
    try {
        client.Connection->Flush();
        if (client.Connection->QueuedBytes() > static_cast<size_t>(m_Settings.MaxWaitingKilobytes) * 1024)
            throw Error("Reads too slowly");
        SetAwaitingWrite(client, client.Connection->HasUnsentBytes());
    } catch (const std::exception& error) {
        client.Close(error.what());
    }
}

/// Sets whether `Run` also wakes up when the network accepts more bytes for this client.
void RoomServer::SetAwaitingWrite(LimitedClient& client, bool isAwaiting)
{
    if (client.IsAwaitingWrite == isAwaiting)
        return;
    client.IsAwaitingWrite = isAwaiting;
    epoll_event event{EPOLLIN | (isAwaiting ? EPOLLOUT : 0u), {&client}};
    epoll_ctl(m_Poll, EPOLL_CTL_MOD, client.Connection->Socket(), &event);
}

/// Tells the client why its connection ends, closes the connection and deletes the `LimitedClient`.
void RoomServer::Remove(LimitedClient& client)
{
    Log::Line("Disconnected player \"" + client.Player.Nickname + "\": " + client.ClosingCause());
    m_RoomManager.Remove(client);
    try {
        client.Connection->Send(std::make_shared<const std::string>(ToFrame(ToClient::Goodbye{client.ClosingCause()})));
        client.Connection->Flush();
        client.Connection->Close();
    } catch (const std::exception&) {
        // The client has closed the connection already.
    }
    std::erase(m_PendingClients, &client);    // so that the list has no pointer to a deleted client
    m_Clients.erase(client.ListEntry);
}
