#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// Adds the display of a battle: the player's controls, ammo, score and notices, and the pause menu. If a scene has this display, its
/// match waits until the local player's character has been created.
void AddBattleDisplay(SceneBuilder& scene);

// The display has three columns of texts. They keep the texts from covering each other, whatever their length in the player's language.
// These functions return the part of each column to which the current mode adds its own texts and panels.

/// At the top in the middle, below the objective.
SceneObject& TopColumn(const SceneBuilder& scene);
/// At the left, below the player's perk and abilities.
SceneObject& LeftColumn(const SceneBuilder& scene);
/// At the right, below the score.
SceneObject& RightColumn(const SceneBuilder& scene);
}
