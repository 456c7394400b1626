#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class SlotMachine;

/// Over the battle's display.
Ref<SlotMachine> AddSlotMachine(SceneBuilder& scene);
}
