#include "content/screens/color_picker.h"

#include "content/screens/style.h"
#include "engine/interface/list_layout.h"
#include "game/frame/utils.h"
#include "game/menus/color_picker.h"

namespace Korvane {
using namespace Style;

Ref<ColorPicker> AddColorPicker(SceneObject& on, Spot spot)
{
    const auto picker = on.Add<ColorPicker>();
    auto& panel = AddPanel(on, "ColorPicker", spot);
    panel.Get<Image>()->SetTint(Panel);    // nothing shines through
    panel.Get<Image>()->m_Corner = Corner;
    panel.Get<ListLayout>()->m_Margins = Margins(16);
    auto& colors = AddGrid(panel, "Colors", {0, 78}, {8, 8}, 6);
    picker->m_Container = panel;
    picker->m_AddColor = [&colors](std::string_view color) -> ColorPicker::Swatch {
        const auto button = AddButton(colors, std::string(color), "", Look::Plain, Vec2{});
        button->Background()->SetTint(ColorUtil::HexToColor(color));
        return {button, AddImage(button->Object(), "Check", Drawing("controls/check"), Vec2{36, 36})->Object()};
    };
    return picker;
}
}
