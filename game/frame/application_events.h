#pragma once

#include "engine/core/event.h"

#include <string>

namespace Korvane {
/// Events about the player's progress that any part of the game can listen to.
namespace ApplicationEvents {
inline Event<int /*newPerkLevel*/> OnLevelUp;
inline Event<> OnTutorialCompleted;
inline Event<const std::string& /*achievementName*/> OnAchievementUnlocked;
}
}
