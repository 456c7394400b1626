#pragma once

#include <cstdint>

namespace Korvane {
/// How long a match lasts. The numbers only identify the lengths: they are no minutes.
enum class GameLength : int32_t { None = -1, VeryShort = 0, Short = 10, Standard = 20, Long = 30, VeryLong = 40, Infinite = 100 };

enum class GameSpawnSpeed : int32_t { None = -1, Normal = 0, Fast, SuperFast };
}
