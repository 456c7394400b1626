#pragma once

#include "game/battle/in_game_ui_manager.h"

class KeyMap;

namespace Korvane {
/// Adds the chat and the panel with quick messages, and the buttons that open them. `keys` lets keys press these buttons.
void AddBattleChat(SceneObject& parent, InGameUIManager& display, KeyMap& keys);
}
