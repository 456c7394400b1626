#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
/// Adds the war shop, and the button that opens it.
void AddWarShop(SceneBuilder& scene);
}
