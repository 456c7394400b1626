#pragma once

#include "engine/core/enum_name.h"

namespace Korvane {
/// Everything that a player can own, carry, be given or meet in battle; zero is nothing. Profiles and rooms keep the number.
/// Whoever names one includes `game/kinds/items.h`; the others needn't be built again for each new item.
/// `item_table.h` tells what is known of each.
enum class Equipment : int32_t;
}

template <>
std::string EnumName(Korvane::Equipment item);
template <>
std::optional<Korvane::Equipment> EnumValue(std::string_view name);
