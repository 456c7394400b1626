#pragma once

#include "engine/core/event.h"

#include <string>

namespace Korvane {
/// Milestones of the player, for whoever wants to hear of them.
namespace ApplicationEvents {
inline Event<int> OnLevelUp;    // the perk's new level
inline Event<> OnTutorialCompleted;
inline Event<const std::string&> OnAchievementUnlocked;    // its name in the code
}
}
