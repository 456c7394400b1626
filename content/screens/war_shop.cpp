#include "content/screens/war_shop.h"

#include "content/screens/defense_display.h"
#include "content/screens/offers.h"
#include "engine/interface/key_map.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/capture/war_shop_manager.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float HeaderHeight = 52, CategoryHeight = 44;

/// Adds the button that opens the shop. It also shows how many strategy points the player has. The Tab key presses it.
void AddOpenButton(SceneObject& parent, WarShopManager& shop)
{
    const auto button = AddButton(parent, "OpenWarShopButton", "", Look::Plain, {Anchor::TopLeft, {380, 28}, {244, 84}});
    const Drawing icon("icons/war_shop/hmgvairdrop");    // the icon of one of the offers
    AddImage(button->Object(), "Icon", icon, {Anchor::Left, {12, 0}, {56, 56}});
    const auto addText = [&](const char* name, float size, float top) {
        const auto text = AddText(button->Object(), name, "", size, LightColor, {Anchor::TopLeft, {80, top}, {156, 30}});
        text->m_Style.IsBold = true;
        text->m_MinSize = 14;    // a long text shrinks down to this size
        return text;
    };
    constexpr Vec2 overLowerEdge{0, -14};
    AddKeyCap(button->Object(), Key::Tab, Anchor::Bottom, overLowerEdge);
    parent.Add<KeyMap>()->MapPress(Key::Tab, button->Object());
    shop.m_OpenWarShopButton = button;
    shop.m_OpenWarShopText = addText("OpenWarShop", BodySize, 12);
    shop.m_StrategyPointText = addText("StrategyPoint", SmallSize, 42);
}

void AddHeader(SceneObject& panel, WarShopManager& shop)
{
    auto& header = AddRow(panel, "Head", HeaderHeight);
    shop.m_TitleText = AddText(header, "Title", "", LabelSize, LightColor, Fill);
    shop.m_TitleText->m_MinSize = SmallSize;
    shop.m_AvailableSPText = AddText(header, "AvailableSP", "", SmallSize, MutedColor, Fill, TextAlign::Right);
    shop.m_CloseWarShopButton = AddButton(header, "CloseButton", "", Look::Plain, AreaPlacement(Vec2{130, HeaderHeight}));
}

/// Adds a button for each category of offers. The button of the category that the list shows gets a filled background.
void AddCategories(SceneObject& panel, WarShopManager& shop)
{
    constexpr int CategoriesPerRow = 3;
    auto& grid = AddGrid(panel, "Categories", {EqualColumnWidth, CategoryHeight}, {8, 8}, CategoriesPerRow);
    for (const auto category : {WarShopCategory::FireSupport, WarShopCategory::Vehicle, WarShopCategory::Strategy, WarShopCategory::Player,
                                WarShopCategory::Resupply}) {
        const auto button = AddButton(grid, EnumName(category), "", Look::Quiet);
        button->Background()->m_BorderWidth = 0;
        button->Caption()->m_Style.Size = BodySize;
        shop.m_CategoryButtons.emplace_back(category, button);
    }
    shop.m_SetHighlighted = [](Button& button, bool isActive) {
        constexpr Color white;
        button.Background()->SetTint(isActive ? white : white.WithAlpha(0));
        button.Caption()->SetTint(isActive ? Color::Hex(0x444444) : LightColor);
    };
}

WarShopManager::ItemRow AddItemRow(SceneObject& list, WarShopItem item)
{
    const auto offer = Offers::AddOffer(list, EnumName(item));
    const auto effects = AddText(*offer.Object, "Effects", "", SmallSize);
    return {offer.Picture, offer.Title, offer.Description, effects, offer.BuyButton};
}
}

void AddWarShop(SceneBuilder& scene)
{
    auto& screen = scene.Add("WarShop");
    screen.Add<ScreenLayer>();
    auto& shop = *screen.Add<WarShopManager>();
    AddOpenButton(screen, shop);

    auto& panel = Offers::AddShopPanel(screen, "Panel");
    shop.m_WarShopPanel = panel;
    AddHeader(panel, shop);
    AddCategories(panel, shop);
    auto& rows = Offers::AddShopList(panel, "Items");
    shop.m_ShopItemContainer = rows;
    shop.m_ShopItemScrollRect = ScrollViewOf(rows);
    shop.m_AddItemRow = [&rows](WarShopItem item) { return AddItemRow(rows, item); };
    shop.m_ShowAffordable = Offers::ShowAffordable;
    constexpr float besidePanel = Offers::PanelRight / 2;    // in the middle of the space to the right of the panel
    AddErrorLine(scene, besidePanel);
}
}
