#pragma once

#include "engine/room/room_info.h"
#include "engine/room/wire.h"

// The messages between clients and servers. The first byte of a message is its `Kind`, which is unique among the messages of one
// direction.

template <>
inline constexpr size_t UnsentMembers<RoomPlayer> = 1;    // `Device`

/// Increase it with every change of these messages. The server refuses clients that have another version.
inline constexpr int WireVersion = 3;

/// All messages that one side can receive.
template <class... Messages>
struct MessageList {
    template <class Message>
    static constexpr bool Contains = (... || std::is_same_v<Message, Messages>);

    /// Reads the message in a frame's body and calls `handle` with it.
    template <class Handle>
    static void Read(std::string_view body, Handle&& handle)
    {
        constexpr auto messagesOfKind = [](uint8_t kind) { return (... + (kind == Messages::Kind)); };
        static_assert((... && (messagesOfKind(Messages::Kind) == 1)), "Two messages have the same `Kind`");
        WireReader reader(body);
        const auto kind = reader.Read<uint8_t>();
        bool isKnown = false;
        const auto readIfOfKind = [&]<class Message>(std::type_identity<Message>) {
            if (kind != Message::Kind)
                return;
            isKnown = true;
            const auto message = reader.Read<Message>();
            reader.ExpectEnd();
            handle(message);
        };
        (readIfOfKind(std::type_identity<Messages>{}), ...);    // tries all messages; only the one with this `kind` is read
        if (!isKnown)
            throw Error("There is no message of kind " + std::to_string(kind));
    }
};

namespace ToServer {
/// The first message of every client. The server answers with `Welcome`.
struct Hello {
    static constexpr uint8_t Kind = 1;
    int Version = WireVersion;
    std::string Game;    // name and version of the game; only players with the same text meet
    RoomPlayer Player = {};
    // Identifies the player's machine for bans. Other players must not learn it, or they could pretend to be this machine.
    std::string Device = {};
    static constexpr auto Fields = std::tuple(&Hello::Version, &Hello::Game, &Hello::Player, &Hello::Device);
};
struct Ping {
    static constexpr uint8_t Kind = 2;
    double SentAt = 0;    // on the client's clock, in seconds; `Pong` returns it
    static constexpr auto Fields = std::tuple(&Ping::SentAt);
};
/// Subscribes to the list of rooms and its changes, or unsubscribes. Entering a room unsubscribes too.
struct WatchLobby {
    static constexpr uint8_t Kind = 3;
    bool Watches = true;    // false: unsubscribes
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
/// Changes the sender's own name and properties.
struct ChangePlayer {
    static constexpr uint8_t Kind = 7;
    std::string Nickname;
    PropertyTable Changed;
    static constexpr auto Fields = std::tuple(&ChangePlayer::Nickname, &ChangePlayer::Changed);
};
/// Only the room's master may send it.
struct ChangeRoom {
    static constexpr uint8_t Kind = 8;
    RoomChange Change;
    static constexpr auto Fields = std::tuple(&ChangeRoom::Change);
};
/// Kicks a player out of the room. Only the room's master may send it.
struct KickPlayer {
    static constexpr uint8_t Kind = 9;
    int Number = 0;    // the player's
    static constexpr auto Fields = std::tuple(&KickPlayer::Number);
};
/// A message to other players, which the server passes on as `ToClient::Relayed`. Its content, a `ValueList`, is sent after these fields.
struct Relay {
    static constexpr uint8_t Kind = 10;
    PeerMessage MessageKind{};
    int Receivers = 0;    // a player's number, or what `ReceiverCode` returns
    static constexpr auto Fields = std::tuple(&Relay::MessageKind, &Relay::Receivers);
};
/// Replaces the list of devices that are banned from every room whose master the sender is.
struct BanDevices {
    static constexpr uint8_t Kind = 11;
    std::vector<std::string> Devices;    // the aliases that `ToClient::DeviceKnown` gave them
    static constexpr auto Fields = std::tuple(&BanDevices::Devices);
};

/// `Relay` is missing, because the server reads it without creating its values.
using Messages = MessageList<Hello, Ping, WatchLobby, CreateRoom, JoinRoom, LeaveRoom, ChangePlayer, ChangeRoom, KickPlayer, BanDevices>;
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
    double SentAt = 0;    // copied from the `Ping`
    int PlayersOnline = 0;
    static constexpr auto Fields = std::tuple(&Pong::SentAt, &Pong::PlayersOnline);
};
/// For clients that watch the lobby: first all rooms, in one or more messages, later the rooms that have changed.
struct Rooms {
    static constexpr uint8_t Kind = 3;
    bool IsFirst = false;    // the first message since the client began to watch
    std::vector<RoomInfo> Changed;
    static constexpr auto Fields = std::tuple(&Rooms::IsFirst, &Rooms::Changed);
};
/// Sent to a player who has created or joined a room.
struct Joined {
    static constexpr uint8_t Kind = 4;
    std::string Name;
    RoomSettings Settings;              // without the password
    bool IsNew = false;                 // the player has created the room
    int Number = 0;                     // of the player who receives the message
    int Master = 0;                     // number of the room's master
    std::vector<RoomPlayer> Players;    // including the player who receives the message
    static constexpr auto Fields =
        std::tuple(&Joined::Name, &Joined::Settings, &Joined::IsNew, &Joined::Number, &Joined::Master, &Joined::Players);
};
/// The answer to a `CreateRoom` or `JoinRoom` that has failed.
struct Refused {
    static constexpr uint8_t Kind = 5;
    bool WasCreating = false;    // true: the answer to `CreateRoom`; false: to `JoinRoom`
    RoomError Cause;
    static constexpr auto Fields = std::tuple(&Refused::WasCreating, &Refused::Cause);
};
/// Confirms `LeaveRoom`.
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
    int Number = 0;
    int Master = 0;    // number of the room's master from now on
    static constexpr auto Fields = std::tuple(&PlayerLeft::Number, &PlayerLeft::Master);
};
struct PlayerChanged {
    static constexpr uint8_t Kind = 9;
    int Number = 0;
    std::string Nickname;
    PropertyTable Changed;    // the other properties keep their values
    static constexpr auto Fields = std::tuple(&PlayerChanged::Number, &PlayerChanged::Nickname, &PlayerChanged::Changed);
};
struct RoomChanged {
    static constexpr uint8_t Kind = 10;
    RoomChange Change;
    static constexpr auto Fields = std::tuple(&RoomChanged::Change);
};
/// A message from another player, who has sent it as `ToServer::Relay`.
struct Relayed {
    static constexpr uint8_t Kind = 11;
    PeerMessage MessageKind{};
    int Sender = 0;    // the player's number
    ValueList Values;
    static constexpr auto Fields = std::tuple(&Relayed::MessageKind, &Relayed::Sender, &Relayed::Values);
};
/// The last message before the server closes the connection.
struct Goodbye {
    static constexpr uint8_t Kind = 12;
    std::string Cause;
    static constexpr auto Fields = std::tuple(&Goodbye::Cause);
};
/// Tells the master of a room by which alias it can ban a player's device.
struct DeviceKnown {
    static constexpr uint8_t Kind = 13;
    int Number = 0;        // the player's
    std::string Device;    // the alias; each master gets a different one, which only that master can use
    static constexpr auto Fields = std::tuple(&DeviceKnown::Number, &DeviceKnown::Device);
};

using Messages = MessageList<Welcome, Pong, Rooms, Joined, Refused, Left, PlayerEntered, PlayerLeft, PlayerChanged, RoomChanged, Relayed,
                             Goodbye, DeviceKnown>;
}

template <class Message>
std::string ToFrame(const Message& message)
{
    static_assert(ToServer::Messages::Contains<Message> || ToClient::Messages::Contains<Message>,
                  "Add the message to the list `Messages` of its direction. Otherwise the receiver can't read it");
    WireWriter writer;
    writer.Write(uint32_t{0});    // replaced by the length below
    writer.Write(Message::Kind);
    writer.Write(message);
    auto frame = writer.Take();
    const auto length = static_cast<uint32_t>(frame.size() - sizeof(uint32_t));
    std::copy_n(reinterpret_cast<const char*>(&length), sizeof length, frame.data());
    return frame;
}
