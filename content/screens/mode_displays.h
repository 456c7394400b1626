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

// What only some modes tell, in the columns of the battle's display.

/// On the left: when something comes.
Ref<Label> AddMissionText(SceneBuilder& scene, const char* name);
/// What each side has left, and the flags between them.
void AddTicketDisplay(SceneBuilder& scene, ArmoredStrike& mode);
/// Appears while the house is hit.
void AddHQWarning(SceneBuilder& scene, Extermination& mode);
/// What is left to do in the tower, what was found there, and who comes back when.
void AddSiegeNotes(SceneBuilder& scene, SiegeMission& mode);
/// Whether somebody sees the player, and how long the cameras don't.
void AddStealthDisplay(SceneBuilder& scene, StealthModeBase& mode);
/// What is still to be done.
void AddObjectiveList(SceneBuilder& scene, SearchAndDestroy& mode);
/// Of one who has to die: his health, and at the sides of the screen the way to him.
Ref<TargetDisplay> AddTargetDisplay(SceneBuilder& scene);
}
