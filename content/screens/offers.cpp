#include "content/screens/offers.h"

#include "engine/interface/list_layout.h"
#include "engine/interface/scroll_view.h"

using namespace Style;

namespace {
constexpr float Top = 168, Width = 604, Bottom = 858;    // below the perk, left of the player, above the pads
}

SceneObject& Offers::AddPanel(SceneObject& on, const char* name) { return Style::AddPanel(on, name, {Hang::TopLeft, {28, Top}, {Width, 0}}); }

SceneObject& Offers::AddList(SceneObject& panel, const char* name, float taken)
{
    auto& rows = Style::AddList(panel, name, {Hang::AlongTop, {}, {}});
    auto& list = *rows.Parent();
    list.Get<Area>()->SetFit(Fit::Height);
    const auto layout = panel.Get<ListLayout>();
    const auto gaps = static_cast<float>(panel.Children().size() - 1) * Gap;
    list.Get<ScrollView>()->m_MostHeight = Bottom - Top - layout->m_Margins.Sum().y - gaps - taken;
    return rows;
}

Offers::Row Offers::AddRow(SceneObject& list, const std::string& buyName)
{
    auto& row = list.AddChild("Offer");
    row.Add<Area>(Spot{Hang::AlongTop, {}, {}})->SetFit(Fit::Height);
    AddRowGround(row);
    row.Add<ListLayout>(ListLayout::Direction::Down, 4.0f, Margins(12, 8));
    auto& head = Style::AddRow(row, "Head", 60);
    Row parts;
    parts.Object = row;
    parts.Head = head;
    parts.Picture = AddImage(head, "Image", Drawing(), Vec2{64, 60});
    parts.Title = AddText(head, "Title", "", BodySize, Light, Spot());
    parts.Title->m_Style.IsBold = true;
    parts.Buy = AddButton(head, buyName, "", Look::Plain, BuySize);
    parts.Buy->Caption()->m_Style.Size = SmallSize;
    parts.Description = AddText(row, "Description", "", SmallSize, Muted);
    return parts;
}
