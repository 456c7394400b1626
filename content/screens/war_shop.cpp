#include "content/screens/war_shop.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/capture/war_shop_manager.h"

using namespace Korvane;
using namespace Style;

namespace {
constexpr Vec2 PanelSize{1092, 944};
constexpr float RowHeight = 116, PictureSize = 92, TextStart = 128, PriceWidth = 156;
constexpr float CategoryHeight = 56;

void AddOpenButton(SceneObject& on, WarShopManager& shop)
{
    const auto button = AddButton(on, "OpenWarShopButton", "", Look::Plain, {Hang::TopLeft, {380, 28}, {244, 84}});
    AddImage(button->Object(), "Icon", Drawing("icons/war_shop/hmgvairdrop"), {Hang::Left, {12, 0}, {56, 56}});
    const auto add = [&](const char* name, float size, float below) {
        const auto text = AddText(button->Object(), name, "", size, Light, {Hang::TopLeft, {80, below}, {156, 30}});
        text->m_Style.IsBold = true;
        text->m_SmallestSize = 14;
        return text;
    };
    shop.m_OpenWarShopButton = button;
    shop.m_OpenWarShopText = add("OpenWarShop", BodySize, 12);
    shop.m_StrategyPointText = add("StrategyPoint", SmallSize, 42);
}

void AddHead(SceneObject& panel, WarShopManager& shop)
{
    auto& head = AddRow(panel, "Head", 52);
    shop.m_TitleText = AddText(head, "Title", "", 34, Light, Spot());
    shop.m_AvailableSPText = AddText(head, "AvailableSP", "", 24, Muted, Spot());
    shop.m_AvailableSPText->m_Style.Align = TextAlign::Right;
    shop.m_CloseWarShopButton = AddButton(head, "CloseButton", "", Look::Plain, Spot(Vec2{150, 52}));
}

void AddCategories(SceneObject& panel, WarShopManager& shop)
{
    auto& row = AddRow(panel, "Categories", CategoryHeight);
    for (const auto category : {WarShopCategory::FireSupport, WarShopCategory::Vehicle, WarShopCategory::Strategy, WarShopCategory::Player,
                                WarShopCategory::Resupply}) {
        const auto button = AddButton(row, EnumName(category), "", Look::Quiet);
        button->Background()->m_BorderWidth = 0;
        shop.m_CategoryButtons.emplace_back(category, button);
    }
    shop.m_ShowActiveCategory = [](Button& button, bool isActive) {
        button.Background()->SetTint(isActive ? Color{} : Color{1, 1, 1, 0});
        button.Caption()->SetTint(isActive ? Color::Hex(0x444444) : Light);
    };
}

WarShopManager::ItemRow AddItemRow(SceneObject& on, WarShopItem sold)
{
    auto& row = on.AddChild("Item");
    row.Add<Area>(Spot{Hang::AlongTop, {}, {0, RowHeight}});
    const auto ground = row.Add<Image>(Ink.WithAlpha(0.6f), Corner);
    ground->m_BorderTint = Edge;
    ground->m_BorderWidth = 2;
    const auto add = [&](const char* name, float size, Color tint, float below, float height) {
        const auto text = AddText(row, name, "", size, tint, {Hang::AlongTop, {}, {}});
        text->Get<Area>()->SetSpot(Spot(Margins(TextStart, below, PriceWidth + 24, RowHeight - below - height)));
        return text;
    };
    WarShopManager::ItemRow item;
    item.Picture = AddImage(row, "Image", Drawing(), {Hang::Left, {12, 0}, {PictureSize, PictureSize}});
    item.Title = add("Title", 24, Light, 4, 32);
    item.Title->m_Style.IsBold = true;
    item.Description = add("Description", 17, Muted, 36, 24);
    item.Description->m_SmallestSize = 13;
    item.Effects = add("Effects", 17, Light, 61, 50);
    item.Effects->m_Style.IsBold = true;
    item.Effects->m_StartsAtTop = true;
    item.BuyButton = AddButton(row, EnumName(sold), "", Look::Plain, {Hang::Right, {14, 0}, {PriceWidth, 56}});
    return item;
}

void ShowAffordable(Button& button, bool isAffordable)
{
    button.Background()->SetTint(isAffordable ? Accent : Panel);
    button.Caption()->SetTint(isAffordable ? Ink : Bad);
}

void AddErrorPanel(SceneObject& on, WarShopManager& shop)
{
    auto& panel = AddPanel(on, "ErrorPanel", {Hang::Middle, {}, {680, 0}});
    shop.m_ErrorPanel = panel;
    shop.m_ErrorText = AddText(panel, "Text", "", 24);
    shop.m_ErrorText->m_Style.Align = TextAlign::Center;
    shop.m_CloseErrorButton = AddButton(panel, "CloseButton", "", Look::Primary);
}
}

void AddWarShop(SceneBuilder& scene)
{
    auto& screen = scene.Add("WarShop");
    screen.Add<ScreenLayer>();
    auto& shop = *screen.Add<WarShopManager>();
    AddOpenButton(screen, shop);

    auto& panel = AddPanel(screen, "Panel", {Hang::TopRight, {28, 108}, PanelSize});
    shop.m_WarShopPanel = panel;
    AddHead(panel, shop);
    AddCategories(panel, shop);
    auto& rows = AddList(panel, "Items", {Hang::AlongTop, {}, {0, PanelSize.y - 192}});
    shop.m_ShopItemContainer = rows;
    shop.m_ShopItemScrollRect = rows.Parent()->Get<ScrollView>();
    shop.m_AddItemRow = [&rows](WarShopItem sold) { return AddItemRow(rows, sold); };
    shop.m_ShowAffordable = ShowAffordable;
    AddErrorPanel(screen, shop);
}
