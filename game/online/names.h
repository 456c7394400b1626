#pragma once

#include "engine/room/room_info.h"

// What people in rooms write over their heads and doors, as others read it.
namespace Korvane::Multiplayer {
/// How wide a name is at most, times the height of its letters: the narrowest card has room for that.
constexpr float PlayerNameWidth = 12, RoomNameWidth = 30;

/// Cleaned, and cut at this width.
std::string ShownName(std::string_view name, float width = PlayerNameWidth);
/// The same for somebody in the player's room. A name belongs to the host, then to the lowest number; the next one to wear it
/// reads "(3) Mira".
std::string NameOf(const RoomPlayer& player);
}
