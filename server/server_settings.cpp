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

/// Reads a line with a setting and its value, such as "MaxRooms 100". The line must not be empty. Throws an `Error` if the setting is
/// unknown or its value isn't valid.
void ReadLine(ServerSettings& settings, std::string_view line)
{
    const auto words = SplitWords(line);
    const auto name = words.front();
    if (words.size() != 2)
        throw Error("\"" + std::string(name) + "\" needs one value");
    if (name == "Certificate") {
        settings.Certificate = words[1];
    } else if (name == "Region") {
        settings.Region = words[1];
    } else {
        const auto* setting = std::ranges::find(NumberSettings, name, &NumberSetting::Name);
        if (setting == std::end(NumberSettings))
            throw Error("There is no setting \"" + std::string(name) + "\"");
        const float value = ReadNumber(words[1]);
        const bool isInRange = value >= static_cast<float>(setting->Min) && value <= static_cast<float>(setting->Max);
        if (!isInRange)
            throw Error("\"" + std::string(name) + "\" must be from " + std::to_string(setting->Min) + " to " +
                        std::to_string(setting->Max));
        int ServerSettings::* const member = setting->Value;
        settings.*member = static_cast<int>(value);
    }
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
