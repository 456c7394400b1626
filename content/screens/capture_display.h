#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class ArmoredStrike;
class Extermination;
}

/// Below the objective: what each side has left, and the flags between them.
void AddTicketDisplay(SceneBuilder& scene, Korvane::ArmoredStrike& mode);
/// Appears while the house is hit.
void AddHQWarning(SceneBuilder& scene, Korvane::Extermination& mode);
