#pragma once

#include "engine/room/room_info.h"
#include "game/kinds/difficulty.h"
#include "game/kinds/modes.h"

namespace Korvane::Multiplayer {
/// What a room publishes of itself: what is fought there, and who may come in.
struct RoomRules {
    static constexpr uint8_t FewestPlayers = 2, MostPlayers = 4;
    static constexpr int LongestMessage = 120;    // characters

    bool IsPrivate = false;
    uint8_t MaxPlayers = FewestPlayers;
    uint8_t Players = 0;
    int Ping = 0;    // the host's, in ms
    Korvane::GameMode GameMode = Korvane::GameMode::Bodycount;
    Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    bool HasPingLimit = false;
    int PingLimit = 50;    // ms
    bool HasLevelLimit = false;
    int LevelLimit = 0;    // of the perk that a player brings
    std::string MessageOfTheDay;

    /// What makes no sense stays as it is here.
    static RoomRules Read(const PropertyTable& properties);
    /// Of the room that the player is in.
    static RoomRules Current();
    PropertyTable Write() const;
    /// What the list of rooms shows of them.
    static std::vector<std::string> LobbyKeys();
    /// The room's name and its limits, with `gap` between them.
    std::string Title(const std::string& name, const std::string& gap = "") const;
};
}
