#pragma once

#include "engine/room/room_info.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/modes.h"

namespace Korvane::Multiplayer {
/// The settings that a room publishes: which match it plays and who may join.
struct RoomRules {
    static constexpr uint8_t FewestPlayers = 2, MostPlayers = 4;    // the range of `MaxPlayers`
    static constexpr int MaxMessageLength = 120;                    // characters in `MessageOfTheDay`

    bool IsPrivate = false;
    uint8_t MaxPlayers = FewestPlayers;
    uint8_t Players = 0;
    int Ping = 0;    // the host's, in ms
    Korvane::GameMode GameMode = Korvane::GameMode::Bodycount;
    Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    bool HasPingLimit = false;
    int PingLimit = 50;    // highest ping of a player who joins, in ms
    bool HasLevelLimit = false;
    int LevelLimit = 0;    // lowest perk level with which a player can take part
    std::string MessageOfTheDay;

    /// Missing and invalid properties get the defaults above.
    static RoomRules Read(const PropertyTable& properties);
    /// The rules of the room that the player is in; outside a room, the defaults.
    static RoomRules Current();
    PropertyTable Write() const;
    /// Keys of the properties that the list of rooms contains.
    static std::vector<std::string> LobbyKeys();
    /// Returns the room's name followed by its ping and level limits, if it has any. `separator` stands in front of the limits.
    std::string Title(const std::string& name, const std::string& separator = " ") const;
};
}
