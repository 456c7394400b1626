#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class SlotMachine;
}

/// Over the battle's display.
Ref<Korvane::SlotMachine> AddSlotMachine(SceneBuilder& scene);
