#include "content/screens/offers.h"

#include "engine/interface/key_walk.h"
#include "engine/interface/list_layout.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float Width = 604, Above = 168, Below = 222;    // left of the player, between his perk and his pads
}

SceneObject& Offers::AddPanel(SceneObject& on, const char* name)
{
    Spot spot(Hang::AlongLeft, {28, 0}, {Width, 0});
    spot.Low.y = Below;
    spot.High.y = -Above;
    auto& panel = Style::AddPanel(on, name, spot);
    panel.Get<Area>()->SetFit(Fit::Height);
    panel.Add<KeyWalk>();
    return panel;
}

SceneObject& Offers::AddList(SceneObject& panel, const char* name)
{
    auto& rows = Style::AddList(panel, name, {Hang::AlongTop, {}, {}});
    rows.Parent()->Get<Area>()->SetFit(Fit::Height);
    return rows;
}

void Offers::ShowAffordable(Button& button, bool isAffordable)
{
    button.Background()->SetTint(isAffordable ? Accent : Panel);
    button.Caption()->SetTint(isAffordable ? Ink : Bad);
}

Offers::Row Offers::AddRow(SceneObject& list, const std::string& buyName)
{
    auto& row = list.AddChild("Offer");
    row.Add<Area>(Spot{Hang::AlongTop, {}, {}})->SetFit(Fit::Height);
    AddRowGround(row);
    row.Add<ListLayout>(ListLayout::Direction::Down, 0.0f, Margins(12, 6));
    auto& head = Style::AddRow(row, "Head", 46);
    Row parts;
    parts.Object = row;
    parts.Head = head;
    parts.Picture = AddImage(head, "Image", Drawing(), Vec2{64, 46});
    parts.Title = AddText(head, "Title", "", BodySize, Light, Spot());
    parts.Title->m_Style.IsBold = true;
    parts.Buy = AddButton(head, buyName, "", Look::Plain, BuySize);
    parts.Buy->Caption()->m_Style.Size = SmallSize;
    parts.Description = AddText(row, "Description", "", SmallSize, Muted);
    return parts;
}
}
