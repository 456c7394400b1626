#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class LayoutCustomizeView;
}

namespace Korvane {
/// Adds the editor in which the player moves and resizes the controls of a battle. The options in the menu and in the pause menu open it.
Ref<View::LayoutCustomizeView> AddLayoutEditor(SceneObject& parent);
}
