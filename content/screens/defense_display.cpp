#include "content/screens/defense_display.h"

#include "content/screens/battle_display.h"
#include "content/screens/offers.h"
#include "content/screens/style.h"
#include "engine/core/text_format.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/screen_layer.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/defense/weapon_shop.h"
#include "game/modes/framework/error_line.h"
#include "game/weapons/weapon_table.h"

namespace Korvane {
using namespace Style;
using WaveDefenseShop::WeaponShopItem;

namespace {
constexpr Vec2 CounterSize{400, 48};
constexpr float WaveWidth = 140, PointsWidth = 240;
constexpr Vec2 WeaponButtonSize{256, 128}, WeaponButtonGap{10, 8};

Ref<Label> AddCounter(SceneObject& panel, const char* name, Anchor side, float width)
{
    const auto text = AddText(panel, name, "", 24, LightColor, {side, {8, 0}, {width, CounterSize.y}}, TextAlign::Center);
    text->m_Style.IsBold = true;
    return text;
}

/// Adds the button of a weapon in the shop, with its picture, its name and its price in defense points (DP).
Button& AddWeaponButton(SceneObject& parent, const WeaponShopItem& item)
{
    const auto button = AddButton(parent, EnumName(item.Weapon), "", Look::Plain, {Anchor::TopLeft, {}, WeaponButtonSize});
    AddImage(button->Object(), "Image", ItemIcon(GetSoldItem(item.Weapon)), Margins(16, 8, 16, 72));
    const auto& name = Weapon::WeaponTable::Instance().Named(EnumName(item.Weapon)).m_WeaponName;
    const auto text = button->Caption();
    text->SetText(FormatText("{0}\n<color=#0075D2>{1} DP</color>", name, item.Cost));
    text->Get<Area>()->SetPlacement({Anchor::AlongBottom, {8, 8}, {Stretched, 64}});
    return *button;
}

/// Adds the panel in which the player buys weapons for defense points.
void AddWeaponShop(SceneObject& parent)
{
    auto& panel = Offers::AddShopPanel(parent, "WeaponShop");
    const auto shop = parent.Add<WaveDefenseShop::WeaponShopManager>();
    shop->m_WeaponShop = panel;
    auto& header = AddRow(panel, "Head", 48);
    shop->m_Title = AddText(header, "Title", "", LabelSize, LightColor, Fill);
    shop->m_AvailablePointsText = AddText(header, "Points", "", BodySize, MutedColor, Fill, TextAlign::Right);
    auto& list = Offers::AddShopList(panel, "Weapons");
    auto& grid = list.AddChild("Grid");
    grid.Add<Area>(FullWidth())->SetFit(Fit::Height);
    grid.Add<GridLayout>(WeaponButtonSize, WeaponButtonGap);
    shop->m_WeaponContainer = grid;
    shop->m_CreateWeaponButton = [&grid](const WeaponShopItem& item) -> Button& { return AddWeaponButton(grid, item); };
    shop->m_SetHighlighted = SetHighlighted;    // marks the chosen weapon
    auto& buttons = AddRow(panel, "Buttons");
    shop->m_ExitButton = AddButton(buttons, "ExitButton", "");
    shop->m_PurchaseButton = AddButton(buttons, "PurchaseButton", "", Look::Primary);
}
}

std::pair<Ref<Label>, Ref<Label>> AddDefenseCounters(SceneBuilder& scene)
{
    auto& panel = AddBattlePanel(RightColumn(scene), "Defense", CounterSize);
    return {AddCounter(panel, "Wave", Anchor::Left, WaveWidth), AddCounter(panel, "Points", Anchor::Right, PointsWidth)};
}

Ref<Label> AddWaveCounter(SceneBuilder& scene)
{
    auto& panel = AddBattlePanel(RightColumn(scene), "WaveCounter", CounterSize);
    return AddCounter(panel, "Wave", Anchor::Middle, PointsWidth);
}

void AddErrorLine(SceneBuilder& scene, float offsetRight)
{
    auto& screen = scene.Add("ErrorLine");
    screen.Add<ScreenLayer>();
    const auto text = AddOutlinedText(screen, "Text", LabelSize, BadColor, {Anchor::Bottom, {offsetRight, 236}, {900, 40}});
    text->Object().Add<ErrorLine>();
}

void AddDefenseDisplay(SceneBuilder& scene, WaveDefense& mode)
{
    auto& screen = scene.Add("DefenseDisplay");
    screen.Add<ScreenLayer>();
    std::tie(mode.m_WaveText, mode.m_DefensePointsText) = AddDefenseCounters(scene);
    AddWeaponShop(screen);
    AddErrorLine(scene);
}
}
