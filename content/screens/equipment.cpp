#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/perk_badges.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/core/enum_name.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/key_walk.h"
#include "engine/interface/list_layout.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/perk_badges.h"
#include "game/menus/soldier_place.h"
#include "game/progression/equipment_confirm_panel.h"
#include "game/progression/equipment_select_panel.h"
#include "game/progression/equipment_tutorial.h"
#include "game/progression/equipment_view.h"
#include "game/progression/perk_tier_panel.h"
#include "game/progression/weapon_upgrade_panel.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data().equipmentView;
constexpr float Side = PageSide, Above = TopBarHeight + 24, Below = 24;
constexpr float PerksWidth = 560, LoadoutWidth = 800;
constexpr float ItemsWidth = 760, ItemWidth = 600;    // the list, and what is chosen there
constexpr float ItemHeight = 200;                     // of a card in the list
constexpr float HeadHeight = PageHeadHeight, WeaponHeight = 184, GearHeight = 108;
constexpr float WeaponWidth = 500;    // beside its gadgets
constexpr float TutorialWidth = 360, TutorialMiddle = (PerksWidth - LoadoutWidth) / 2;

SceneObject& AddColumn(SceneObject& on, const char* name, Hang side, float width)
{
    AddShade(on, side, width + Side);
    auto& sheet = AddArea(on, name, {side, {}, {width + 2 * Side, 0}});
    auto& column = AddArea(sheet, "Column", Margins(Side, Above, Side, Below));
    column.Add<ListLayout>(ListLayout::Direction::Down, Gap);
    return column;
}

void AddPerks(SceneObject& on, EquipmentView& view)
{
    auto& column = AddColumn(on, "Perks", Hang::AlongLeft, PerksWidth);
    auto& head = AddPageHead(column, HeadHeight);
    AddButton(head, "BackButton", &Texts.back, Look::Plain, Vec2{180, HeadHeight})->OnClick().Add(&view, &ViewBase::Escape);
    AddText(head, "Title", &Texts.equipment, TitleSize, Light, Margins(8, 0));

    auto& grid = column.AddChild("Grid");
    view.m_PerkBadges = AddPerkBadges(grid, PerkBadgeSize::Small);

    auto& info = AddArea(column, "Info", Spot());
    view.m_SelectedPerkImage = AddImage(info, "Icon", Drawing(), {Hang::TopRight, {0, 4}, {72, 72}});
    view.m_SelectedPerkInfoText = AddText(AddList(info, "Lines", Margins(0, 4, 0, 0)), "Text", "", SmallSize);    // some have many

    view.m_TierPanel = on.Add<PerkTierPanel>();
    const auto& tiers = LanguageManager::Data().Tier;
    // In the two cells after the last perk.
    view.m_TierPanel->m_TierUpButton = AddButton(grid, "TierUpButton", &tiers.TierUp, Look::Plain, Vec2{});
    view.m_TierPanel->m_TierUpButton->Caption()->SetTint(Tier);    // the accent is for the way into the match
    view.m_TierPanel->m_ShowTierBonusButton = AddButton(grid, "ShowTierBonusButton", &tiers.ShowTierBonus, Look::Plain, Vec2{});
}

// The loadout.

EquipmentView::Slot AddWeapon(SceneObject& row, const char* name, Ref<Button>& upgrade, EquipmentView& view)
{
    EquipmentView::Slot slot;
    slot.SlotButton = AddButton(row, name, "", Look::Plain, Vec2{WeaponWidth, WeaponHeight});
    auto& object = slot.SlotButton->Object();
    slot.SlotButton->Background()->SetTint(Display);
    slot.IconImage = AddImage(object, "IconImage", Drawing(), Margins(36, 44, 36, 14));
    slot.ItemText = slot.SlotButton->Caption();
    slot.ItemText->m_Style.Align = TextAlign::Left;
    slot.ItemText->Get<Area>()->SetSpot({Hang::AlongTop, {20, 8}, {0, 36}});

    upgrade = AddButton(object, std::string(name) + "Upgrade", &Texts.upgrade, Look::Quiet, {Hang::BottomRight, {12, 12}, {130, 44}});
    upgrade->Caption()->m_Style.Size = SmallSize;

    auto& blocked = AddArea(object, "Blocked", Spot());
    blocked.Add<Image>(Ink.WithAlpha(0.88f), Corner);
    AddText(blocked, "Text", &Texts.notAvailableInGunGameMode, BodySize, Light, Margins(24, 0), TextAlign::Center);
    view.m_WeaponsBlocked.emplace_back(blocked);
    return slot;
}

EquipmentView::Slot AddWeaponGadget(SceneObject& list, const std::string& name)
{
    EquipmentView::Slot slot;
    slot.SlotButton = AddButton(list, name, "", Look::Plain, {Hang::AlongTop, {}, {0, (WeaponHeight - 3 * 8) / 4}});
    slot.IconImage = AddImage(slot.SlotButton->Object(), "IconImage", Drawing(), {Hang::Left, {10, 0}, {30, 30}});
    slot.ItemText = slot.SlotButton->Caption();
    slot.ItemText->m_Style.Align = TextAlign::Left;
    slot.ItemText->m_Style.Size = SmallSize;
    slot.ItemText->m_SmallestSize = 17;
    slot.ItemText->Get<Area>()->SetSpot(Margins(50, 0, 10, 0));
    return slot;
}

EquipmentView::Slot AddGear(SceneObject& grid, EquipmentSelectMode mode)
{
    EquipmentView::Slot slot;
    slot.SlotButton = AddButton(grid, EnumName(mode) + "Button", "", Look::Plain, Vec2{});
    auto& object = slot.SlotButton->Object();
    AddText(object, "Title", Loadout::GetSlot(mode).Title, SmallSize, Muted, {Hang::AlongTop, {14, 8}, {0, 24}})->m_SmallestSize = 17;
    slot.IconImage = AddImage(object, "IconImage", Drawing(), {Hang::BottomLeft, {12, 12}, {52, 52}});
    slot.ItemText = slot.SlotButton->Caption();
    slot.ItemText->m_Style.Align = TextAlign::Left;
    slot.ItemText->m_Style.Size = SmallSize;
    slot.ItemText->Get<Area>()->SetSpot(Margins(72, 36, 8, 8));
    return slot;
}

/// Their drawings keep room for the head or the back that wears them.
void ShowLarge(const EquipmentView::Slot& worn)
{
    worn.SlotButton->Background()->SetTint(Display);    // many are dark
    worn.IconImage->m_IsWithoutFrame = true;
    worn.IconImage->Get<Area>()->SetSpot({Hang::BottomLeft, {4, 8}, {66, 64}});
}

void AddWeaponRow(SceneObject& column, EquipmentSelectMode weapon, Ref<Button>& upgrade, EquipmentView& view)
{
    const std::string name = EnumName(weapon);
    auto& row = AddRow(column, name + "Row", WeaponHeight);
    view.m_Slots[weapon] = AddWeapon(row, (name + "Button").c_str(), upgrade, view);
    auto& gadgets = AddArea(row, "Gadgets", Spot());
    gadgets.Add<ListLayout>(ListLayout::Direction::Down, 8.0f);
    for (int i = 1; i <= 4; ++i) {
        const auto mode = static_cast<EquipmentSelectMode>(static_cast<int>(weapon) + i);
        view.m_Slots[mode] = AddWeaponGadget(gadgets, EnumName(mode) + "Button");
    }
}

void AddLoadout(SceneObject& on, EquipmentView& view)
{
    using enum EquipmentSelectMode;
    auto& column = AddColumn(on, "Loadout", Hang::AlongRight, LoadoutWidth);
    auto& head = AddRow(column, "Head", HeadHeight);
    view.m_SwapWeaponsButton = AddButton(head, "SwapWeaponsButton", &Texts.swap);
    view.m_NextButton = AddButton(head, "NextButton", &Texts.next, Look::Primary);
    AddWeaponRow(column, PrimaryWeapon, view.m_PrimaryWeaponUpgradeButton, view);
    AddWeaponRow(column, SecondaryWeapon, view.m_SecondaryWeaponUpgradeButton, view);
    view.m_SecondaryWeaponPenaltyInfoText =
        AddText(column, "SecondaryWeaponPenaltyInfo", &Texts.SecondaryWeaponPenaltyInfo, SmallSize, Muted);

    auto& gear = AddGrid(column, "Gear", {0, GearHeight}, {8, 8}, 4);
    for (const auto mode : {Armor, Med, Grenade, Emotes, CharacterGadget1, CharacterGadget2, CharacterGadget3, CharacterGadget4, Hat, Back,
                            DedicatedEquipment})
        view.m_Slots[mode] = AddGear(gear, mode);
    ShowLarge(view.m_Slots[Hat]);
    ShowLarge(view.m_Slots[Back]);
}

// What a slot offers.

EquipmentSelectPanel::Card AddItemCard(SceneObject& on, const std::string& name, const std::string* badge)
{
    EquipmentSelectPanel::Card card;
    card.ItemButton = AddButton(on, name, "", Look::Plain, Vec2{});
    card.ItemButton->Background()->SetTint(Display);
    auto& object = card.ItemButton->Object();
    card.Picture = AddImage(object, "Picture", Drawing(), Margins(24, 12, 24, 72));
    constexpr float PriceWidth = 128, LinesHeight = 56;    // below the picture
    card.Name = card.ItemButton->Caption();
    card.Name->m_Style.Size = BodySize;
    card.Name->m_Style.Align = TextAlign::Left;
    card.Name->m_SmallestSize = 17;
    card.Name->Get<Area>()->SetSpot(Margins(16, ItemHeight - LinesHeight - 10, PriceWidth + 20, 10));
    if (badge)
        AddText(object, "Badge", badge, SmallSize, Accent, {Hang::TopLeft, {12, 8}, {90, 24}})->m_Style.IsBold = true;
    auto& locked = object.AddChild("Locked");
    card.Locked = locked;
    locked.Add<Area>(Hang::BottomRight, Vec2{14, 10}, Vec2{PriceWidth, LinesHeight});
    card.UnlockText = AddText(locked, "UnlockText", "", SmallSize, Muted, Spot(), TextAlign::Right);
    card.UnlockText->m_SmallestSize = 17;
    return card;
}

SceneObject& AddItemGroup(SceneObject& rows, const std::string& title)
{
    if (!title.empty())
        AddText(rows, "Title", title, LabelSize, Muted);
    auto& grid = AddGrid(rows, "Group", {0, ItemHeight}, {12, 12}, 2);
    return grid;
}

Ref<EquipmentSelectPanel> AddSelectPanel(SceneObject& on)
{
    auto& sheet = AddArea(on, "SelectPanel", Spot());
    AddShade(sheet, Hang::AlongLeft, ItemsWidth + Side);
    sheet.Add<SoldierPlace>()->m_Taken = {ItemsWidth + Side, ItemWidth + Side};
    const auto panel = on.Add<EquipmentSelectPanel>();
    panel->m_Panel = sheet;
    auto& page = AddArea(sheet, "Page", PageColumn(ItemsWidth));
    auto& head = AddPageHead(page, HeadHeight);
    panel->m_ExitButton = AddButton(head, "SelectBackButton", &Texts.back, Look::Plain, Vec2{180, HeadHeight});
    panel->m_TitleText = AddText(head, "Title", "", TitleSize, Light, Margins(8, 0));
    panel->m_SearchButton = AddButton(head, "SearchButton", &Texts.Search, Look::Plain, Vec2{200, HeadHeight});
    panel->m_SearchCloseButton = AddButton(head, "SearchCloseButton", &Texts.CloseSearch, Look::Plain, Vec2{200, HeadHeight});
    auto& rows = AddList(page, "Items", Margins(0, HeadHeight + 24, 0, 0));
    panel->m_Groups = rows;
    panel->m_ScrollRect = rows.Parent()->Get<ScrollView>();
    panel->m_AddGroup = [&rows](const std::string& title) -> SceneObject& { return AddItemGroup(rows, title); };
    panel->m_AddCard = [&sheet](const std::string& name, const std::string* badge) { return AddItemCard(sheet, name, badge); };
    return panel;
}

Ref<EquipmentConfirmPanel> AddConfirmPanel(SceneObject& on)
{
    const auto panel = on.Add<EquipmentConfirmPanel>();
    auto& box = AddPanel(on, "ConfirmPanel", {Hang::TopRight, {Side, Above}, {ItemWidth, 0}});
    panel->m_Panel = box;
    auto& stage = AddArea(box, "Stage", {Hang::AlongTop, {}, {0, 220}});
    stage.Add<Image>(Display, Corner);
    panel->m_GlowImage = AddImage(stage, "Glow", Drawing(), Margins(8));
    panel->m_Picture = AddImage(stage, "Picture", Drawing(), Margins(50, 30));
    const auto isNew = AddText(stage, "New", &Texts.New, BodySize, Accent, {Hang::TopLeft, {20, 12}, {120, 30}});
    isNew->m_Style.IsBold = true;
    panel->m_NewIndicator = isNew->Object();
    panel->m_NameText = AddText(box, "Name", "", TitleSize);
    panel->m_CategoryText = AddText(box, "Category", "", BodySize, Muted);
    panel->m_DescriptionText = AddText(box, "Description", "", BodySize);
    panel->m_StatsText = AddText(box, "Stats", "", BodySize, Muted);
    auto& buttons = AddRow(box, "Buttons", 72);
    panel->m_ExitButton = AddButton(buttons, "ConfirmBackButton", &Texts.back, Look::Quiet);
    panel->m_OpenUpgradesButton = AddButton(buttons, "OpenUpgradesButton", &Texts.upgrade);
    panel->m_BuyWithGoldButton = AddPriceButton(buttons, "BuyWithGoldButton", Gold);
    panel->m_EquipButton = AddButton(buttons, "EquipButton", &Texts.equip, Look::Primary);
    panel->m_BuyWithCashButton = AddPriceButton(buttons, "BuyWithCashButton", Cash);    // in its place: a click too many only puts it on
    panel->m_BuyWithCashButton->Object().Add<FirstChoice>();
    return panel;
}

Ref<WeaponUpgradePanel> AddWeaponUpgradePanel(SceneObject& on)
{
    const auto panel = on.Add<WeaponUpgradePanel>();
    auto& box = AddPopup(on, "WeaponUpgradePanel", {1180, 0});
    box.Get<Area>()->SetSpot({Hang::Middle, {0, -30}, {1180, 0}});
    panel->m_Panel = box.Parent();
    panel->m_TitleText = AddText(box, "Title", "", TitleSize);
    auto& halves = AddRow(box, "Halves", 620);
    auto& left = AddArea(halves, "Weapon", Spot());
    left.Add<ListLayout>(ListLayout::Direction::Down, Gap);
    auto& stage = AddArea(left, "Stage", {Hang::AlongTop, {}, {0, 220}});
    stage.Add<Image>(Display, Corner);
    panel->m_Picture = AddImage(stage, "Picture", Drawing(), Margins(40, 24));
    panel->m_StatsText = AddText(left, "Stats", "", BodySize, Muted);
    auto& rows = AddArea(halves, "Upgrades", Spot());
    rows.Add<ListLayout>(ListLayout::Direction::Down, 8.0f);
    panel->m_Rows = rows;
    panel->m_AddRow = [](SceneObject& list) {
        auto& line = AddRow(list, "Upgrade", 66);
        WeaponUpgradePanel::Row row;
        row.UpgradeText = AddText(line, "UpgradeText", "", BodySize, Light, Spot());
        row.BuyButton = AddButton(line, "BuyUpgradeButton", "", Look::Plain, Vec2{180, 60});
        return row;
    };
    panel->m_ShowPrice = [](Button& button, const Price& price) {
        button.Caption()->SetText(price.Text());
        button.Caption()->SetTint(price.IsGold ? Gold : Cash);
    };
    panel->m_CloseButton = AddButton(box, "UpgradeCloseButton", &Texts.back, Look::Quiet);
    return panel;
}

void AddTierPanel(SceneObject& on, PerkTierPanel& panel)
{
    auto& box = AddPopup(on, "TierPanel", {760, 0});
    panel.m_Panel = box.Parent();
    panel.m_TitleText = AddText(box, "Title", "", TitleSize, Light, TextAlign::Center);
    panel.m_TierUpAnimator = box.Add<Animator>("tier");
    panel.m_PerkIcon = AddImage(box, "Icon", Drawing(), {Hang::AlongTop, {}, {0, 120}});
    panel.m_TierText = AddText(box, "Tier", "", TitleSize, Tier, TextAlign::Center);
    panel.m_BonusText = AddText(box, "Bonus", "", 24);
    panel.m_InfoText = AddText(box, "Info", "", BodySize, Muted);
    panel.m_ConfirmButton = AddButton(box, "TierConfirmButton", "", Look::Primary);
    panel.m_CloseButton = AddButton(box, "TierCloseButton", &LanguageManager::Data().common.close, Look::Quiet);
}

/// Darkens the screen, but for what the tutorial speaks of.
class Spotlight : public Component, public Visual {
public:
    std::vector<Ref<SceneObject>> m_Lit;

private:
    bool StopsTouches() const override { return true; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        constexpr float Gap = 8;
        Rect lit{area.Max, area.Min};
        for (const auto& control : m_Lit) {
            const Vec2 middle = Object().ToLocal(control->Position()), half = control->Get<Area>()->Size() / 2 + Vec2{Gap, Gap};
            lit = lit.Joined({middle - half, middle + half});
        }
        const Color dark = Ink.WithAlpha(0.7f) * tint;
        canvas.Box({area.Min, {lit.Min.x, area.Max.y}}, 0, dark);
        canvas.Box({{lit.Max.x, area.Min.y}, area.Max}, 0, dark);
        canvas.Box({{lit.Min.x, area.Min.y}, {lit.Max.x, lit.Min.y}}, 0, dark);
        canvas.Box({{lit.Min.x, lit.Max.y}, {lit.Max.x, area.Max.y}}, 0, dark);
        canvas.Frame(lit, Corner, 3, Accent * tint);
    }
};

Ref<EquipmentTutorial> AddTutorial(SceneObject& on, const EquipmentView& view)
{
    auto& veil = AddArea(on, "Tutorial", Spot());
    const auto light = veil.Add<Spotlight>();
    auto& box = AddPanel(veil, "Box", {Hang::Middle, {}, {TutorialWidth, 0}});
    box.Get<Image>()->m_BorderTint = Accent;
    const auto tutorial = on.Add<EquipmentTutorial>();
    tutorial->m_Container = veil;
    tutorial->m_InfoText = AddText(box, "Info", "", 24);
    tutorial->m_NextButton = AddButton(box, "TutorialNextButton", "", Look::Primary);
    using enum EquipmentSelectMode;
    const auto slots = [&](EquipmentSelectMode first, EquipmentSelectMode last) {
        return std::vector<Ref<SceneObject>>{view.m_Slots.at(first).SlotButton->Object(), view.m_Slots.at(last).SlotButton->Object()};
    };
    struct Page {
        float Height;    // of the box, between the two columns
        std::vector<Ref<SceneObject>> Lit;
    };
    const std::vector<Page> pages = {{240, {view.m_PerkBadges->Object()}},
                                     {-240, {view.m_SelectedPerkImage->Object().Parent()}},
                                     {250, slots(PrimaryWeapon, PrimaryWeaponGadget4)},
                                     {50, slots(SecondaryWeapon, SecondaryWeaponGadget4)},
                                     {330, {view.m_SwapWeaponsButton->Object()}},
                                     {-120, slots(Armor, Grenade)},
                                     {-220, slots(CharacterGadget1, CharacterGadget4)}};
    tutorial->m_PointAt = [&box, light, pages](size_t page) {
        box.Get<Area>()->SetSpot({Hang::Middle, {TutorialMiddle, pages[page].Height}, {TutorialWidth, 0}});
        light->m_Lit = pages[page].Lit;
    };
    return tutorial;
}
}

void AddEquipmentView(SceneObject& on, Ref<PreviewCharacter> soldier)
{
    const auto view = AddView<EquipmentView>(on, "EquipmentView");
    auto& controls = *view->m_ViewObject;
    view->m_PreviewCharacter = soldier;
    auto& columns = AddArea(controls, "Columns", Spot());
    constexpr float Barrel = 80;    // he stands so much further from where his weapon points
    columns.Add<SoldierPlace>()->m_Taken = {PerksWidth + 2 * Side, LoadoutWidth + 2 * Side + Barrel};
    AddPerks(columns, *view);
    AddLoadout(columns, *view);
    view->m_SelectPanel = AddSelectPanel(controls);
    view->m_SelectPanel->m_Behind = columns;
    view->m_ConfirmPanel = AddConfirmPanel(controls);
    view->m_WeaponUpgradePanel = AddWeaponUpgradePanel(controls);
    AddTierPanel(controls, *view->m_TierPanel);
    view->m_Tutorial = AddTutorial(controls, *view);
}
}
