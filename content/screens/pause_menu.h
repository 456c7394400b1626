#pragma once

#include "engine/interface/button.h"

class KeyMap;

/// Stops the battle behind a panel with what the player may want then. Both `pauseButton` and Escape open it.
void AddPauseMenu(SceneObject& screen, Ref<Button> pauseButton, KeyMap& keys);
