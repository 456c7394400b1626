#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class LessonPanel;

/// Adds the panel with the instructions of a tutorial to the top column of the battle's display.
Ref<LessonPanel> AddLessonPanel(SceneBuilder& scene);
}
