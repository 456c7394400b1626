#pragma once

#include "game/battle/in_game_ui_manager.h"

namespace Korvane {
/// Adds the controls with which the player moves and fights, and the keys that press them. The controls are hidden while the player
/// is dead.
void AddBattleControls(SceneObject& parent, InGameUIManager& display);
}
