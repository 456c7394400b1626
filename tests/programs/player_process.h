#pragma once

#include "app/trial_room.h"

#include <functional>

using namespace Korvane;

/// The parts of the players. Each player has a process of its own, as if the game had been started anew.
enum class Role : uint8_t { Alone, Host, Guest };

namespace PlayerProcess {
/// Plays a match. Returns whether it went well.
using Play = std::function<bool(Role)>;

/// These functions return whether all players finished without an error within this time.
bool PlayAlone(float maxSeconds, const Play& play);
bool PlayWithGuest(float maxSeconds, const Play& play);

/// Called by the function that plays: loads the scene, alone or in a room with the other player. Returns null for a player who is alone.
std::unique_ptr<TrialRoom> Enter(Role role, const std::string& scene);
}
