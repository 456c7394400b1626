#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class Stronghold;

/// The purse, the row of bases from the HQ on, what goes wrong, and the command panel. Its groups get their bases from the
/// scene.
void AddStrongholdDisplay(SceneBuilder& scene, Stronghold& mode);
}
