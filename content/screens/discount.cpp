#include "content/screens/discount.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "game/progression/item_discount_view.h"

using namespace Style;

Ref<Korvane::View::ItemDiscountView> AddItemDiscountView(SceneObject& on)
{
    const auto view = AddView<Korvane::View::ItemDiscountView>(on, "ItemDiscountView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 860);
    view->m_LimitedOfferText = AddText(panel, "Title", "", TitleSize);
    auto& stage = panel.AddChild("Stage");
    stage.Add<Area>(Hang::AlongTop, Vec2{}, Vec2{0, 300});
    stage.Add<Image>(Display, Corner);
    view->m_EquipmentGlowImage = AddImage(stage, "Glow", Drawing(), Margins(8));
    view->m_EquipmentImage = AddImage(stage, "Picture", Drawing(), Margins(80, 40));
    auto& rate = stage.AddChild("Rate");
    rate.Add<Area>(Hang::TopRight, Vec2{16, 16}, Vec2{132, 56});
    rate.Add<Image>(Accent, 12.0f);
    view->m_DiscountedRateText = AddText(rate, "Text", "", 32, Ink, Margins(4, 0));
    view->m_DiscountedRateText->m_Style.Align = TextAlign::Center;

    auto& words = AddRow(panel, "Words", 48);
    view->m_EquipmentName = AddText(words, "Name", "", 32, Light, Spot());
    view->m_OriginalCostText = AddText(words, "OriginalCost", "", LabelSize, Muted, Vec2{240, 48});
    view->m_OriginalCostText->m_Style.Align = TextAlign::Right;
    view->m_CashText = AddText(panel, "Balance", "", BodySize, Muted);
    auto& buttons = AddRow(panel, "Buttons", 80);
    view->m_ExitButton = AddButton(buttons, "DiscountExitButton", "", Look::Quiet);
    view->m_BuyButton = AddButton(buttons, "DiscountBuyButton", "", Look::Primary);
    return view;
}
