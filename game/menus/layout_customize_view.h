#pragma once

#include "game/battle/hideable_controls.h"
#include "game/menus/view_base.h"

class Area;
class Button;

namespace Korvane::View {
class CustomLayoutButton;

/// The layout editor: a popup in which the player moves and resizes copies of the controls that a battle has.
class LayoutCustomizeView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Button> m_ResetButton;
    Ref<SceneObject> m_ControlCanvas;    // contains the copies
    HideableControls m_Controls;

private:
    void OnInitialized() override;
    void OnShow() override;
    void ResetLayout();
    void HandleButtonPress(CustomLayoutButton& button);
    void Deselect();

    std::vector<Ref<CustomLayoutButton>> m_CustomLayoutButtons;
    Ref<CustomLayoutButton> m_ActiveButton;
};
}
