#pragma once

#include "engine/interface/area.h"

#include <optional>
#include <vector>

/// A control on the screen, with everything that it inherits from its parent controls.
struct VisibleControl {
    Ref<Area> Box;
    Affine ToScreen;             // from the control's space to the screen
    std::optional<Rect> Clip;    // the control is drawn only inside this part of the screen; empty: there is no limit
    Color Tint;
    bool IsInteractable;
    bool BlocksTouches;

    SceneObject& Object() const { return Box->Object(); }
    /// Whether the control lies at this point of the screen. Another control may lie over it.
    bool Contains(Vec2 screenPoint) const;
};

/// Lays out all active controls. Returns them in the order in which they are drawn, the frontmost last. Rows of lists that are scrolled out
/// of view are left out.
std::vector<VisibleControl> LayOutVisibleControls();
