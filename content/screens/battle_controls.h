#pragma once

#include "game/battle/in_game_ui_manager.h"

/// The controls of the living soldier, and their keys.
void AddBattleControls(SceneObject& on, InGameUIManager& display);
