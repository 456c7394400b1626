#pragma once

#include "engine/room/link.h"
#include "engine/room/messages.h"
#include "server/server_settings.h"

#include <map>
#include <set>

class Room;

/// How often each address has done something of late.
class Tally {
public:
    /// Whether once more would be too often.
    bool IsFull(const std::string& address, double most) const
    {
        const auto count = m_Counts.find(address);
        return count != m_Counts.end() && count->second + 1 > most;
    }
    void Add(const std::string& address) { ++m_Counts[address]; }
    /// Takes so much from everybody's count.
    void Forgive(double count);

private:
    std::map<std::string, double> m_Counts;
};

/// A connected player.
class Visitor {
public:
    /// Those for whom there is something to do once all that has arrived was heard: to write, or to close.
    using Due = std::vector<Visitor*>;

    Visitor(std::unique_ptr<Link> wire, Due& due, std::string address = {}) : Wire(std::move(wire)), Address(std::move(address)), m_Due(due)
    {
    }

    template <class Message>
    void Send(const Message& message)
    {
        Send(std::make_shared<const std::string>(ToFrame(message)));
    }
    void Send(Link::Frame frame, int topic = 0);
    /// Ends his connection, and tells him why. The first cause holds.
    void Close(const std::string& cause);
    bool IsClosing() const { return !m_Closing.empty(); }
    const std::string& ClosingCause() const { return m_Closing; }
    void BecomeDue();

    std::unique_ptr<Link> Wire;
    const std::string Address;    // he shares it with whoever lives with him
    std::string Game;             // empty until he has said hello
    RoomPlayer Player;
    std::string Device;               // whoever knew it could pass for him: nobody is told
    std::set<std::string> KeptOut;    // by his marks for them, of the rooms whose master he is
    size_t BytesHandled = 0;          // of properties, which a short message can make the server go through
    Room* In = nullptr;

private:
    friend class RoomServer;
    Due& m_Due;
    bool m_IsDue = false;
    std::string m_Closing;
};

/// Players who share everything: what one of them tells reaches the others in the order in which he told it.
class Room {
public:
    Room(std::string game, std::string name, RoomSettings settings)
        : m_Game(std::move(game)), m_Name(std::move(name)), m_Settings(std::move(settings))
    {
    }

    void Enter(Visitor& visitor, bool isNew);
    /// The longest-serving player becomes the new master.
    void Leave(Visitor& visitor);
    /// Ends his connection. Whom the master's own list doesn't keep out may come back after a minute.
    void SendAway(Visitor& visitor);
    void Forgive(double passedSeconds);
    void Change(const RoomChange& change);
    void ChangePlayer(const Visitor& visitor, const PropertyTable& changed);
    void Tell(const Visitor& sender, RoomNews news, int receivers, std::string_view values);

    const std::string& Game() const { return m_Game; }
    const std::string& Name() const { return m_Name; }
    const RoomSettings& Settings() const { return m_Settings; }
    bool IsEmpty() const { return m_Visitors.empty(); }
    int PlayerCount() const { return static_cast<int>(m_Visitors.size()); }
    bool IsFull() const { return static_cast<int>(m_Visitors.size()) >= m_Settings.MaxPlayers; }
    Visitor& Master() const { return *m_Visitors.front(); }
    bool IsMaster(const Visitor& visitor) const { return !IsEmpty() && &Master() == &visitor; }
    const RoomError* WhyNotEnter(const Visitor& visitor) const;
    Visitor* Find(int number) const;
    /// As the lobby lists it; a hidden one is as good as removed.
    RoomInfo Info() const;

private:
    template <class Message>
    void SendAll(const Message& message) const;
    void TellDevice(const Visitor& visitor) const;
    int TakeNumber();

    std::string m_Game, m_Name;
    RoomSettings m_Settings;
    std::vector<Visitor*> m_Visitors;    // in the order of joining; the first is the master
    struct SentAwayPlayer {
        std::string Device, Address;    // empty: may come back
        double SecondsLeft;
    };
    std::vector<SentAwayPlayer> m_SentAway;
    int m_LastNumber = 0;
};

/// All rooms of all games, and what players may do to them. What a player may not do is an error that ends his
/// connection, unless his own client could not know it: then it is refused with a reason.
class Hall {
public:
    explicit Hall(const ServerSettings& settings) : m_Settings(settings) {}

    /// Acts on the message that a frame of this player holds.
    void Hear(Visitor& visitor, std::string_view body);
    /// His connection ends.
    void Forget(Visitor& visitor);
    /// Tells the lobbies what has changed since the last time, and all rooms to who has just come in.
    void TellLobbies();
    /// Addresses that did too much may do more again, and who was sent away may come back.
    void Forgive(double passedSeconds);

    size_t RoomCount() const { return m_Rooms.size(); }

private:
    using Key = std::pair<std::string, std::string>;    // game, name

    void Hear(Visitor& visitor, const ToServer::Hello& hello);
    void Hear(Visitor& visitor, const ToServer::Ping& ping);
    void Hear(Visitor& visitor, const ToServer::WatchLobby& watch);
    void Hear(Visitor& visitor, const ToServer::CreateRoom& wanted);
    void Hear(Visitor& visitor, const ToServer::JoinRoom& wanted);
    void Hear(Visitor& visitor, const ToServer::LeaveRoom&);
    void Hear(Visitor& visitor, const ToServer::ChangePlayer& change);
    void Hear(Visitor& visitor, const ToServer::ChangeRoom& change);
    void Hear(Visitor& visitor, const ToServer::ClosePlayer& close);
    void Hear(Visitor& visitor, const ToServer::KeepOut& wanted);
    void HearNews(Visitor& visitor, std::string_view body);
    void EndStay(Visitor& visitor);

    using Frames = std::vector<Link::Frame>;

    int PlayersOnline(const std::string& game) const;
    std::vector<RoomInfo> RoomsOf(const std::string& game) const;
    const RoomError* WhyNotCreate(const Visitor& visitor, const ToServer::CreateRoom& wanted) const;
    const RoomError* WhyNotJoin(const Visitor& visitor, const Room* room, const std::string& password);
    void Enter(Visitor& visitor, Room& room, bool isNew);
    template <class Thing>
    void CheckSize(Visitor& visitor, const Thing& properties) const;
    void MarkChanged(const Room& room) { m_Changed.emplace(room.Game(), room.Name()); }

    const ServerSettings& m_Settings;
    std::map<Key, Room> m_Rooms;
    std::map<std::string, int> m_Online;    // players by game
    std::set<Key> m_Changed;
    std::map<Visitor*, bool> m_Watchers;    // of the lobby; whether he has heard of all rooms
    Tally m_WrongPasswords, m_Entrances;
};
