#pragma once

#include "game/battle/in_game_ui_manager.h"

class KeyMap;

namespace Korvane {
/// The panels through which players in a room talk.
void AddBattleChat(SceneObject& on, InGameUIManager& display, KeyMap& keys);
}
