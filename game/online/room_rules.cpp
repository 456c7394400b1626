#include "game/online/room_rules.h"

#include "engine/core/text_format.h"
#include "engine/room/room_client.h"
#include "game/frame/format.h"
#include "game/frame/language_manager.h"
#include "game/online/properties.h"

#include <algorithm>

namespace Korvane::Multiplayer {
RoomRules RoomRules::Read(const PropertyTable& properties)
{
    RoomRules rules;
    rules.IsPrivate = ReadProperty<bool>(properties, "IsPrivate");
    rules.MaxPlayers = std::clamp<int>(ReadProperty<uint8_t>(properties, "MaxPlayers"), FewestPlayers, MostPlayers);
    rules.Players = ReadProperty<uint8_t>(properties, "Players");
    rules.Ping = ReadProperty<int>(properties, "Ping");
    rules.GameMode = ReadEnum(properties, "GameMode", rules.GameMode);
    rules.Difficulty = std::max(ReadEnum(properties, "Difficulty", rules.Difficulty), Korvane::Difficulty::Easy);
    rules.HasPingLimit = ReadProperty<bool>(properties, "HasPingLimit");
    rules.PingLimit = ReadProperty(properties, "PingLimit", rules.PingLimit);
    rules.HasLevelLimit = ReadProperty<bool>(properties, "HasLevelLimit");
    rules.LevelLimit = ReadProperty<int>(properties, "LevelLimit");
    rules.MessageOfTheDay = ReadProperty<std::string>(properties, "MOTD");
    return rules;
}

RoomRules RoomRules::Current()
{
    const auto& client = RoomClient::Main();
    return client.IsInRoom() ? Read(client.Room().Properties) : RoomRules();
}

PropertyTable RoomRules::Write() const
{
    return {{"IsPrivate", IsPrivate},
            {"Password", std::string()},    // the server alone knows it; older versions expect the key
            {"MaxPlayers", static_cast<uint8_t>(MaxPlayers)},
            {"Players", static_cast<uint8_t>(Players)},
            {"Ping", Ping},
            {"GameMode", ToValue(GameMode)},
            {"Difficulty", ToValue(Difficulty)},
            {"HasPingLimit", HasPingLimit},
            {"PingLimit", PingLimit},
            {"HasLevelLimit", HasLevelLimit},
            {"LevelLimit", LevelLimit},
            {"MOTD", MessageOfTheDay}};
}

std::vector<std::string> RoomRules::LobbyKeys()
{
    return {"IsPrivate",  "Password",     "MaxPlayers", "Players",       "Ping",      "GameMode",
            "Difficulty", "HasPingLimit", "PingLimit",  "HasLevelLimit", "LevelLimit"};
}

std::string RoomRules::Title(const std::string& name, const std::string& gap) const
{
    std::string limits;
    if (HasPingLimit)
        limits = FormatText("({0} <= {1})", LanguageManager::Data().Multiplayer.Ping, PingLimit);
    if (HasLevelLimit)
        limits += (limits.empty() ? "" : " ") + FormatText("(Lv{0}+)", LevelLimit);
    const auto cleanName = Format::SanitizeText(name);
    return limits.empty() ? cleanName : FormatText("{0} <color=#FF3500>{1}{2}</color>", cleanName, gap, limits);
}
}
