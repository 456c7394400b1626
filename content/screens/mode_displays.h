#pragma once

#include "engine/interface/label.h"
#include "engine/scene/scenes.h"

namespace Korvane {
class ArmoredStrike;
class Extermination;
class SearchAndDestroy;
class SiegeMission;
class StealthModeBase;
class TargetDisplay;

// Texts and panels that only some modes have. These functions add them to the columns of the battle's display.

/// Adds a line to the left column, in which the mode shows when something will arrive.
Ref<Label> AddMissionText(SceneBuilder& scene, const char* name);
/// Adds the number of tickets that each side has left, and between them a small flag for each capture point.
void AddTicketDisplay(SceneBuilder& scene, ArmoredStrike& mode);
/// Adds the warning that the headquarters is under attack.
void AddHQWarning(SceneBuilder& scene, Extermination& mode);
/// Adds three notes to the left column: the remaining floors of the building, the collected loot, and when dead allies are replaced.
void AddSiegeNotes(SceneBuilder& scene, SiegeMission& mode);
/// Adds two lines: whether enemies see the player, and how long the security cameras stay off.
void AddStealthDisplay(SceneBuilder& scene, StealthModeBase& mode);
/// Adds the list of the mission's objectives to the left column.
void AddObjectiveList(SceneBuilder& scene, SearchAndDestroy& mode);
/// Adds the health bar of an enemy whom the players have to kill. While this enemy is far away, a sign at the side of the screen shows the
/// direction and the distance.
Ref<TargetDisplay> AddTargetDisplay(SceneBuilder& scene);
}
