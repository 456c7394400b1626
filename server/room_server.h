#pragma once

#include "server/room_manager.h"

#include <atomic>
#include <list>

/// Hosts rooms on one port. Everything happens on the thread that calls `Run`.
class RoomServer {
public:
    /// Opens the port. Raises an error if another program uses it.
    explicit RoomServer(ServerSettings settings);
    ~RoomServer();

    /// Serves the clients until `Stop` is called.
    void Run();
    /// Ends `Run`. Can be called from any thread, and from a signal handler.
    void Stop();

    int Port() const { return m_Port; }
    const std::string& Fingerprint() const { return m_Certificate.Fingerprint(); }

private:
    /// A client, with the counts that the server needs to limit how much the client sends.
    struct LimitedClient : Client {
        using Client::Client;
        std::list<LimitedClient>::iterator ListEntry;    // this client in `m_Clients`, for removing it
        double LastMessageAt = 0;                        // on the clock of `Time::ClockNow`
        // Both grow with each message, and fall each second by what the client may send in a second. `BurstSeconds` limits them.
        double ExcessBytes = 0, ExcessMessages = 0;
        bool IsAwaitingWrite = false;    // a part of the queue is unsent, and the system reports when the network accepts more bytes
    };

    void AcceptClients();
    void LimitUnidentified(const std::string& address);
    bool HasTooManyClients(const std::string& address) const;
    void AddClient(int socket, const std::string& address);
    void ReceiveFrom(LimitedClient& client);
    void CheckSendRate(LimitedClient& client, size_t bytes);
    void UpdatePeriodically();
    void ServePendingClients();
    void Flush(LimitedClient& client);
    void Remove(LimitedClient& client);
    void SetAwaitingWrite(LimitedClient& client, bool isAwaiting);

    const ServerSettings m_Settings;
    Certificate m_Certificate;
    RoomManager m_RoomManager;
    RateCounter m_NewConnections;          // counts the recent connections of each address
    std::list<LimitedClient> m_Clients;    // the oldest first
    Client::PendingClients m_PendingClients;
    int m_Port = 0;
    int m_Listener = -1;    // socket that accepts connections
    int m_Waker = -1;       // event with which `Stop` ends the wait in `Run`
    int m_Poll = -1;        // the system's list of sockets to watch
    double m_Now = 0;       // on the clock of `Time::ClockNow`
    double m_LastUpdateAt = 0;
    std::atomic<bool> m_IsStopping = false;
};
