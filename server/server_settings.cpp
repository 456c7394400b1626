#include "server/server_settings.h"

#include "engine/core/error.h"
#include "engine/core/text_reader.h"
#include "engine/room/room_info.h"

#include <fstream>
#include <iterator>

namespace {
struct NumberSetting {
    std::string_view Name;
    int ServerSettings::* Value;
    int Min, Max;
};
constexpr int Million = 1'000'000;
constexpr NumberSetting NumberSettings[] = {
    {"Port", &ServerSettings::Port, 0, 65535},
    {"TrialWebPort", &ServerSettings::TrialWebPort, 0, 65535},
    {"MaxConnections", &ServerSettings::MaxConnections, 1, Million},
    {"MaxConnectionsPerAddress", &ServerSettings::MaxConnectionsPerAddress, 1, Million},
    {"ConnectionsPerMinute", &ServerSettings::ConnectionsPerMinute, 1, Million},
    {"MaxGreetingsPerAddress", &ServerSettings::MaxGreetingsPerAddress, 1, Million},
    {"MaxRooms", &ServerSettings::MaxRooms, 1, Million},
    {"MaxRoomsPerAddress", &ServerSettings::MaxRoomsPerAddress, 1, Million},
    {"EntrancesPerMinute", &ServerSettings::EntrancesPerMinute, 1, Million},
    {"MaxPlayersPerRoom", &ServerSettings::MaxPlayersPerRoom, 1, MaxPlayerNumber},
    {"MaxFrameKilobytes", &ServerSettings::MaxFrameKilobytes, 1, 16 * 1024},
    {"MaxPropertyKilobytes", &ServerSettings::MaxPropertyKilobytes, 1, 16 * 1024},
    {"MaxWaitingKilobytes", &ServerSettings::MaxWaitingKilobytes, 64, Million},
    {"KilobytesPerSecond", &ServerSettings::KilobytesPerSecond, 1, Million},
    {"MessagesPerSecond", &ServerSettings::MessagesPerSecond, 1, Million},
    {"IdleSeconds", &ServerSettings::IdleSeconds, 5, Million},
    {"GreetingSeconds", &ServerSettings::GreetingSeconds, 1, Million},
};

/// Raises an error if there is no setting with this name, or if the value is out of its range.
void SetNumber(ServerSettings& settings, std::string_view name, std::string_view value)
{
    const auto* setting = std::ranges::find(NumberSettings, name, &NumberSetting::Name);
    if (setting == std::end(NumberSettings))
        throw Error("There is no setting \"" + std::string(name) + "\"");
    const float number = ReadNumber(value);
    const bool isInRange = number >= static_cast<float>(setting->Min) && number <= static_cast<float>(setting->Max);
    if (!isInRange)
        throw Error("\"" + std::string(name) + "\" must be from " + std::to_string(setting->Min) + " to " + std::to_string(setting->Max));
    settings.*(setting->Value) = static_cast<int>(number);
}

/// Reads a line with a setting and its value, such as "MaxRooms 100". The line must not be empty.
void ReadLine(ServerSettings& settings, std::string_view line)
{
    const auto words = SplitWords(line);
    const auto name = words.front();
    if (words.size() != 2)
        throw Error("\"" + std::string(name) + "\" needs one value");
    const auto value = words[1];
    if (name == "Certificate")
        settings.Certificate = value;
    else if (name == "Region")
        settings.Region = value;
    else
        SetNumber(settings, name, value);
}
}

ServerSettings ServerSettings::Read(const std::string& file)
{
    std::ifstream in(file);
    if (!in)
        throw Error("Can't open " + file);
    const std::string text{std::istreambuf_iterator(in), {}};
    ServerSettings settings;
    ReadLines(file, text, [&](std::string_view line) { ReadLine(settings, line); });
    return settings;
}
