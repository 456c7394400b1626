#pragma once

#include "engine/scene/routine.h"

/// The servers that host the rooms: those in `RoomServices`, and one whose address the player may have entered.
namespace Korvane::Multiplayer::RoomServers {
/// Whether the address of any server is known.
bool AreKnown();
/// Connects `RoomClient::Main()` to the server whose address the player has entered, otherwise to that of the preferred region,
/// otherwise to the one that answers first. `RoomClient::On` tells the result. Only call it if `AreKnown()`.
Routine CoConnect();
}
