#include "game/kinds/modes.h"

template std::string EnumName(Korvane::GameMode mode);
template std::optional<Korvane::GameMode> EnumValue(std::string_view name);
template std::vector<Korvane::GameMode> EnumValues();
