#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// Builds the scene after a match: the player's soldier, and the result and rewards of the match.
void BuildGameResult(SceneBuilder& scene);
}
