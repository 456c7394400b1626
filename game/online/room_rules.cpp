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
constexpr std::string_view ForGuests = "MOTD";    // the list of rooms doesn't show it

/// What stands for a rule in a room's properties.
template <class Rules, class Use>
void ForEachRule(Rules& rules, Use use)
{
    use("IsPrivate", rules.IsPrivate);
    use("MaxPlayers", rules.MaxPlayers);
    use("Players", rules.Players);
    use("Ping", rules.Ping);
    use("GameMode", rules.GameMode);
    use("Difficulty", rules.Difficulty);
    use("HasPingLimit", rules.HasPingLimit);
    use("PingLimit", rules.PingLimit);
    use("HasLevelLimit", rules.HasLevelLimit);
    use("LevelLimit", rules.LevelLimit);
    use(ForGuests, rules.MessageOfTheDay);
}
}

RoomRules RoomRules::Read(const PropertyTable& properties)
{
    RoomRules rules;
    ForEachRule(rules, [&]<class Rule>(std::string_view key, Rule& rule) {
        if constexpr (std::is_enum_v<Rule>)
            rule = ReadEnum(properties, key, rule);
        else
            rule = ReadProperty(properties, key, rule);
    });
    rules.MaxPlayers = std::clamp(rules.MaxPlayers, FewestPlayers, MostPlayers);
    rules.Ping = ReadPing(properties);
    rules.Difficulty = std::max(rules.Difficulty, Korvane::Difficulty::Easy);
    rules.MessageOfTheDay = FirstCharacters(rules.MessageOfTheDay, LongestMessage);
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

std::vector<std::string> RoomRules::LobbyKeys()
{
    std::vector<std::string> keys;
    for (const auto& [key, value] : RoomRules().Write()) {
        if (key != ForGuests)
            keys.push_back(key);
    }
    return keys;
}

std::string RoomRules::Title(const std::string& name, const std::string& gap) const
{
    std::string limits;
    if (HasPingLimit)
        limits = FormatText("({0} <= {1})", LanguageManager::Data().Multiplayer.Ping, PingLimit);
    if (HasLevelLimit)
        limits += (limits.empty() ? "" : " ") + FormatText("(Lv{0}+)", LevelLimit);
    const auto cleanName = ShownName(name, RoomNameWidth);
    return limits.empty() ? cleanName : FormatText("{0} <color=#FF3500>{1}{2}</color>", cleanName, gap, limits);
}
}
