#pragma once

#include "engine/room/link.h"
#include "engine/room/messages.h"
#include "server/server_settings.h"

#include <map>
#include <set>

class Room;

/// Counts how often each network address does something, such as connecting, so that this can be limited. `Reduce` must be called
/// regularly: it lowers the counts as time passes.
class RateCounter {
public:
    /// Whether one more action would exceed the limit.
    bool IsLimitReached(const std::string& address, double limit) const
    {
        const auto count = m_Counts.find(address);
        return count != m_Counts.end() && count->second + 1 > limit;
    }
    void Add(const std::string& address) { ++m_Counts[address]; }
    /// Subtracts `amount` from the count of each address.
    void Reduce(double amount);

private:
    std::map<std::string, double> m_Counts;
};

/// A player's program that is connected to the server.
class Client {
public:
    /// The clients that have queued messages or whose connection has to end. `RoomServer::ServePendingClients` handles
    /// them after the server has read from all clients.
    using PendingClients = std::vector<Client*>;

    /// `pendingClients` is the server's list, to which the client adds itself in `MarkPending`.
    Client(std::unique_ptr<Link> connection, PendingClients& pendingClients, std::string address = {})
        : Connection(std::move(connection)), Address(std::move(address)), m_PendingClients(pendingClients)
    {
    }

    template <class Message>
    void Send(const Message& message)
    {
        Send(std::make_shared<const std::string>(ToFrame(message)));
    }
    /// `topic`: see `Link::Send`.
    void Send(Link::Frame frame, int topic = Link::NoTopic);
    /// Lets the server close the connection after sending the cause to the client. Further calls don't change the cause.
    void Close(const std::string& cause);
    /// Whether the client has sent `Hello`. Until then, nothing is known about its player.
    bool IsIdentified() const { return !Game.empty(); }
    bool IsClosing() const { return !m_ClosingCause.empty(); }
    const std::string& ClosingCause() const { return m_ClosingCause; }
    /// Adds the client to the list of pending clients, if it isn't there yet.
    void MarkPending();

    std::unique_ptr<Link> Connection;
    const std::string Address;    // identifies the player's household; bytes, not a readable text
    std::string Game;             // name and version of the player's game; empty until the client has sent `Hello`
    RoomPlayer Player;
    std::string Device;    // identifies the machine for bans; never sent to other players, who could pretend to be this machine
    std::set<std::string> BannedDevices;    // they can't enter rooms whose master this player is; see `ToServer::BanDevices`
    size_t BytesOfExtraWork = 0;            // added to the size of the client's next message, so that work counts like sent bytes
    Room* CurrentRoom = nullptr;

private:
    friend class RoomServer;
    PendingClients& m_PendingClients;
    bool m_IsPending = false;
    std::string m_ClosingCause;
};

/// A room with its players. All players receive the messages of one player in the order in which they were sent.
class Room {
public:
    Room(std::string game, std::string name, RoomSettings settings)
        : m_Game(std::move(game)), m_Name(std::move(name)), m_Settings(std::move(settings))
    {
    }

    /// `isNew`: the player has just created the room.
    void Add(Client& client, bool isNew);
    /// If the master leaves, the player who has been in the room for the longest time becomes the master.
    void Remove(Client& client);
    /// Closes the player's connection. The player can return after a minute, unless the master has also banned the player's machine.
    void Kick(Client& client);
    /// Shortens the time for which kicked players can't return by `passedSeconds`, and lets those return whose time is over.
    void ExpireKicks(double passedSeconds);
    void Change(const RoomChange& change);
    /// Tells all players that one of them has changed its name or these properties.
    void SendPlayerChange(const Client& client, const PropertyTable& changed);
    /// Passes a player's message on. `receivers` is a player's number or a `ReceiverCode`; `values` is an encoded `ValueList`.
    void Relay(const Client& sender, PeerMessage kind, int receivers, std::string_view values);

    const std::string& Game() const { return m_Game; }
    const std::string& Name() const { return m_Name; }
    const RoomSettings& Settings() const { return m_Settings; }
    bool IsEmpty() const { return m_Clients.empty(); }
    int PlayerCount() const { return static_cast<int>(m_Clients.size()); }
    bool IsFull() const { return PlayerCount() >= m_Settings.MaxPlayers; }
    Client& Master() const { return *m_Clients.front(); }
    bool IsMaster(const Client& client) const { return !IsEmpty() && &Master() == &client; }
    /// Returns the error for a player who is banned or was kicked, otherwise null.
    const RoomError* FindBan(const Client& client) const;
    Client* Find(int number) const;
    /// Returns the room's entry in the lobby. Hidden rooms are marked as removed.
    RoomInfo Info() const;

private:
    struct KickedPlayer {
        std::string Device, Address;    // players with this device or from this address can't return yet; an empty text bars nobody
        double SecondsLeft;
    };

    template <class Message>
    void SendAll(const Message& message) const;
    void SendBanAliasToMaster(const Client& client) const;
    int NextPlayerNumber();

    std::string m_Game, m_Name;
    RoomSettings m_Settings;
    std::vector<Client*> m_Clients;    // in the order of joining; the first is the master
    std::vector<KickedPlayer> m_KickedPlayers;
    int m_LastNumber = 0;    // number of the player who joined last
};

/// Manages the rooms of all games and handles the messages of the clients. If a function throws an exception, the server disconnects the
/// client whose message it was handling. Requests that can also fail for an honest client, for example because the room has just been
/// closed, are answered with `Refused` instead.
class RoomManager {
public:
    explicit RoomManager(const ServerSettings& settings) : m_Settings(settings) {}

    /// Handles a message from a client. `body` is the body of its frame.
    void HandleMessage(Client& client, std::string_view body);
    /// Removes a client whose connection ends.
    void Remove(Client& client);
    /// Sends the rooms that have changed since the last call to all clients in the lobby. Clients that have just entered it get all rooms.
    void SendRoomLists();
    /// Reduces the counts that limit how often an address may do something, and lets kicked players return when their time is over.
    void UpdateLimits(double passedSeconds);

    size_t RoomCount() const { return m_Rooms.size(); }

private:
    using Key = std::pair<std::string, std::string>;    // game, name

    void Handle(Client& client, const ToServer::Hello& hello);
    void Handle(Client& client, const ToServer::Ping& ping);
    void Handle(Client& client, const ToServer::WatchLobby& watch);
    void Handle(Client& client, const ToServer::CreateRoom& request);
    void Handle(Client& client, const ToServer::JoinRoom& request);
    void Handle(Client& client, const ToServer::LeaveRoom&);
    void Handle(Client& client, const ToServer::ChangePlayer& change);
    void Handle(Client& client, const ToServer::ChangeRoom& request);
    void Handle(Client& client, const ToServer::KickPlayer& request);
    void Handle(Client& client, const ToServer::BanDevices& request);
    void RelayMessage(Client& client, std::string_view body);
    void LeaveRoom(Client& client);

    using Frames = std::vector<Link::Frame>;

    int PlayersOnline(const std::string& game) const;
    std::map<std::string, std::vector<RoomInfo>> TakeChangedRooms();
    std::vector<RoomInfo> VisibleRoomsOf(const std::string& game) const;
    bool HasEnteredTooOften(const Client& client) const;
    const RoomError* FindCreateError(const Client& client, const ToServer::CreateRoom& request) const;
    const RoomError* CheckJoinRequest(const Client& client, const Room* room, const std::string& password);
    const RoomError* CheckPassword(const Client& client, const Room& room, const std::string& password);
    void Enter(Client& client, Room& room, bool isNew);
    template <class T>
    void CheckDataSize(Client& client, const T& data) const;
    void MarkChanged(const Room& room) { m_ChangedRooms.emplace(room.Game(), room.Name()); }

    const ServerSettings& m_Settings;
    std::map<Key, Room> m_Rooms;
    std::map<std::string, int> m_PlayersOnline;    // by game
    std::set<Key> m_ChangedRooms;                  // since the last call of `SendRoomLists`; some may no longer exist
    std::map<Client*, bool> m_LobbyClients;        // the value says whether the client has received the list of all rooms
    RateCounter m_WrongPasswords, m_RoomEntries;
};
