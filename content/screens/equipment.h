#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
class PreviewCharacter;
namespace View {
class EquipmentView;
}
}

/// Perks at the left, the soldier in the middle, his loadout at the right.
Ref<Korvane::View::EquipmentView> AddEquipmentView(SceneObject& on, Ref<Korvane::PreviewCharacter> soldier);
