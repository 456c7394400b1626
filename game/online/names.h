#pragma once

#include "engine/room/room_info.h"

// Names of players and rooms as the screens show them.
namespace Korvane::Multiplayer {
/// The greatest width of a shown name, as a multiple of the font size. It fits into the narrowest place that shows such names.
constexpr float PlayerNameWidth = 12, RoomNameWidth = 30;

/// Sanitizes a name and shortens it to this width.
std::string ToDisplayName(std::string_view name, float width = PlayerNameWidth);
/// The display name of a player in the room. If several have the same name, only one keeps it, the host first; the others get their
/// number in front: "(3) Mira".
std::string NameOf(const RoomPlayer& player);
}
