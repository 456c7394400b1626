#pragma once

#include "engine/scene/routine.h"

/// Who keeps the rooms: the server whose address a friend has sent, or that of the player's region.
namespace Korvane::Multiplayer::RoomServers {
/// Whether there is any.
bool AreKnown();
/// Connects the game's client, if there is any; `RoomClient::On` tells how that went. `Region::Automatic` takes the server
/// that answers first. Belongs to the screen that wants the connection, and ends with it.
Routine CoConnect();
}
