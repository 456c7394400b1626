#pragma once

#include "engine/scene/routine.h"

/// The servers that host rooms: those in `RoomServices`, and the one whose address the player has entered, if any.
namespace Korvane::Multiplayer::RoomServers {
bool HasAnyAddress();
/// Connects `RoomClient::Main()` to the server whose address the player has entered. If there is none, connects to the server of the
/// preferred region, otherwise to the one that answers first. `RoomClient::On` reports the result. Only call it if `HasAnyAddress()`.
Routine CoConnect();
}
