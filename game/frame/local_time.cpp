#include "game/frame/local_time.h"

#include <charconv>
#include <cstdio>
#include <ctime>

namespace Korvane {
namespace {
constexpr int64_t TicksPerSecond = 10'000'000, TicksBefore1970 = 621'355'968'000'000'000;
constexpr uint64_t LocalMark = uint64_t{1} << 63, TickBits = (uint64_t{1} << 62) - 1;

std::tm Local(int64_t moment)
{
    const auto time = static_cast<std::time_t>(moment);
    std::tm parts{};
    localtime_r(&time, &parts);
    return parts;
}

std::string Written(const std::tm& parts)
{
    char text[32];
    std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &parts);
    return text;
}

int64_t Moment(std::tm parts)
{
    parts.tm_isdst = -1;    // the clock knows
    return std::mktime(&parts);
}
}

std::string LocalTime::Text(int64_t moment) { return Written(Local(moment)); }

std::string LocalTime::UtcText(int64_t moment)
{
    const auto time = static_cast<std::time_t>(moment);
    std::tm parts{};
    gmtime_r(&time, &parts);
    return Written(parts);
}

std::optional<int64_t> LocalTime::Read(std::string_view text)
{
    std::tm parts{};
    int end = 0;
    const std::string whole(text);
    const int read = std::sscanf(whole.c_str(), "%4d/%2d/%2d %2d:%2d:%2d%n", &parts.tm_year, &parts.tm_mon, &parts.tm_mday, &parts.tm_hour,
                                 &parts.tm_min, &parts.tm_sec, &end);
    if (read != 6 || static_cast<size_t>(end) != whole.size() || parts.tm_mon < 1 || parts.tm_mon > 12 || parts.tm_mday < 1 ||
        parts.tm_mday > 31 || parts.tm_hour > 23 || parts.tm_min > 59 || parts.tm_sec > 59)
        return std::nullopt;
    parts.tm_year -= 1900;
    parts.tm_mon -= 1;
    return Moment(parts);
}

int64_t LocalTime::NextMidnight(int64_t moment)
{
    std::tm parts = Local(moment);
    parts.tm_mday += 1;
    parts.tm_hour = parts.tm_min = parts.tm_sec = 0;
    return Moment(parts);
}

std::string LocalTime::Serialized(int64_t moment)
{
    const auto ticks = static_cast<uint64_t>(moment * TicksPerSecond + TicksBefore1970);
    return std::to_string(static_cast<int64_t>((ticks & TickBits) | LocalMark));
}

int64_t LocalTime::FromSerialized(std::string_view text)
{
    int64_t stored = 0;
    std::from_chars(text.data(), text.data() + text.size(), stored);
    return (static_cast<int64_t>(static_cast<uint64_t>(stored) & TickBits) - TicksBefore1970) / TicksPerSecond;
}
}
