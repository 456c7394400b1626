#pragma once

#include "engine/interface/area.h"
#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane {
/// A page of the menus, below the top bar. Its header contains the back button and the title.
struct Page {
    SceneObject& Controls;    // contains the header and the content of the page
    SceneObject& Header;      // a row
    Ref<Button> Back;
    Ref<Label> Title;       // null on a page without a title
    Margins BelowHeader;    // placement in `Controls` for the content of the page
};
inline constexpr float PageMargin = 48;    // between a page and the sides of the window
inline constexpr float PageHeaderHeight = 64;
inline constexpr float WindowWidth = 0;    // as the width of a page: it covers the whole window

/// Adds the row for a back button and a title. The arrow keys select its buttons only after the other controls of the page.
SceneObject& AddPageHeader(SceneObject& parent, float height);
/// Returns the placement of a page with this width: at the left side of the window, below the top bar.
AreaPlacement PageColumn(float width);
/// Fills the screen `view` with a page. The player's soldier stands to the right of it, unless `width` is `WindowWidth`. `title`
/// is a text of `LanguageManager`, so that it follows a change of the language; null: no title.
Page AddPage(View::ViewBase& view, const std::string* title, float width = WindowWidth);

/// Darkens `parent`, which has to fill the window, and adds a panel in its middle. Touches don't reach the screen behind. If `height` is 0,
/// the panel is as high as its content.
SceneObject& AddPopupPanel(SceneObject& parent, float width, float height = 0);
/// Adds a hidden popup to a screen, and returns its panel.
SceneObject& AddPopup(SceneObject& parent, const char* name, Vec2 size);
/// Returns the popup that contains this panel. `SetActive` shows and hides the popup.
SceneObject& PopupOf(const SceneObject& panel);
}
