#pragma once

#include "engine/interface/area.h"

class Button;
class Label;

/// A dark page of the menus below the bar, with a button that leads back. Both stand at the same place on all pages.
struct Page {
    SceneObject& Controls;
    SceneObject& Head;
    Ref<Button> Back;
    Margins Rest;    // of the controls, below the head
};
inline constexpr float PageSide = 48, PageHeadHeight = 64;

/// Where a column of this width stands, below the bar.
Spot PageColumn(float width);
/// As wide as its content, which begins at the left; the soldier stands beside it. Without a width it takes the whole window.
Page AddPage(SceneObject& on, float width = 0);
Ref<Label> AddTitle(const Page& page);

/// A panel in the middle of a popup, over a veil that keeps touches from what lies behind.
SceneObject& AddPopupPanel(SceneObject& on, float width);
