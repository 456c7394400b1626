#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/key_walk.h"
#include "game/frame/language_manager.h"
#include "game/progression/item_discount_view.h"

namespace Korvane {
using namespace Style;

void AddItemDiscountView(SceneObject& on)
{
    const auto view = AddView<View::ItemDiscountView>(on, "ItemDiscountView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 860);
    const auto& texts = LanguageManager::Data();
    AddText(panel, "Title", &texts.itemDiscountView.limitedSale, TitleSize);
    auto& stage = AddArea(panel, "Stage", {Hang::AlongTop, {}, {0, 300}});
    stage.Add<Image>(Display, Corner);
    view->m_EquipmentGlowImage = AddImage(stage, "Glow", Drawing(), Margins(8));
    view->m_EquipmentImage = AddImage(stage, "Picture", Drawing(), Margins(80, 40));
    auto& rate = AddArea(stage, "Rate", {Hang::TopRight, {16, 16}, {132, 56}});
    rate.Add<Image>(Accent, 12.0f);
    view->m_DiscountedRateText = AddText(rate, "Text", "", 32, Ink, Margins(4, 0), TextAlign::Center);

    auto& words = AddRow(panel, "Words", 48);
    view->m_EquipmentName = AddText(words, "Name", "", 32, Light, Spot());
    view->m_OriginalCostText = AddText(words, "OriginalCost", "", LabelSize, Muted, Vec2{240, 48}, TextAlign::Right);
    view->m_CashText = AddText(panel, "Balance", "", BodySize, Muted);
    auto& buttons = AddRow(panel, "Buttons", 80);
    AddButton(buttons, "DiscountExitButton", &texts.common.close, Look::Quiet)->OnClick().Add(view.Get(), &View::ViewBase::Escape);
    view->m_BuyButton = AddButton(buttons, "DiscountBuyButton", "", Look::Primary);
    view->m_BuyButton->Object().Get<FirstChoice>()->Remove();    // a Return may be meant for what was there before the offer
}
}
