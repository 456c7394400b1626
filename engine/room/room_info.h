#pragma once

#include "engine/room/value.h"

#include <optional>
#include <string>
#include <tuple>
#include <vector>

// What is known of rooms and the players in them. `Fields` says what travels.

/// The one after is 1 again, or the next that nobody has.
inline constexpr int HighestPlayerNumber = 250;

/// Somebody in the room. Numbers count from 1 in the order of joining.
struct RoomPlayer {
    int Number = 0;
    std::string Nickname;
    PropertyTable Properties;
    std::string Device = {};    // what bans compare: the server tells it to nobody but the master of his room

    static constexpr auto Fields = std::tuple(&RoomPlayer::Number, &RoomPlayer::Nickname, &RoomPlayer::Properties);
};

struct RoomSettings {
    int MaxPlayers = 0;    // 0: as many as the server allows
    bool IsOpen = true;
    bool IsVisible = true;
    std::string Password = {};    // tested by the server, never listed
    PropertyTable Properties = {};
    std::vector<std::string> LobbyKeys = {};    // the properties that the room list shows

    static constexpr auto Fields = std::tuple(&RoomSettings::MaxPlayers, &RoomSettings::IsOpen, &RoomSettings::IsVisible,
                                              &RoomSettings::Password, &RoomSettings::Properties, &RoomSettings::LobbyKeys);
};

/// What the master changes of his room; the rest stays.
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

/// A room as the lobby lists it.
struct RoomInfo {
    std::string Name;
    int Players = 0;
    int MaxPlayers = 0;
    bool IsOpen = true;
    bool IsRemoved = false;
    PropertyTable Properties = {};

    static constexpr auto Fields = std::tuple(&RoomInfo::Name, &RoomInfo::Players, &RoomInfo::MaxPlayers, &RoomInfo::IsOpen,
                                              &RoomInfo::IsRemoved, &RoomInfo::Properties);
};

enum class To : uint8_t { All, Others, Master };

/// Whom something is for, in one number: a single player's own, or one of `To` as zero and below.
constexpr int Receivers(To to) { return -static_cast<int>(to); }

/// What a server refused, with its text.
struct RoomError {
    // Players read these in their own language.
    static constexpr int NameTaken = 1, WrongPassword = 6, KeptOut = 9, TooFast = 10, SentAway = 11;

    int Code = 0;
    std::string Text;

    static constexpr auto Fields = std::tuple(&RoomError::Code, &RoomError::Text);
};

/// Why a server closed a line, among the causes of `RoomEvents::Disconnected`: players read these in their own language. Games
/// and servers of all versions know them by these words.
namespace ClosingCause {
inline constexpr const char* SentAway = "Closed by the master of the room";
inline constexpr const char* KeptOut = "The host has banned you from this room";
inline constexpr const char* OtherVersion = "This server speaks version ";    // and so on
}

/// What players tell each other. The server hands it on and stamps its sender.
enum class RoomNews : uint8_t {
    Custom,        // code, payload
    Created,       // id, template, position, rotation
    Destroyed,     // id
    Called,        // id, name, arguments
    HandedOver,    // id, new owner
    States,        // id, its values, id, its values...; a newer one replaces one that still waits
    OwnerLeft,     // never sent: each client tells its own objects, once the leaver was announced
};
