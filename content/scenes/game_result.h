#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// After a match: the soldier who fought it, and what it has brought him.
void BuildGameResult(SceneBuilder& scene);
}
