#pragma once

#include "engine/interface/area.h"

#include <optional>
#include <vector>

/// A control as it is seen now: with everything that the controls above it do to it.
struct SeenControl {
    Ref<Area> Box;
    Affine ToScreen;
    std::optional<Rect> Clip;    // what of the screen it may cover, if not all
    Color Tint;
    bool IsInteractable;
    bool BlocksTouches;

    SceneObject& Object() const { return Box->Object(); }
    bool Covers(Vec2 point) const;
};

/// Lays out and lists the controls that can be seen, from the lowest to the topmost. Rows that are scrolled out of sight
/// are passed over.
std::vector<SeenControl> SeenControls();
