#pragma once

#include "game/battle/in_game_ui_manager.h"

namespace Korvane {
/// The controls of the living soldier, and their keys.
void AddBattleControls(SceneObject& on, InGameUIManager& display);
}
