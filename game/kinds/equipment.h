#pragma once

#include "engine/core/enum_name.h"

namespace Korvane {
/// Everything that a player can own, carry, be given or meet in battle. Profiles and rooms keep the number.
/// `item_table.h` tells what is known of each.
enum class Equipment : int32_t {
    None = 0,
#define WEAPON(number, name, ...) Weapon_##name = number,
#define GADGET(number, name, ...) WeaponGadget_##name = number,
#define GEAR(number, kind, name, ...) kind##_##name = number,
#define CHARACTER_GADGET(number, name, ...)                                                                            \
    CharacterGadget_##name##1 = number, CharacterGadget_##name##2, CharacterGadget_##name##3, CharacterGadget_##name##4,
#define UNSOLD(number, kind, name) kind##_##name = number,
#include "game/kinds/items.inc"
};
}

template <>
std::string EnumName(Korvane::Equipment item);
template <>
std::optional<Korvane::Equipment> EnumValue(std::string_view name);
