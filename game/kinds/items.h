#pragma once

#include "game/kinds/equipment.h"

namespace Korvane {
enum class Equipment : int32_t {
    None = 0,
#define WEAPON(number, name, ...) Weapon_##name = number,
#define GADGET(number, name, ...) WeaponGadget_##name = number,
#define GEAR(number, kind, name, ...) kind##_##name = number,
#define CHARACTER_GADGET(number, name, ...)                                                                                                \
    CharacterGadget_##name##1 = number, CharacterGadget_##name##2, CharacterGadget_##name##3, CharacterGadget_##name##4,
#define UNSOLD(number, kind, name) kind##_##name = number,
#include "game/kinds/items.inc"
};
}
