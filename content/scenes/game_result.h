#pragma once

#include "engine/scene/scenes.h"

/// After a match: the soldier who fought it, and what it has brought him.
void BuildGameResult(SceneBuilder& scene);
