#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class ItemDiscountView;
}

/// The limited offer.
Ref<Korvane::View::ItemDiscountView> AddItemDiscountView(SceneObject& on);
