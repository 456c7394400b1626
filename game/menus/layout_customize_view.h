#pragma once

#include "game/battle/arranged_controls.h"
#include "game/menus/view_base.h"

class Area;
class Button;

namespace Korvane::View {
class CustomLayoutButton;

/// A popup over the options, in the menu and in a battle, in which the player moves and resizes copies of his controls.
class LayoutCustomizeView : public ViewBase {
public:
    // Set by the screen.
    Ref<Button> m_ResetButton;
    Ref<SceneObject> m_ControlCanvas;    // holds the copies
    ArrangedControls m_Controls;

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
