#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class LayoutCustomizeView;
}

namespace Korvane {
/// The editor of the control layout, for the menu and for a paused battle.
Ref<View::LayoutCustomizeView> AddLayoutEditor(SceneObject& on);
}
