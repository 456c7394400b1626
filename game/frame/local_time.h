#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Dates as the player's own clock shows them. A moment is in seconds since 1970, UTC.
namespace Korvane::LocalTime {
/// "2024/12/24 18:00:00", in every language.
std::string Text(int64_t moment);
/// The same by the clock of the world.
std::string UtcText(int64_t moment);
std::optional<int64_t> Read(std::string_view text);
/// The first moment of the day after.
int64_t NextMidnight(int64_t moment);

/// The form in which profiles store when they were saved: 100-nanosecond ticks since the year 1, marked as a local time.
std::string Serialized(int64_t moment);
int64_t FromSerialized(std::string_view text);
}
