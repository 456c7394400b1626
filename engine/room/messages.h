#pragma once

#include "engine/room/room_info.h"
#include "engine/room/wire.h"

// What a client and a server say to each other. `Kind` tells the messages of one direction apart.

template <>
inline constexpr size_t MembersKept<RoomPlayer> = 1;    // his device

/// Changes with any of these messages; the server refuses others.
inline constexpr int WireVersion = 3;

/// What one side understands. No two messages have the same `Kind`.
template <class... Messages>
struct MessageList {
    template <class Message>
    static constexpr bool Holds = (... || std::is_same_v<Message, Messages>);

    /// Reads the one that a frame's body holds and hands it to `take`.
    template <class Take>
    static void Read(std::string_view body, Take&& take)
    {
        constexpr auto count = [](uint8_t kind) { return (... + (kind == Messages::Kind)); };
        static_assert((... && (count(Messages::Kind) == 1)));
        WireReader reader(body);
        const auto kind = reader.Read<uint8_t>();
        const auto readAs = [&]<class Message>(std::type_identity<Message>) {
            const auto message = reader.Read<Message>();
            reader.End();
            take(message);
            return true;
        };
        if (!(... || (kind == Messages::Kind && readAs(std::type_identity<Messages>{}))))
            throw Error("There is no message of kind " + std::to_string(kind));
    }
};

namespace ToServer {
struct Hello {    // first of all
    static constexpr uint8_t Kind = 1;
    int Version = WireVersion;
    std::string Game;    // name and version: those of another never meet
    RoomPlayer Player = {};
    std::string Device = {};    // no way leads from it to the machine, but who knew it could pass for it
    static constexpr auto Fields = std::tuple(&Hello::Version, &Hello::Game, &Hello::Player, &Hello::Device);
};
struct Ping {
    static constexpr uint8_t Kind = 2;
    double SentAt = 0;    // by the client's clock
    static constexpr auto Fields = std::tuple(&Ping::SentAt);
};
struct WatchLobby {
    static constexpr uint8_t Kind = 3;
    bool Watches = true;
    static constexpr auto Fields = std::tuple(&WatchLobby::Watches);
};
struct CreateRoom {
    static constexpr uint8_t Kind = 4;
    std::string Name;
    RoomSettings Settings;
    static constexpr auto Fields = std::tuple(&CreateRoom::Name, &CreateRoom::Settings);
};
struct JoinRoom {
    static constexpr uint8_t Kind = 5;
    std::string Name, Password;
    static constexpr auto Fields = std::tuple(&JoinRoom::Name, &JoinRoom::Password);
};
struct LeaveRoom {
    static constexpr uint8_t Kind = 6;
    static constexpr std::tuple<> Fields;
};
struct ChangePlayer {
    static constexpr uint8_t Kind = 7;
    std::string Nickname;
    PropertyTable Changed;
    static constexpr auto Fields = std::tuple(&ChangePlayer::Nickname, &ChangePlayer::Changed);
};
struct ChangeRoom {    // the master's
    static constexpr uint8_t Kind = 8;
    RoomChange Change;
    static constexpr auto Fields = std::tuple(&ChangeRoom::Change);
};
struct ClosePlayer {    // the master's
    static constexpr uint8_t Kind = 9;
    int Number = 0;
    static constexpr auto Fields = std::tuple(&ClosePlayer::Number);
};
/// News for the others. The list of its values follows.
struct Tell {
    static constexpr uint8_t Kind = 10;
    RoomNews News{};
    int Receivers = 0;
    static constexpr auto Fields = std::tuple(&Tell::News, &Tell::Receivers);
};
struct KeepOut {    // of all rooms whose master he is
    static constexpr uint8_t Kind = 11;
    std::vector<std::string> Devices;    // as `DeviceKnown` named them
    static constexpr auto Fields = std::tuple(&KeepOut::Devices);
};

/// All but `Tell`.
using Messages = MessageList<Hello, Ping, WatchLobby, CreateRoom, JoinRoom, LeaveRoom, ChangePlayer, ChangeRoom, ClosePlayer, KeepOut>;
}

namespace ToClient {
struct Welcome {
    static constexpr uint8_t Kind = 1;
    std::string Region;
    int PlayersOnline = 0;
    static constexpr auto Fields = std::tuple(&Welcome::Region, &Welcome::PlayersOnline);
};
struct Pong {
    static constexpr uint8_t Kind = 2;
    double SentAt = 0;
    int PlayersOnline = 0;
    static constexpr auto Fields = std::tuple(&Pong::SentAt, &Pong::PlayersOnline);
};
struct Rooms {    // all of them first, then what changes
    static constexpr uint8_t Kind = 3;
    bool IsFirst = false;
    std::vector<RoomInfo> Changed;
    static constexpr auto Fields = std::tuple(&Rooms::IsFirst, &Rooms::Changed);
};
struct Joined {
    static constexpr uint8_t Kind = 4;
    std::string Name;
    RoomSettings Settings;    // without its password
    bool IsNew = false;
    int Number = 0, Master = 0;    // the joiner's own number and the master's
    std::vector<RoomPlayer> Players;
    static constexpr auto Fields =
        std::tuple(&Joined::Name, &Joined::Settings, &Joined::IsNew, &Joined::Number, &Joined::Master, &Joined::Players);
};
struct Refused {
    static constexpr uint8_t Kind = 5;
    bool WasCreating = false;
    RoomError Cause;
    static constexpr auto Fields = std::tuple(&Refused::WasCreating, &Refused::Cause);
};
struct Left {
    static constexpr uint8_t Kind = 6;
    static constexpr std::tuple<> Fields;
};
struct PlayerEntered {
    static constexpr uint8_t Kind = 7;
    RoomPlayer Player;
    static constexpr auto Fields = std::tuple(&PlayerEntered::Player);
};
struct PlayerLeft {
    static constexpr uint8_t Kind = 8;
    int Number = 0, Master = 0;
    static constexpr auto Fields = std::tuple(&PlayerLeft::Number, &PlayerLeft::Master);
};
struct PlayerChanged {
    static constexpr uint8_t Kind = 9;
    int Number = 0;
    std::string Nickname;
    PropertyTable Changed;
    static constexpr auto Fields = std::tuple(&PlayerChanged::Number, &PlayerChanged::Nickname, &PlayerChanged::Changed);
};
struct RoomChanged {
    static constexpr uint8_t Kind = 10;
    RoomChange Change;
    static constexpr auto Fields = std::tuple(&RoomChanged::Change);
};
struct Told {
    static constexpr uint8_t Kind = 11;
    RoomNews News{};
    int Sender = 0;
    ValueList Values;
    static constexpr auto Fields = std::tuple(&Told::News, &Told::Sender, &Told::Values);
};
struct Goodbye {    // the last one; says why
    static constexpr uint8_t Kind = 12;
    std::string Cause;
    static constexpr auto Fields = std::tuple(&Goodbye::Cause);
};
struct DeviceKnown {    // for the master
    static constexpr uint8_t Kind = 13;
    int Number = 0;
    std::string Device;    // a mark that means nothing to anybody else
    static constexpr auto Fields = std::tuple(&DeviceKnown::Number, &DeviceKnown::Device);
};

using Messages = MessageList<Welcome, Pong, Rooms, Joined, Refused, Left, PlayerEntered, PlayerLeft, PlayerChanged, RoomChanged, Told,
                             Goodbye, DeviceKnown>;
}

/// A message as a frame.
template <class Message>
std::string ToFrame(const Message& message)
{
    static_assert(ToServer::Messages::Holds<Message> || ToClient::Messages::Holds<Message>,
                  "its side's list doesn't hold it: nobody would read it");
    WireWriter writer;
    writer.Write(uint32_t{0});
    writer.Write(Message::Kind);
    writer.Write(message);
    auto frame = writer.Take();
    const auto length = static_cast<uint32_t>(frame.size() - sizeof(uint32_t));
    std::copy_n(reinterpret_cast<const char*>(&length), sizeof length, frame.data());
    return frame;
}
