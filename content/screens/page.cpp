#include "content/screens/page.h"

#include "content/screens/menu.h"
#include "content/screens/style.h"
#include "engine/interface/key_navigation.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/soldier_placement.h"

namespace Korvane {
using namespace Style;

namespace {
// Free space above and below a page, in units of the interface.
constexpr float TopMargin = TopBarHeight + 24;
constexpr float BottomMargin = 24;
}

AreaPlacement PageColumn(float width) { return SideColumn(Anchor::AlongLeft, PageMargin, width, TopMargin, BottomMargin); }

SceneObject& AddPageHeader(SceneObject& parent, float height)
{
    auto& header = AddRow(parent, "Head", height);
    header.Add<KeyNavigation>();    // a group of its own for the arrow keys: they select the other controls of the page first
    return header;
}

/// Fills a screen with a page that has a back button and a title. The page is a column at the left, beside the player's soldier, or covers
/// the whole window. `title` is a text of `LanguageManager`, so that it follows a change of the language; null: no title.
Page AddPage(View::ViewBase& view, const std::string* title, float width)
{
    auto& screen = *view.m_ViewObject;
    const bool coversWindow = width == WindowWidth;
    if (coversWindow) {
        screen.Add<Image>(DarkColor.WithAlpha(0.94f));
    } else {
        const float coveredAtLeft = width + 2 * PageMargin, coveredAtRight = 0;
        DarkenSide(screen, Anchor::AlongLeft, coveredAtLeft);
        screen.Add<SoldierPlacement>()->m_CoveredWidths = {coveredAtLeft, coveredAtRight};
    }
    const AreaPlacement wholeWindow = Margins(PageMargin, TopMargin, PageMargin, BottomMargin);
    auto& controls = AddArea(screen, "Page", coversWindow ? wholeWindow : PageColumn(width));
    controls.Add<Animator>("page");    // slides the page in when it is shown
    auto& header = AddPageHeader(controls, PageHeaderHeight);
    const auto back = AddButton(header, "BackButton", &LanguageManager::Data().common.Back, Look::Plain, Vec2{184, PageHeaderHeight});
    back->OnClick().Add(&view, &View::ViewBase::Escape);
    Ref<Label> titleText;
    if (title)
        titleText = AddText(header, "Title", title, TitleSize, LightColor, Margins(8, 0));
    const Margins belowHeader(0, PageHeaderHeight + 24, 0, 0);
    return {.Controls = controls, .Header = header, .Back = back, .Title = titleText, .BelowHeader = belowHeader};
}

SceneObject& AddPopupPanel(SceneObject& parent, float width, float height)
{
    parent.Add<Image>(DarkColor.WithAlpha(0.7f));
    return AddPanel(parent, "Panel", {Anchor::Middle, {}, {width, height}});
}

SceneObject& AddPopup(SceneObject& parent, const char* name, Vec2 size)
{
    auto& popup = AddArea(parent, name, Fill);
    popup.SetActive(false);
    return AddPopupPanel(popup, size.x, size.y);
}

SceneObject& PopupOf(const SceneObject& panel) { return *panel.Parent(); }
}
