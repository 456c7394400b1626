#pragma once

#include "server/hall.h"

#include <atomic>
#include <list>

/// Hosts rooms on one port. Everything happens on the thread that calls `Run`.
class RoomServer {
public:
    /// Opens the port; an error if it is taken.
    explicit RoomServer(ServerSettings settings);
    ~RoomServer();

    /// Serves until `Stop`, which any thread may call.
    void Run();
    void Stop();

    int Port() const { return m_Port; }
    const std::string& Fingerprint() const { return m_Certificate.Fingerprint(); }

private:
    /// A connection with what it has used of its limits.
    struct Guest : Visitor {
        using Visitor::Visitor;
        std::list<Guest>::iterator Place;
        double HeardAt = 0;
        double Bytes = 0, Messages = 0;    // beyond what a steady flow would have used up
        bool WaitsToWrite = false;
    };

    void Accept();
    void MakeRoom(const std::string& address);
    void Hear(Guest& guest);
    void Spend(Guest& guest, size_t bytes);
    void LookAround();
    void ServeDue();
    void Flush(Guest& guest);
    void End(Guest& guest);
    void Watch(Guest& guest, bool alsoWrite);

    const ServerSettings m_Settings;
    Certificate m_Certificate;
    Hall m_Hall;
    Tally m_Connections;
    std::list<Guest> m_Guests;
    Visitor::Due m_Due;
    int m_Port = 0;
    int m_Listener = -1, m_Waker = -1, m_Poll = -1;
    double m_Now = 0, m_LookedAroundAt = 0;    // seconds of the machine's clock
    std::atomic<bool> m_Stops = false;
};
