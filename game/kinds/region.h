#pragma once

#include <cstdint>

namespace Korvane::Multiplayer {
/// The region whose server the player uses for online rooms. The preferences store the number.
enum class Region : int32_t { Automatic = 0, USA, Asia, Russia, Europe, SouthAmerica, India, SouthAfrica, Australia, Turkey };
}
