#pragma once

#include "engine/scene/scenes.h"

/// What lies over a battle that a player fights in: his controls, his rounds and supplies, the score.
void AddBattleDisplay(SceneBuilder& scene);
