#pragma once

#include <cstdint>

namespace Korvane {
/// How long a match lasts. The numbers leave room for more between them.
enum class GameLength : int32_t { None = -1, VeryShort = 0, Short = 10, Standard = 20, Long = 30, VeryLong = 40, Infinite = 100 };

/// How fast enemies follow one another.
enum class GameSpawnSpeed : int32_t { None = -1, Normal = 0, Fast, SuperFast };
}
