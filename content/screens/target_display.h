#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class TargetDisplay;
}

/// Over the battle's display.
Ref<Korvane::TargetDisplay> AddTargetDisplay(SceneBuilder& scene);
