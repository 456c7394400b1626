#include "content/screens/page.h"

#include "content/screens/menu.h"
#include "content/screens/style.h"
#include "engine/interface/key_walk.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/soldier_place.h"

namespace Korvane {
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

SceneObject& AddPageHead(SceneObject& on, float height)
{
    auto& head = AddRow(on, "Head", height);
    head.Add<KeyWalk>();    // whoever has come here doesn't want to go back first
    return head;
}

Page AddPage(View::ViewBase& view, const std::string* title, float width)
{
    auto& on = *view.m_ViewObject;
    const float end = width + 2 * PageSide;
    if (width > 0) {
        AddShade(on, Hang::AlongLeft, end);
        on.Add<SoldierPlace>()->m_Taken = {end, 0};
    } else {
        on.Add<Image>(Ink.WithAlpha(0.94f));
    }
    auto& controls = AddArea(on, "Page", width > 0 ? PageColumn(width) : Spot(Margins(PageSide, Above, PageSide, Below)));
    controls.Add<Animator>("page");    // it comes in
    auto& head = AddPageHead(controls, PageHeadHeight);
    const auto back = AddButton(head, "BackButton", &LanguageManager::Data().common.Back, Look::Plain, Vec2{184, PageHeadHeight});
    back->OnClick().Add(&view, &View::ViewBase::Escape);
    const auto text = title ? AddText(head, "Title", title, TitleSize, Light, Margins(8, 0)) : nullptr;
    return {controls, head, back, text, Margins(0, PageHeadHeight + 24, 0, 0)};
}

SceneObject& AddPopupPanel(SceneObject& on, float width, float height)
{
    on.Add<Image>(Ink.WithAlpha(0.7f));
    return AddPanel(on, "Panel", {Hang::Middle, {}, {width, height}});
}

SceneObject& AddPopup(SceneObject& on, const char* name, Vec2 size)
{
    auto& veil = AddArea(on, name, Spot());
    veil.SetActive(false);
    return AddPopupPanel(veil, size.x, size.y);
}
}
