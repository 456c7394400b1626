#pragma once

#include "engine/interface/label.h"
#include "engine/scene/scenes.h"

namespace Korvane {
class WaveDefense;

/// The wave and the points of who defends a place, why he can't buy something, and the rack of weapons.
void AddDefenseDisplay(SceneBuilder& scene, WaveDefense& mode);
/// The wave, and what there is to spend.
std::pair<Ref<Label>, Ref<Label>> AddDefenseCounters(SceneBuilder& scene);
/// The wave alone.
Ref<Label> AddWaveCounter(SceneBuilder& scene);
/// One line above the controls. For all modes that sell things.
void AddErrorLine(SceneBuilder& scene);
}
