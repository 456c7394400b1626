#pragma once

#include "engine/room/room_info.h"

// Names of players and rooms as the screens show them.
namespace Korvane::Multiplayer {
// The maximum width of a name on the screen, as a multiple of the font size. Longer names are shortened.
constexpr float PlayerNameWidth = 12;
constexpr float RoomNameWidth = 30;

/// Sanitizes a name and shortens it to `maxWidth`, a multiple of the font size.
std::string ToDisplayName(std::string_view name, float maxWidth = PlayerNameWidth);
/// Returns the display name of a player in the room. If several players have the same name, the master keeps it, otherwise the one with
/// the lowest number. The others get their number in front: "(3) Mira".
std::string NameOf(const RoomPlayer& player);
}
