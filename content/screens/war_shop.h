#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// The war shop, and the button that opens it beside the player's perk.
void AddWarShop(SceneBuilder& scene);
}
