#include "content/screens/page.h"

#include "content/screens/menu.h"
#include "content/screens/style.h"

using namespace Style;

Page AddPage(SceneObject& on, float side)
{
    on.Add<Image>(Ink.WithAlpha(0.94f));
    auto& page = on.AddChild("Page");
    page.Add<Area>(Spot(Margins(side, TopBarHeight + 24, side, 24)));
    auto& head = AddRow(page, "Head", PageHeadHeight);
    const auto back = AddButton(head, "BackButton", "", Look::Plain, Vec2{200, PageHeadHeight});
    return {page, head, back, Margins(0, PageHeadHeight + 24, 0, 0)};
}

Ref<Label> AddTitle(const Page& page) { return AddText(page.Head, "Title", "", TitleSize, Light, Margins(16, 0)); }
