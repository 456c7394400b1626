#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class Stronghold;

/// Adds everything that the mode `Stronghold` shows: wave and resources, the state of the bases, warnings and the command panel. The caller
/// has to fill `mode.m_BaseGroups` before.
void AddStrongholdDisplay(SceneBuilder& scene, Stronghold& mode);
}
