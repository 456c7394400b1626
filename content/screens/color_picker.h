#pragma once

#include "engine/interface/area.h"

namespace Korvane {
class ColorPicker;

/// Adds a panel with the colors that the player's soldier can have. The caller has to set `ColorPicker::m_PreviewCharacter`, and
/// `m_ToggleButton` if a button opens the panel.
Ref<ColorPicker> AddColorPicker(SceneObject& parent, AreaPlacement placement);
}
