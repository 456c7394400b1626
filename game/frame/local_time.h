#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Converts times to texts in the player's time zone, and back. `moment` is always in seconds since 1970, UTC.
namespace Korvane::LocalTime {
/// Returns a text like "2024/12/24 18:00:00", which doesn't depend on the language.
std::string Text(int64_t moment);
/// Returns a text in the same format, but in UTC.
std::string UtcText(int64_t moment);
/// Reads what `Text` has written. Returns nullopt if the text has another format.
std::optional<int64_t> Read(std::string_view text);
/// Returns the next midnight after `moment`, in the player's time zone.
int64_t NextMidnight(int64_t moment);

/// Returns the time as profiles store it: the number of 100-nanosecond ticks since the year 1, in UTC. The highest bit is set as a sign
/// that programs show the time in the time zone of their machine.
std::string Serialized(int64_t moment);
/// Reads what `Serialized` has written.
int64_t FromSerialized(std::string_view text);
}
