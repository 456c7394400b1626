#include "game/frame/local_time.h"

#include <charconv>
#include <cstdio>
#include <ctime>

namespace Korvane {
namespace {
// The format of `LocalTime::Serialized`.
constexpr int64_t TicksPerSecond = 10'000'000;
constexpr int64_t TicksBefore1970 = 621'355'968'000'000'000;
constexpr uint64_t LocalTimeBit = uint64_t{1} << 63;
constexpr uint64_t TicksMask = (uint64_t{1} << 62) - 1;

std::tm LocalParts(int64_t moment)
{
    const auto time = static_cast<std::time_t>(moment);
    std::tm parts{};
    localtime_r(&time, &parts);
    return parts;
}

std::string FormatParts(const std::tm& parts)
{
    char text[32];
    std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &parts);
    return text;
}

/// Converts a local time to seconds since 1970, UTC.
int64_t MomentOf(std::tm parts)
{
    parts.tm_isdst = -1;    // lets mktime find out whether it is daylight saving time
    return std::mktime(&parts);
}
}

std::string LocalTime::Text(int64_t moment) { return FormatParts(LocalParts(moment)); }

std::string LocalTime::UtcText(int64_t moment)
{
    const auto time = static_cast<std::time_t>(moment);
    std::tm parts{};
    gmtime_r(&time, &parts);
    return FormatParts(parts);
}

/// Reads a local time such as "2024/05/31 23:59:59". Returns the seconds since 1970, or nothing if the text isn't such a time.
std::optional<int64_t> LocalTime::Read(std::string_view text)
{
    std::tm parts{};
    int charactersRead = 0;          // set by the "%n" at the end of the format
    const std::string copy(text);    // ends with a null character, as sscanf needs it
    const int numbersRead = std::sscanf(copy.c_str(), "%4d/%2d/%2d %2d:%2d:%2d%n", &parts.tm_year, &parts.tm_mon, &parts.tm_mday,
                                        &parts.tm_hour, &parts.tm_min, &parts.tm_sec, &charactersRead);
    const bool isComplete = numbersRead == 6 && static_cast<size_t>(charactersRead) == copy.size();
    const bool isDate = parts.tm_mon >= 1 && parts.tm_mon <= 12 && parts.tm_mday >= 1 && parts.tm_mday <= 31;
    const bool hasNegativeNumber = text.find('-') != std::string_view::npos;    // "%2d" reads "-1", too
    const bool isTime = parts.tm_hour <= 23 && parts.tm_min <= 59 && parts.tm_sec <= 59;
    if (!isComplete || hasNegativeNumber || !isDate || !isTime)
        return std::nullopt;
    parts.tm_year -= 1900;    // std::tm counts years from 1900 and months from 0
    parts.tm_mon -= 1;
    return MomentOf(parts);
}

int64_t LocalTime::NextMidnight(int64_t moment)
{
    std::tm parts = LocalParts(moment);
    parts.tm_mday += 1;    // mktime accepts the day after the last of a month
    parts.tm_hour = parts.tm_min = parts.tm_sec = 0;
    return MomentOf(parts);
}

std::string LocalTime::Serialized(int64_t moment)
{
    const auto ticks = static_cast<uint64_t>(moment * TicksPerSecond + TicksBefore1970);
    return std::to_string(static_cast<int64_t>((ticks & TicksMask) | LocalTimeBit));
}

int64_t LocalTime::FromSerialized(std::string_view text)
{
    int64_t stored = 0;
    std::from_chars(text.data(), text.data() + text.size(), stored);
    const auto ticks = static_cast<int64_t>(static_cast<uint64_t>(stored) & TicksMask);
    return (ticks - TicksBefore1970) / TicksPerSecond;
}
}
