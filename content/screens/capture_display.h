#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class ArmoredStrike;
class Extermination;
}

/// Below the objective: what each side has left, and the flags between them.
void AddTicketDisplay(SceneBuilder& scene, Korvane::ArmoredStrike& mode);
/// The wave below the score, and a warning for the house.
void AddWaveDisplay(SceneBuilder& scene, Korvane::Extermination& mode);
