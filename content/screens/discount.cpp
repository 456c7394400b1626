#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/key_navigation.h"
#include "game/frame/language_manager.h"
#include "game/progression/item_discount_view.h"

namespace Korvane {
using namespace Style;

/// Adds the popup that offers an item at a reduced price for a limited time. `ItemDiscountView` chooses the item.
void AddItemDiscountView(SceneObject& parent)
{
    const auto view = AddView<View::ItemDiscountView>(parent, "ItemDiscountView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 860);
    const auto& texts = LanguageManager::Data();
    auto& header = AddRow(panel, "Head", 56);
    AddText(header, "Title", &texts.itemDiscountView.limitedSale, TitleSize, LightColor, Fill);
    auto& rate = AddArea(header, "Rate", Vec2{132, 56});
    constexpr float cornerRadius = 12;
    rate.Add<Image>(AccentColor, cornerRadius);
    view->m_DiscountedRateText = AddText(rate, "Text", "", 32, DarkColor, Margins(4, 0), TextAlign::Center);

    auto& picture = AddArea(panel, "Stage", FullWidth(300));
    picture.Add<Image>(PictureColor, CornerRadius);
    view->m_EquipmentGlowImage = AddImage(picture, "Glow", Drawing(), Margins(8));
    view->m_EquipmentImage = AddImage(picture, "Picture", Drawing(), Margins(80, 40));

    auto& nameAndPrice = AddRow(panel, "Words", 48);
    view->m_EquipmentName = AddText(nameAndPrice, "Name", "", 32, LightColor, Fill);
    view->m_OriginalCostText = AddText(nameAndPrice, "OriginalCost", "", LabelSize, MutedColor, Vec2{240, 48}, TextAlign::Right);
    view->m_CashText = AddText(panel, "Balance", "", BodySize, MutedColor);
    auto& buttons = AddRow(panel, "Buttons", 80);
    const auto exitButton = AddButton(buttons, "DiscountExitButton", &texts.common.close, Look::Quiet);
    exitButton->OnClick().Add(view.Get(), &View::ViewBase::Escape);
    view->m_BuyButton = AddButton(buttons, "DiscountBuyButton", "", Look::Primary);
    // The Return key presses other `Primary` buttons. It mustn't press this one: the offer appears by itself, while the player may be using
    // the key for another screen.
    view->m_BuyButton->Object().Get<DefaultControl>()->Remove();
}
}
