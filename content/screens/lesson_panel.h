#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class LessonPanel;

/// Over the battle's display.
Ref<LessonPanel> AddLessonPanel(SceneBuilder& scene);
}
