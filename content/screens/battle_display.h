#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// What lies over a battle that a player fights in: his controls, his rounds and supplies, the score. The match waits until
/// somebody creates him.
void AddBattleDisplay(SceneBuilder& scene);

// What it tells stands in columns, so that nothing covers anything else, however long it is in some language and whatever
// comes and goes. Here a mode adds what only it has to tell.
SceneObject& TopColumn(const SceneBuilder& scene);      // below the objective
SceneObject& LeftColumn(const SceneBuilder& scene);     // below what the player brought along
SceneObject& RightColumn(const SceneBuilder& scene);    // below the score
}
