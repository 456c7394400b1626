#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/weapon_attachment_type.h"
#include "game/kinds/weapon_type.h"

#include <optional>

namespace Korvane::Weapon {
/// Returns the attachment type of a gadget from the shop, or nothing if the item isn't a weapon gadget. Several gadgets can have the same
/// type, for example the hollow-point ammo of all calibers.
std::optional<WeaponAttachmentType> AttachmentOf(Equipment gadget);
/// Whether the attachment is also a weapon, which is mounted below the barrel.
bool IsUnderBarrel(WeaponAttachmentType type);
/// Returns the path of the object that shows a gadget, relative to the weapon's child object "Sprite".
std::string GadgetPath(Equipment gadget);
}
