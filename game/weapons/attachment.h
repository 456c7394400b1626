#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/weapon_attachment_type.h"
#include "game/kinds/weapon_type.h"

#include <optional>

namespace Korvane::Weapon {
/// What a gadget from the shop is once it sits on a weapon: all hollow points are one kind, whatever the calibre.
std::optional<WeaponAttachmentType> AttachmentOf(Equipment gadget);
/// A launcher or a second barrel, which is also a weapon of its own.
bool IsUnderBarrel(WeaponAttachmentType type);
/// The child of a weapon's drawing that shows a gadget.
std::string AttachmentPath(Equipment gadget);
}
