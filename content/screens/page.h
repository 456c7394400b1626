#pragma once

#include "engine/interface/area.h"
#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane {
/// A dark page of the menus below the bar, with its title and a button that leads back. They stand at the same place on all pages.
struct Page {
    SceneObject& Controls;
    SceneObject& Head;
    Ref<Button> Back;
    Ref<Label> Title;
    Margins Rest;    // of the controls, below the head
};
inline constexpr float PageSide = 48, PageHeadHeight = 64;

/// The row with the way back. By keys, a player begins below it.
SceneObject& AddPageHead(SceneObject& on, float height);
/// Where a column of this width stands, below the bar.
Spot PageColumn(float width);
/// As wide as its content, which begins at the left; the soldier stands beside it. Without a width it takes the whole window. One
/// with tabs has no title.
Page AddPage(View::ViewBase& view, const std::string* title, float width = 0);

/// A panel in the middle of a popup, over a veil that keeps touches from what lies behind.
SceneObject& AddPopupPanel(SceneObject& on, float width, float height = 0);
/// The same for what opens over a screen: the veil is the panel's parent, and hidden at first.
SceneObject& AddPopup(SceneObject& on, const char* name, Vec2 size);
}
