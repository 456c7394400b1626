#include "content/screens/page.h"

#include "content/screens/menu.h"
#include "content/screens/style.h"
#include "engine/motion/animator.h"
#include "game/menus/soldier_place.h"

using namespace Style;

namespace {
constexpr float Above = TopBarHeight + 24, Below = 24;
}

Spot PageColumn(float width)
{
    Spot spot(Hang::AlongLeft, {PageSide, 0}, {width, 0});
    spot.Low.y = Below;
    spot.High.y = -Above;
    return spot;
}

Page AddPage(SceneObject& on, float width)
{
    const float end = width + 2 * PageSide;
    if (width > 0) {
        AddShade(on, Hang::AlongLeft, end);
        on.Add<Korvane::SoldierPlace>()->m_Taken = {end, 0};
    } else {
        on.Add<Image>(Ink.WithAlpha(0.94f));
    }
    auto& controls = on.AddChild("Page");
    controls.Add<Area>(width > 0 ? PageColumn(width) : Spot(Margins(PageSide, Above, PageSide, Below)));
    controls.Add<Animator>("page");    // it comes in
    auto& head = AddRow(controls, "Head", PageHeadHeight);
    const auto back = AddButton(head, "BackButton", "", Look::Plain, Vec2{184, PageHeadHeight});
    return {controls, head, back, Margins(0, PageHeadHeight + 24, 0, 0)};
}

Ref<Label> AddTitle(const Page& page) { return AddText(page.Head, "Title", "", TitleSize, Light, Margins(8, 0)); }

SceneObject& AddPopupPanel(SceneObject& on, float width)
{
    on.Add<Image>(Ink.WithAlpha(0.7f));
    return AddPanel(on, "Panel", {Hang::Middle, {}, {width, 0}});
}
