#pragma once

#include "engine/interface/label.h"
#include "engine/scene/scenes.h"

namespace Korvane {
class WaveDefense;

/// Adds everything that the mode `WaveDefense` shows: the counters of `AddDefenseCounters`, the weapon shop and the error line.
void AddDefenseDisplay(SceneBuilder& scene, WaveDefense& mode);
/// Adds two texts to the right column: the current wave, and the points that the player can spend.
std::pair<Ref<Label>, Ref<Label>> AddDefenseCounters(SceneBuilder& scene);
/// Adds a text for the current wave to the right column.
Ref<Label> AddWaveCounter(SceneBuilder& scene);
/// Adds an `ErrorLine`: a text that says why the player can't buy something. All modes with a shop need it.
/// `offsetRight`: units from the middle of the screen to the middle of the text.
void AddErrorLine(SceneBuilder& scene, float offsetRight = 0);
}
