#include "content/screens/color_picker.h"

#include "content/screens/style.h"
#include "engine/interface/list_layout.h"
#include "game/frame/utils.h"
#include "game/menus/color_picker.h"

namespace Korvane {
using namespace Style;

/// Adds the panel in which the player chooses the color of the soldier. `ColorPicker` adds the colors.
Ref<ColorPicker> AddColorPicker(SceneObject& parent, AreaPlacement placement)
{
    const auto picker = parent.Add<ColorPicker>();
    auto& panel = AddPanel(parent, "ColorPicker", placement);
    panel.Get<Image>()->SetTint(PanelColor);    // opaque, unlike other panels
    panel.Get<Image>()->m_CornerRadius = CornerRadius;
    panel.Get<ListLayout>()->m_Margins = Margins(16);
    constexpr int Columns = 6;
    auto& colors = AddGrid(panel, "Colors", {EqualColumnWidth, 78}, {8, 8}, Columns);
    picker->m_Container = panel;
    picker->m_AddColor = [&colors](std::string_view color) -> ColorPicker::Swatch {
        const auto button = AddButton(colors, std::string(color), "", Look::Plain, AutoSize);
        button->Background()->SetTint(ColorUtil::HexToColor(color));
        return {button, AddImage(button->Object(), "Check", Drawing("controls/check"), Vec2{36, 36})->Object()};
    };
    return picker;
}
}
