#pragma once

#include "engine/core/enum_name.h"

namespace Korvane {
/// What is played; zero is nothing. Whoever names one includes `game/kinds/modes.h`; the others needn't be built again for
/// each new mode. `game/frame/mode_table.h` tells what is known of each.
enum class GameMode : int32_t;
}

// Names are known where the modes are.
extern template std::string EnumName(Korvane::GameMode mode);
extern template std::optional<Korvane::GameMode> EnumValue(std::string_view name);
extern template std::vector<Korvane::GameMode> EnumValues();
