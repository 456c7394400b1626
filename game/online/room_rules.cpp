#include "game/online/room_rules.h"

#include "engine/core/text_format.h"
#include "engine/core/utf8.h"
#include "engine/room/room_client.h"
#include "game/frame/language_manager.h"
#include "game/online/names.h"
#include "game/online/properties.h"

#include <algorithm>

namespace Korvane::Multiplayer {
namespace {
constexpr std::string_view MessageKey = "MOTD";

/// Calls `visit` with the property key and the value of each rule.
template <class Rules, class Visit>
void ForEachRule(Rules& rules, Visit visit)
{
    visit("IsPrivate", rules.IsPrivate);
    visit("MaxPlayers", rules.MaxPlayers);
    visit("Players", rules.PlayerCount);
    visit("Ping", rules.HostPing);
    visit("GameMode", rules.GameMode);
    visit("Difficulty", rules.Difficulty);
    visit("HasPingLimit", rules.HasPingLimit);
    visit("PingLimit", rules.PingLimit);
    visit("HasLevelLimit", rules.HasLevelLimit);
    visit("LevelLimit", rules.LevelLimit);
    visit(MessageKey, rules.MessageOfTheDay);
}
}

/// Reads the rules from a room's properties. Another machine has written these, so values out of range are corrected.
RoomRules RoomRules::Read(const PropertyTable& properties)
{
    RoomRules rules;
    ForEachRule(rules, [&]<class Rule>(std::string_view key, Rule& rule) {
        if constexpr (std::is_enum_v<Rule>)
            rule = ReadEnum(properties, key, rule);
        else
            rule = ReadProperty(properties, key, rule);
    });
    rules.MaxPlayers = std::clamp(rules.MaxPlayers, MinRoomSize, MaxRoomSize);
    rules.HostPing = std::clamp(rules.HostPing, 0, MaxPing);
    rules.Difficulty = std::max(rules.Difficulty, Difficulty::Easy);    // replaces `None`, which is lower
    rules.MessageOfTheDay = FirstCharacters(rules.MessageOfTheDay, MaxMessageLength);
    return rules;
}

RoomRules RoomRules::Current()
{
    const auto& client = RoomClient::Main();
    return client.IsInRoom() ? Read(client.Room().Properties) : RoomRules();
}

PropertyTable RoomRules::Write() const
{
    PropertyTable properties;
    ForEachRule(*this, [&](std::string_view key, const auto& rule) { properties.emplace(key, ToValue(rule)); });
    return properties;
}

/// Returns the keys of the properties that players in the lobby can read before they join the room.
std::vector<std::string> RoomRules::LobbyKeys()
{
    std::vector<std::string> keys;
    for (const auto& [key, value] : RoomRules().Write()) {    // all rooms have the same keys, so the default rules will do
        if (key != MessageKey)                                // only players in the room read the message
            keys.push_back(key);
    }
    return keys;
}

/// Returns the room's name for the screen, followed by its limits in red if it has any: "Mira's room (Ping <= 50) (Lv10+)".
std::string RoomRules::Title(const std::string& name, const std::string& separator) const
{
    std::string limits;
    if (HasPingLimit)
        limits = FormatText("({0} <= {1})", LanguageManager::Data().Multiplayer.Ping, PingLimit);
    if (HasLevelLimit)
        limits += (limits.empty() ? "" : " ") + FormatText("(Lv{0}+)", LevelLimit);
    const auto displayName = ToDisplayName(name, RoomNameWidth);
    return limits.empty() ? displayName : FormatText("{0}{1}<color=#FF3500>{2}</color>", displayName, separator, limits);
}
}
