#pragma once

#include "engine/room/room_info.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/modes.h"

namespace Korvane::Multiplayer {
/// The settings that a room publishes: which match is played in it, and who may join.
struct RoomRules {
    static constexpr uint8_t MinRoomSize = 2;       // the lowest value of `MaxPlayers`
    static constexpr uint8_t MaxRoomSize = 4;       // the highest value of `MaxPlayers`
    static constexpr int MaxMessageLength = 120;    // characters in `MessageOfTheDay`

    bool IsPrivate = false;
    uint8_t MaxPlayers = MinRoomSize;
    uint8_t PlayerCount = 0;
    int HostPing = 0;    // the measured ping of the room's host, in ms; not a limit
    Korvane::GameMode GameMode = Korvane::GameMode::Bodycount;
    Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    bool HasPingLimit = false;
    int PingLimit = 50;    // the highest ping with which a player can join, in ms
    bool HasLevelLimit = false;
    int LevelLimit = 0;    // the lowest perk level with which a player can take part
    std::string MessageOfTheDay;

    /// Reads the rules from a room's properties. A rule whose property is missing or has a wrong type keeps the default above.
    /// `MaxPlayers` and `HostPing` are clamped.
    static RoomRules Read(const PropertyTable& properties);
    /// Returns the rules of the room that the local player is in, or the defaults outside a room.
    static RoomRules Current();
    /// Returns these rules as properties of a room.
    PropertyTable Write() const;
    /// Returns the keys of the properties that the lobby's list of rooms contains.
    static std::vector<std::string> LobbyKeys();
    /// Returns the room's name for the screen, followed by `separator` and the ping and level limits if there are any.
    std::string Title(const std::string& name, const std::string& separator = " ") const;
};
}
