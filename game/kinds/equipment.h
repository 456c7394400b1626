#pragma once

#include "engine/core/enum_name.h"

namespace Korvane {
/// An item, such as a weapon, a gadget or a helmet; 0 is no item. Profiles and rooms store the number.
///
/// The enumerators stand in `game/kinds/items.h`. Include that file only where items are used by name: all files that include
/// it are compiled again for each new item. `game/equipment/item_table.h` describes the items.
enum class Equipment : int32_t;
}

template <>
std::string EnumName(Korvane::Equipment item);
template <>
std::optional<Korvane::Equipment> EnumValue(std::string_view name);
