#include "content/screens/offers.h"

#include "engine/interface/key_navigation.h"
#include "engine/interface/list_layout.h"

namespace Korvane {
using namespace Style;

namespace {
// The panel lies between the player's perk at the top and the controls at the bottom of the screen.
constexpr float SideMargin = 28, TopMargin = 168, BottomMargin = 222;
constexpr float PanelWidth = Offers::PanelRight - SideMargin;
}

/// Adds the panel of a shop at the left side of the screen, above the buttons with which the player moves.
SceneObject& Offers::AddShopPanel(SceneObject& parent, const char* name)
{
    const auto largestPlacement = Style::SideColumn(Anchor::AlongLeft, SideMargin, PanelWidth, TopMargin, BottomMargin);
    auto& panel = Style::AddPanel(parent, name, largestPlacement);
    panel.Get<Area>()->SetFit(Fit::Height);    // with few offers, the panel is less high
    panel.Add<KeyNavigation>();
    return panel;
}

SceneObject& Offers::AddShopList(SceneObject& panel, const char* name)
{
    auto& rows = Style::AddList(panel, name, FullWidth());
    rows.Parent()->Get<Area>()->SetFit(Fit::Height);
    return rows;
}

void Offers::ShowAffordable(Button& button, bool isAffordable)
{
    button.Background()->SetTint(isAffordable ? AccentColor : PanelColor);
    button.Caption()->SetTint(isAffordable ? DarkColor : BadColor);
}

/// Adds a row with something that the player can buy. The caller sets the texts and the price.
Offers::Offer Offers::AddOffer(SceneObject& list, const std::string& buyButtonName)
{
    auto& row = list.AddChild("Offer");
    row.Add<Area>(FullWidth())->SetFit(Fit::Height);
    AddRowBackground(row);
    row.Add<ListLayout>(ListLayout::Direction::Down, 0.0f, Margins(12, 6));
    auto& header = AddRow(row, "Head", 46);
    Offer offer;
    offer.Object = row;
    offer.Header = header;
    offer.Picture = AddImage(header, "Image", Drawing(), Vec2{64, 46});
    offer.Title = AddText(header, "Title", "", BodySize, LightColor, Fill);
    offer.Title->m_Style.IsBold = true;
    offer.BuyButton = AddButton(header, buyButtonName, "", Look::Plain, BuyButtonSize);
    offer.BuyButton->Caption()->m_Style.Size = SmallSize;
    offer.Description = AddText(row, "Description", "", SmallSize, MutedColor);
    return offer;
}
}
