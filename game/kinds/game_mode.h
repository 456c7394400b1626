#pragma once

#include "engine/core/enum_name.h"

namespace Korvane {
/// A game mode; 0 is no mode. Profiles and rooms store the number.
///
/// The enumerators stand in `game/kinds/modes.h`. Include that file only where modes are used by name: all files that include
/// it are compiled again for each new mode. `game/frame/mode_table.h` describes the modes.
enum class GameMode : int32_t;
}

// Defined in `game_mode.cpp`, where the enumerators are known.
extern template std::string EnumName(Korvane::GameMode mode);
extern template std::optional<Korvane::GameMode> EnumValue(std::string_view name);
extern template std::vector<Korvane::GameMode> EnumValues();
