#pragma once

#include "engine/scene/scene_object.h"
#include "game/equipment/item_table.h"

namespace Korvane {
/// All hats, packs or chest items below one joint. Each is built when somebody first wears it.
void AddGear(SceneObject& parent, ItemKind kind);
}
