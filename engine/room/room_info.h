#pragma once

#include "engine/room/value.h"

#include <optional>
#include <string>
#include <tuple>
#include <vector>

// What clients and servers know about rooms and their players. Only the members in `Fields` are sent.

/// Players are numbered from 1 in the order of joining. After this number, the numbering begins again at 1 and skips the numbers in use.
inline constexpr int MaxPlayerNumber = 250;

struct RoomPlayer {
    int Number = 0;
    std::string Nickname;
    PropertyTable Properties;
    // Identifies the player's machine for bans. Set for the local player. For other players, it is only set on the master's machine, and is
    // an alias that the server has made up for this master.
    std::string Device = {};

    static constexpr auto Fields = std::tuple(&RoomPlayer::Number, &RoomPlayer::Nickname, &RoomPlayer::Properties);
};

struct RoomSettings {
    int MaxPlayers = 0;    // 0: as many as the server allows
    bool IsOpen = true;
    bool IsVisible = true;
    std::string Password = {};    // the server checks it and never sends it to a client
    PropertyTable Properties = {};
    std::vector<std::string> LobbyKeys = {};    // keys of the properties that the list of rooms contains

    static constexpr auto Fields = std::tuple(&RoomSettings::MaxPlayers, &RoomSettings::IsOpen, &RoomSettings::IsVisible,
                                              &RoomSettings::Password, &RoomSettings::Properties, &RoomSettings::LobbyKeys);
};

/// The settings that the master of a room changes. What isn't set here stays as it is.
struct RoomChange {
    std::optional<int> MaxPlayers = {};
    std::optional<bool> IsOpen = {};
    std::optional<bool> IsVisible = {};
    PropertyTable Properties = {};

    static constexpr auto Fields =
        std::tuple(&RoomChange::MaxPlayers, &RoomChange::IsOpen, &RoomChange::IsVisible, &RoomChange::Properties);
    void ApplyTo(RoomSettings& room) const
    {
        room.MaxPlayers = MaxPlayers.value_or(room.MaxPlayers);
        room.IsOpen = IsOpen.value_or(room.IsOpen);
        room.IsVisible = IsVisible.value_or(room.IsVisible);
        Merge(room.Properties, Properties);
    }
};

/// A room in the lobby's list.
struct RoomInfo {
    std::string Name;
    int PlayerCount = 0;
    int MaxPlayers = 0;
    bool IsOpen = true;
    bool IsRemoved = false;           // the room no longer exists, or is hidden from the lobby
    PropertyTable Properties = {};    // those that `RoomSettings::LobbyKeys` names

    static constexpr auto Fields = std::tuple(&RoomInfo::Name, &RoomInfo::PlayerCount, &RoomInfo::MaxPlayers, &RoomInfo::IsOpen,
                                              &RoomInfo::IsRemoved, &RoomInfo::Properties);
};

/// The players who receive a message. `All` includes the sender.
enum class To : uint8_t { All, Others, Master };

/// Returns the number that stands for these receivers in a message. It is 0 or negative: a positive one would be the number of a player.
constexpr int ReceiverCode(To to) { return -static_cast<int>(to); }

/// Why the server refuses to create a room, or to let a player join one.
struct RoomError {
    // Values of `Code` for which the game has texts of its own, in the player's language.
    static constexpr int NameTaken = 1;
    static constexpr int WrongPassword = 6;
    static constexpr int Banned = 9;      // banned by the room's master
    static constexpr int TooFast = 10;    // the player has created or joined too many rooms in a short time
    static constexpr int Kicked = 11;     // kicked by the room's master less than a minute ago

    int Code = 0;
    std::string Text;    // in English

    static constexpr auto Fields = std::tuple(&RoomError::Code, &RoomError::Text);
};

/// Causes of `RoomEvents::Disconnected` for which the game has texts of its own, in the player's language. Don't change them: servers
/// send them as text, and older games recognize them by it.
namespace ClosingCause {
inline constexpr const char* Kicked = "Closed by the master of the room";
inline constexpr const char* Banned = "The host has banned you from this room";
inline constexpr const char* OtherVersion = "This server speaks version ";    // only the beginning of the text
}

/// The kinds of messages that players' machines send each other through the server. The comments list their values.
enum class PeerMessage : uint8_t {
    Custom,        // code, payload
    Created,       // id, template, position, rotation
    Destroyed,     // id
    Called,        // id, name, arguments
    HandedOver,    // id, the new owner's number
    States,        // id and `ValueList` of each object; replaces an older message of this kind that hasn't been sent yet
    OwnerLeft,     // never sent; each client raises it by itself after `RoomEvents::PlayerLeft`
};
