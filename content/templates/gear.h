#pragma once

#include "engine/scene/scene_object.h"
#include "game/equipment/item_table.h"

namespace Korvane {
/// Adds all cosmetic items of one kind as hidden children: hats, back items or chest items. Each child has the name of its item and is
/// built when it is first shown.
void AddHiddenGear(SceneObject& parent, ItemKind kind);
}
