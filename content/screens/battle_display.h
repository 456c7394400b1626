#pragma once

#include "engine/scene/scenes.h"

/// What lies over a battle that a player fights in: his controls, his rounds and supplies, the score. The match waits until
/// somebody creates him.
void AddBattleDisplay(SceneBuilder& scene);
