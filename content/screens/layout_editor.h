#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class LayoutCustomizeView;
}

/// The editor of the control layout, for the menu and for a paused battle.
Ref<Korvane::View::LayoutCustomizeView> AddLayoutEditor(SceneObject& on);
