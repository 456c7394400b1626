#pragma once

#include "engine/interface/area.h"

namespace Korvane {
class ColorPicker;

/// The colours of the player's soldier, six in a row. Who uses it sets its soldier, and its button if it has one.
Ref<ColorPicker> AddColorPicker(SceneObject& on, Spot spot);
}
