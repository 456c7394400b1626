#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class SlotMachine;

/// Adds the hidden panel of the slot machine. It is drawn in front of the battle's display.
Ref<SlotMachine> AddSlotMachine(SceneBuilder& scene);
}
