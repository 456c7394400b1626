#pragma once

#include <cstdint>

namespace Korvane::Multiplayer {
/// Where the player wants to meet others. Settings keep the number.
enum class Region : int32_t { Automatic = 0, USA, Asia, Russia, Europe, SouthAmerica, India, SouthAfrica, Australia, Turkey };
}
