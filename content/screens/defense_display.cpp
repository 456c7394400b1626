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
constexpr Vec2 WeaponSize{256, 128}, WeaponGap{10, 8};

Ref<Label> AddCounter(SceneObject& ground, const char* name, Hang side, float width)
{
    const auto text = AddText(ground, name, "", 24, Light, {side, {8, 0}, {width, CounterSize.y}}, TextAlign::Center);
    text->m_Style.IsBold = true;
    return text;
}

Button& AddWeaponButton(SceneObject& on, const WeaponShopItem& item)
{
    const auto button = AddButton(on, EnumName(item.Weapon), "", Look::Plain, {Hang::TopLeft, {}, WeaponSize});
    AddImage(button->Object(), "Image", ItemIcon(GetSoldItem(item.Weapon)), Margins(16, 8, 16, 72));
    const auto& name = Weapon::WeaponTable::Instance().Named(EnumName(item.Weapon)).m_WeaponName;
    const auto text = button->Caption();
    text->SetText(FormatText("{0}\n<color=#0075D2>{1} DP</color>", name, item.Cost));
    text->Get<Area>()->SetSpot({Hang::AlongBottom, {8, 8}, {0, 64}});
    return *button;
}

void AddWeaponShop(SceneObject& on)
{
    auto& panel = Offers::AddPanel(on, "WeaponShop");
    const auto shop = on.Add<WaveDefenseShop::WeaponShopManager>();
    shop->m_WeaponShop = panel;
    auto& head = AddRow(panel, "Head", 48);
    shop->m_Title = AddText(head, "Title", "", LabelSize, Light, Spot());
    shop->m_AvailablePointsText = AddText(head, "Points", "", BodySize, Muted, Spot(), TextAlign::Right);
    auto& rack = Offers::AddList(panel, "Weapons");
    auto& grid = rack.AddChild("Grid");
    grid.Add<Area>(Spot(Hang::AlongTop, {}, {}))->SetFit(Fit::Height);
    grid.Add<GridLayout>(WeaponSize, WeaponGap);
    shop->m_WeaponContainer = grid;
    shop->m_AddWeaponButton = [&grid](const WeaponShopItem& item) -> Button& { return AddWeaponButton(grid, item); };
    shop->m_ShowSelected = Select;
    auto& buttons = AddRow(panel, "Buttons");
    shop->m_ExitButton = AddButton(buttons, "ExitButton", "");
    shop->m_PurchaseButton = AddButton(buttons, "PurchaseButton", "", Look::Primary);
}
}

std::pair<Ref<Label>, Ref<Label>> AddDefenseCounters(SceneBuilder& scene)
{
    auto& ground = AddGround(RightColumn(scene), "Defense", CounterSize);
    return {AddCounter(ground, "Wave", Hang::Left, WaveWidth), AddCounter(ground, "Points", Hang::Right, PointsWidth)};
}

Ref<Label> AddWaveCounter(SceneBuilder& scene)
{
    return AddCounter(AddGround(RightColumn(scene), "WaveCounter", CounterSize), "Wave", Hang::Middle, PointsWidth);
}

void AddErrorLine(SceneBuilder& scene)
{
    auto& screen = scene.Add("ErrorLine");
    screen.Add<ScreenLayer>();
    AddOutlined(screen, "Text", LabelSize, Bad, {Hang::Bottom, {0, 236}, {900, 40}})->Object().Add<ErrorLine>();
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
