#pragma once

#include "app/trial_room.h"

#include <functional>

using namespace Korvane;

/// Players who each have a process of their own, as after a new start of the game.
enum class Role : uint8_t { Alone, Host, Guest };

namespace PlayerProcess {
/// Returns whether he has played well.
using Play = std::function<bool(Role)>;

/// These return whether all played well to the end, within this time.
bool PlayAlone(float mostSeconds, const Play& play);
bool PlayWithGuest(float mostSeconds, const Play& play);

/// For him who plays: opens the scene, or the room in which all are to meet in it. Nobody has a room alone.
std::unique_ptr<TrialRoom> Enter(Role role, const std::string& scene);
}
