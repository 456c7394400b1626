#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/perk_badges.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/core/enum_name.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/key_navigation.h"
#include "engine/interface/list_layout.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/perk_badges.h"
#include "game/menus/soldier_placement.h"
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
constexpr float TopMargin = TopBarHeight + 24, BottomMargin = 24;
constexpr float PerksWidth = 560, LoadoutWidth = 800;            // the columns at the left and right side of the screen
constexpr float ItemListWidth = 760, ConfirmPanelWidth = 600;    // the list of items for a slot, and the panel with the chosen item
constexpr float ItemCardHeight = 200;
constexpr float WeaponWidth = 500, WeaponHeight = 184;    // the slot of a weapon, without its gadgets
constexpr float GadgetGap = 8;                            // between the four gadgets of a weapon
constexpr float GearHeight = 108;
// `TutorialX` is the middle of the gap between the two columns, measured from the middle of the screen.
constexpr float TutorialWidth = 360, TutorialX = (PerksWidth - LoadoutWidth) / 2;

/// Adds a column with a dark background at one side of the screen.
SceneObject& AddSideColumn(SceneObject& parent, const char* name, Anchor side, float width)
{
    DarkenSide(parent, side, PageMargin + width);    // beyond this width, the background fades out
    auto& area = AddArea(parent, name, {side, {}, {PageMargin + width + PageMargin, Stretched}});
    auto& column = AddArea(area, "Column", Margins(PageMargin, TopMargin, PageMargin, BottomMargin));
    column.Add<ListLayout>(ListLayout::Direction::Down, Gap);
    return column;
}

/// Adds the column at the left: the perks, the text about the chosen perk, and the buttons for the tier of that perk.
void AddPerkColumn(SceneObject& parent, EquipmentView& view)
{
    auto& column = AddSideColumn(parent, "Perks", Anchor::AlongLeft, PerksWidth);
    auto& header = AddPageHeader(column, PageHeaderHeight);
    const auto backButton = AddButton(header, "BackButton", &Texts.back, Look::Plain, Vec2{180, PageHeaderHeight});
    backButton->OnClick().Add(&view, &ViewBase::Escape);
    AddText(header, "Title", &Texts.equipment, TitleSize, LightColor, Margins(8, 0));

    auto& grid = column.AddChild("Grid");
    view.m_PerkBadges = AddPerkBadges(grid, PerkBadgeSize::Small);

    auto& info = AddArea(column, "Info", Fill);
    view.m_SelectedPerkImage = AddImage(info, "Icon", Drawing(), {Anchor::TopRight, {0, 4}, {72, 72}});
    auto& lines = AddList(info, "Lines", Margins(0, 4, 0, 0));    // the texts of some perks are so long that they have to be scrolled
    view.m_SelectedPerkInfoText = AddText(lines, "Text", "", SmallSize);

    view.m_TierPanel = parent.Add<PerkTierPanel>();
    const auto& tiers = LanguageManager::Data().Tier;
    // These buttons are in the grid, after the last perk.
    view.m_TierPanel->m_TierUpButton = AddButton(grid, "TierUpButton", &tiers.TierUp, Look::Plain, AutoSize);
    view.m_TierPanel->m_TierUpButton->Caption()->SetTint(TierColor);
    view.m_TierPanel->m_ShowTierBonusButton = AddButton(grid, "ShowTierBonusButton", &tiers.ShowTierBonus, Look::Plain, AutoSize);
}

EquipmentView::Slot AddWeaponSlot(SceneObject& row, const std::string& name)
{
    EquipmentView::Slot slot;
    slot.SlotButton = AddButton(row, name, "", Look::Plain, Vec2{WeaponWidth, WeaponHeight});
    auto& object = slot.SlotButton->Object();
    slot.SlotButton->Background()->SetTint(PictureColor);
    slot.IconImage = AddImage(object, "IconImage", Drawing(), Margins(36, 44, 36, 14));
    slot.ItemText = slot.SlotButton->Caption();
    slot.ItemText->m_Style.Align = TextAlign::Left;
    slot.ItemText->Get<Area>()->SetPlacement({Anchor::AlongTop, {20, 8}, {Stretched, 36}});
    return slot;
}

Ref<Button> AddUpgradeButton(SceneObject& slot, const std::string& name)
{
    const auto button = AddButton(slot, name, &Texts.upgrade, Look::Quiet, {Anchor::BottomRight, {12, 12}, {130, 44}});
    button->Caption()->m_Style.Size = SmallSize;
    return button;
}

/// Adds the sheet that covers the slot of a weapon in modes in which the players can't choose their weapons.
SceneObject& AddWeaponCover(SceneObject& slot)
{
    auto& cover = AddArea(slot, "Blocked", Fill);
    cover.Add<Image>(DarkColor.WithAlpha(0.88f), CornerRadius);
    AddText(cover, "Text", &Texts.notAvailableInGunGameMode, BodySize, LightColor, Margins(24, 0), TextAlign::Center);
    return cover;
}

/// Adds the slot of a gadget beside its weapon.
EquipmentView::Slot AddGadgetSlot(SceneObject& list, const std::string& name)
{
    EquipmentView::Slot slot;
    constexpr float Height = (WeaponHeight - 3 * GadgetGap) / 4;    // four gadgets are as high as their weapon
    slot.SlotButton = AddButton(list, name, "", Look::Plain, FullWidth(Height));
    slot.IconImage = AddImage(slot.SlotButton->Object(), "IconImage", Drawing(), {Anchor::Left, {10, 0}, {30, 30}});
    slot.ItemText = slot.SlotButton->Caption();
    slot.ItemText->m_Style.Align = TextAlign::Left;
    slot.ItemText->m_Style.Size = SmallSize;
    slot.ItemText->m_MinSize = MinTextSize;
    slot.ItemText->Get<Area>()->SetPlacement(Margins(50, 0, 10, 0));
    return slot;
}

/// Adds the slot of an item that isn't part of a weapon, for example armor.
EquipmentView::Slot AddGearSlot(SceneObject& grid, EquipmentSelectMode slotType)
{
    EquipmentView::Slot slot;
    slot.SlotButton = AddButton(grid, EnumName(slotType) + "Button", "", Look::Plain, AutoSize);
    auto& object = slot.SlotButton->Object();
    const auto title =
        AddText(object, "Title", Loadout::GetSlot(slotType).Title, SmallSize, MutedColor, {Anchor::AlongTop, {14, 8}, {Stretched, 24}});
    title->m_MinSize = MinTextSize;
    slot.IconImage = AddImage(object, "IconImage", Drawing(), {Anchor::BottomLeft, {12, 12}, {52, 52}});
    slot.ItemText = slot.SlotButton->Caption();
    slot.ItemText->m_Style.Align = TextAlign::Left;
    slot.ItemText->m_Style.Size = SmallSize;
    constexpr float left = 72, top = 36, right = 8, bottom = 8;
    slot.ItemText->Get<Area>()->SetPlacement(Margins(left, top, right, bottom));
    return slot;
}

/// Enlarges the picture in the slot of a hat or backpack. Most of the drawing's frame is empty, because the
/// item is drawn where a soldier wears it.
void EnlargePicture(const EquipmentView::Slot& slot)
{
    slot.SlotButton->Background()->SetTint(PictureColor);    // lighter, because many hats and backpacks are dark
    slot.IconImage->m_IgnoresDrawingFrame = true;
    slot.IconImage->Get<Area>()->SetPlacement({Anchor::BottomLeft, {4, 8}, {66, 64}});
}

/// Adds the slots of a weapon and its four gadgets. Returns the button that opens the upgrades of the weapon.
Ref<Button> AddWeaponRow(SceneObject& column, EquipmentSelectMode weapon, std::initializer_list<EquipmentSelectMode> gadgetSlots,
                         EquipmentView& view)
{
    const std::string name = EnumName(weapon);
    auto& row = AddRow(column, name + "Row", WeaponHeight);
    const auto slot = AddWeaponSlot(row, name + "Button");
    view.m_Slots[weapon] = slot;
    const auto upgradeButton = AddUpgradeButton(slot.SlotButton->Object(), name + "ButtonUpgrade");
    view.m_WeaponCovers.emplace_back(AddWeaponCover(slot.SlotButton->Object()));
    auto& gadgets = AddArea(row, "Gadgets", Fill);
    gadgets.Add<ListLayout>(ListLayout::Direction::Down, GadgetGap);
    for (const auto gadgetSlot : gadgetSlots)
        view.m_Slots[gadgetSlot] = AddGadgetSlot(gadgets, EnumName(gadgetSlot) + "Button");
    return upgradeButton;
}

/// Adds the column at the right: the slots of the weapons, their gadgets and all other items.
void AddLoadoutColumn(SceneObject& parent, EquipmentView& view)
{
    using enum EquipmentSelectMode;
    auto& column = AddSideColumn(parent, "Loadout", Anchor::AlongRight, LoadoutWidth);
    auto& header = AddRow(column, "Head", PageHeaderHeight);
    view.m_SwapWeaponsButton = AddButton(header, "SwapWeaponsButton", &Texts.swap);
    view.m_NextButton = AddButton(header, "NextButton", &Texts.next, Look::Primary);
    view.m_PrimaryWeaponUpgradeButton =
        AddWeaponRow(column, PrimaryWeapon, {PrimaryWeaponGadget1, PrimaryWeaponGadget2, PrimaryWeaponGadget3, PrimaryWeaponGadget4}, view);
    view.m_SecondaryWeaponUpgradeButton = AddWeaponRow(
        column, SecondaryWeapon, {SecondaryWeaponGadget1, SecondaryWeaponGadget2, SecondaryWeaponGadget3, SecondaryWeaponGadget4}, view);
    view.m_SecondaryWeaponPenaltyInfoText =
        AddText(column, "SecondaryWeaponPenaltyInfo", &Texts.SecondaryWeaponPenaltyInfo, SmallSize, MutedColor);

    constexpr int SlotsPerRow = 4;
    constexpr Vec2 slotSize{EqualColumnWidth, GearHeight}, gaps{8, 8};
    auto& gear = AddGrid(column, "Gear", slotSize, gaps, SlotsPerRow);
    for (const auto slotType : {Armor, Med, Grenade, Emotes, CharacterGadget1, CharacterGadget2, CharacterGadget3, CharacterGadget4, Hat,
                                Back, DedicatedEquipment})
        view.m_Slots[slotType] = AddGearSlot(gear, slotType);
    for (const auto slotType : {Hat, Back})
        EnlargePicture(view.m_Slots[slotType]);    // these items fill only a small part of their drawings
}

/// Adds the card of an item that the player can choose for a slot. `badge` is a short text in the card's corner, or null.
EquipmentSelectPanel::Card AddItemCard(SceneObject& parent, const std::string& name, const std::string* badge)
{
    EquipmentSelectPanel::Card card;
    card.ItemButton = AddButton(parent, name, "", Look::Plain, AutoSize);
    card.ItemButton->Background()->SetTint(PictureColor);
    auto& object = card.ItemButton->Object();
    card.Picture = AddImage(object, "Picture", Drawing(), Margins(24, 12, 24, 72));
    constexpr float PriceWidth = 128, TextHeight = 56;    // of the texts below the picture
    card.Name = card.ItemButton->Caption();
    card.Name->m_Style.Size = BodySize;
    card.Name->m_Style.Align = TextAlign::Left;
    card.Name->m_MinSize = MinTextSize;
    card.Name->Get<Area>()->SetPlacement(Margins(16, ItemCardHeight - TextHeight - 10, PriceWidth + 20, 10));
    if (badge)
        AddText(object, "Badge", badge, SmallSize, AccentColor, {Anchor::TopLeft, {12, 8}, {90, 24}})->m_Style.IsBold = true;
    // Only shown for items that the player can buy and doesn't own yet.
    auto& price = object.AddChild("Price");
    card.Price = price;
    price.Add<Area>(Anchor::BottomRight, Vec2{14, 10}, Vec2{PriceWidth, TextHeight});
    card.PriceLabel = AddText(price, "PriceText", "", SmallSize, MutedColor, Fill, TextAlign::Right);
    card.PriceLabel->m_MinSize = MinTextSize;
    return card;
}

SceneObject& AddItemGroup(SceneObject& rows, const std::string& title)
{
    if (!title.empty())
        AddText(rows, "Title", title, LabelSize, MutedColor);
    constexpr int CardsPerRow = 2;
    return AddGrid(rows, "Group", {EqualColumnWidth, ItemCardHeight}, {12, 12}, CardsPerRow);
}

/// Adds the list of items that the player can choose for a slot.
Ref<EquipmentSelectPanel> AddSelectPanel(SceneObject& parent)
{
    auto& screen = AddArea(parent, "SelectPanel", Fill);
    DarkenSide(screen, Anchor::AlongLeft, ItemListWidth + PageMargin);
    // The soldier stands between this list and the panel with the chosen item.
    screen.Add<SoldierPlacement>()->m_CoveredWidths = {ItemListWidth + PageMargin, ConfirmPanelWidth + PageMargin};
    const auto panel = parent.Add<EquipmentSelectPanel>();
    panel->m_Panel = screen;
    auto& page = AddArea(screen, "Page", PageColumn(ItemListWidth));
    auto& header = AddPageHeader(page, PageHeaderHeight);
    panel->m_ExitButton = AddButton(header, "SelectBackButton", &Texts.back, Look::Plain, Vec2{180, PageHeaderHeight});
    panel->m_TitleText = AddText(header, "Title", "", TitleSize, LightColor, Margins(8, 0));
    panel->m_SearchButton = AddButton(header, "SearchButton", &Texts.Search, Look::Plain, Vec2{200, PageHeaderHeight});
    panel->m_SearchCloseButton = AddButton(header, "SearchCloseButton", &Texts.CloseSearch, Look::Plain, Vec2{200, PageHeaderHeight});
    auto& rows = AddList(page, "Items", Margins(0, PageHeaderHeight + 24, 0, 0));
    panel->m_Groups = rows;
    panel->m_ScrollRect = ScrollViewOf(rows);
    panel->m_AddGroup = [&rows](const std::string& title) -> SceneObject& { return AddItemGroup(rows, title); };
    // The cards outlive the groups, so a new card is in no group yet. `EquipmentSelectPanel` moves the cards between the groups.
    panel->m_AddCard = [&screen](const std::string& name, const std::string* badge) { return AddItemCard(screen, name, badge); };
    return panel;
}

/// Adds the panel with the item that the player has chosen in the list, and the buttons for buying and equipping it.
Ref<EquipmentConfirmPanel> AddConfirmPanel(SceneObject& parent)
{
    const auto panel = parent.Add<EquipmentConfirmPanel>();
    auto& box = AddPanel(parent, "ConfirmPanel", {Anchor::TopRight, {PageMargin, TopMargin}, {ConfirmPanelWidth, ContentHeight}});
    panel->m_Panel = box;
    auto& picture = AddArea(box, "Stage", FullWidth(220));
    picture.Add<Image>(PictureColor, CornerRadius);
    panel->m_GlowImage = AddImage(picture, "Glow", Drawing(), Margins(8));
    panel->m_Picture = AddImage(picture, "Picture", Drawing(), Margins(50, 30));
    const auto newBadge = AddText(picture, "New", &Texts.New, BodySize, AccentColor, {Anchor::TopLeft, {20, 12}, {120, 30}});
    newBadge->m_Style.IsBold = true;
    panel->m_NewIndicator = newBadge->Object();
    panel->m_NameText = AddText(box, "Name", "", TitleSize);
    panel->m_CategoryText = AddText(box, "Category", "", BodySize, MutedColor);
    panel->m_DescriptionText = AddText(box, "Description", "", BodySize);
    panel->m_StatsText = AddText(box, "Stats", "", BodySize, MutedColor);
    auto& buttons = AddRow(box, "Buttons", 72);
    panel->m_ExitButton = AddButton(buttons, "ConfirmBackButton", &Texts.back, Look::Quiet);
    panel->m_OpenUpgradesButton = AddButton(buttons, "OpenUpgradesButton", &Texts.upgrade);
    panel->m_BuyWithGoldButton = AddPriceButton(buttons, "BuyWithGoldButton", GoldColor);
    // After the purchase, the equip button takes the place of the button that buys with cash.
    panel->m_EquipButton = AddButton(buttons, "EquipButton", &Texts.equip, Look::Primary);
    panel->m_BuyWithCashButton = AddPriceButton(buttons, "BuyWithCashButton", CashColor);
    panel->m_BuyWithCashButton->Object().Add<DefaultControl>();    // the Return key presses it
    return panel;
}

/// Adds the popup in which the player buys upgrades for a weapon.
Ref<WeaponUpgradePanel> AddWeaponUpgradePanel(SceneObject& parent)
{
    const auto panel = parent.Add<WeaponUpgradePanel>();
    constexpr Vec2 size{1180, ContentHeight};
    auto& box = AddPopup(parent, "WeaponUpgradePanel", size);
    box.Get<Area>()->SetPlacement({Anchor::Middle, {0, -30}, size});    // about the middle of the space below the top bar
    panel->m_Panel = PopupOf(box);
    panel->m_TitleText = AddText(box, "Title", "", TitleSize);
    auto& halves = AddRow(box, "Halves", 620);    // the weapon at the left, its upgrades at the right
    auto& weapon = AddArea(halves, "Weapon", Fill);
    weapon.Add<ListLayout>(ListLayout::Direction::Down, Gap);
    auto& picture = AddArea(weapon, "Stage", FullWidth(220));
    picture.Add<Image>(PictureColor, CornerRadius);
    panel->m_GlowImage = AddImage(picture, "Glow", Drawing(), Margins(8));
    panel->m_Picture = AddImage(picture, "Picture", Drawing(), Margins(50, 30));
    panel->m_StatsText = AddText(weapon, "Stats", "", BodySize, MutedColor);
    auto& rows = AddArea(halves, "Upgrades", Fill);
    rows.Add<ListLayout>(ListLayout::Direction::Down, 8.0f);
    panel->m_Rows = rows;
    panel->m_AddRow = [](SceneObject& list) {
        auto& line = AddRow(list, "Upgrade", 66);
        WeaponUpgradePanel::Row row;
        row.UpgradeText = AddText(line, "UpgradeText", "", BodySize, LightColor, Fill);
        row.BuyButton = AddButton(line, "BuyUpgradeButton", "", Look::Plain, Vec2{180, 60});
        return row;
    };
    panel->m_SetCaption = [](Button& button, const std::string& text, bool isForGold) {
        button.Caption()->SetText(text);
        button.Caption()->SetTint(isForGold ? GoldColor : CashColor);
    };
    panel->m_CloseButton = AddButton(box, "UpgradeCloseButton", &Texts.back, Look::Quiet);
    return panel;
}

/// Adds the popup that shows the tier of a perk and what the next tier brings.
void AddTierPanel(SceneObject& parent, PerkTierPanel& panel)
{
    auto& box = AddPopup(parent, "TierPanel", {760, ContentHeight});
    panel.m_Panel = PopupOf(box);
    panel.m_TitleText = AddText(box, "Title", "", TitleSize, LightColor, TextAlign::Center);
    panel.m_TierUpAnimator = box.Add<Animator>("tier");
    panel.m_PerkIcon = AddImage(box, "Icon", Drawing(), FullWidth(120));
    panel.m_TierText = AddText(box, "Tier", "", TitleSize, TierColor, TextAlign::Center);
    panel.m_BonusText = AddText(box, "Bonus", "", 24);
    panel.m_InfoText = AddText(box, "Info", "", BodySize, MutedColor);
    panel.m_ConfirmTierUpButton = AddButton(box, "TierConfirmButton", "", Look::Primary);
    panel.m_CloseButton = AddButton(box, "TierCloseButton", &LanguageManager::Data().common.close, Look::Quiet);
}

/// Darkens the whole screen except for a rectangle around the controls that the tutorial explains.
class Spotlight : public Component, public ControlVisual {
public:
    std::vector<Ref<SceneObject>> m_Controls;

private:
    bool StopsTouches() const override { return true; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        constexpr float Margin = 8, FrameWidth = 3, SquareCorners = 0;
        Rect lit{area.Max, area.Min};    // inverted, so that joining it with the first control gives the control's rectangle
        for (const auto& control : m_Controls) {
            const Vec2 middle = Object().ToLocal(control->Position());
            const Vec2 halfSize = control->Get<Area>()->Size() / 2 + Vec2{Margin, Margin};
            lit = lit.Union({middle - halfSize, middle + halfSize});
        }
        const Color dark = DarkColor.WithAlpha(0.7f) * tint;
        const Rect left{area.Min, {lit.Min.x, area.Max.y}};
        const Rect right{{lit.Max.x, area.Min.y}, area.Max};
        const Rect below{{lit.Min.x, area.Min.y}, {lit.Max.x, lit.Min.y}};
        const Rect above{{lit.Min.x, lit.Max.y}, {lit.Max.x, area.Max.y}};
        for (const Rect& part : {left, right, below, above})
            canvas.Box(part, SquareCorners, dark);
        canvas.Frame(lit, CornerRadius, FrameWidth, AccentColor * tint);
    }
};

/// A page of the tutorial, which explains some controls.
struct TutorialPage {
    float BoxY;    // height of the box with the text above the middle of the screen
    std::vector<Ref<SceneObject>> Controls;
};

/// Returns the pages in the order in which `EquipmentTutorial` explains the controls.
std::vector<TutorialPage> TutorialPages(const EquipmentView& view)
{
    using enum EquipmentSelectMode;
    // The spotlight shows a rectangle around the first and the last slot, and so also all slots between them.
    const auto slotsFromTo = [&](EquipmentSelectMode first, EquipmentSelectMode last) {
        return std::vector<Ref<SceneObject>>{view.m_Slots.at(first).SlotButton->Object(), view.m_Slots.at(last).SlotButton->Object()};
    };
    return {{.BoxY = 240, .Controls = {view.m_PerkBadges->Object()}},
            {.BoxY = -240, .Controls = {view.m_SelectedPerkImage->Object().Parent()}},
            {.BoxY = 250, .Controls = slotsFromTo(PrimaryWeapon, PrimaryWeaponGadget4)},
            {.BoxY = 50, .Controls = slotsFromTo(SecondaryWeapon, SecondaryWeaponGadget4)},
            {.BoxY = 330, .Controls = {view.m_SwapWeaponsButton->Object()}},
            {.BoxY = -120, .Controls = slotsFromTo(Armor, Grenade)},
            {.BoxY = -220, .Controls = slotsFromTo(CharacterGadget1, CharacterGadget4)}};
}

/// Adds the tutorial of the equipment screen. On each page, a spotlight shows the controls that the text explains.
Ref<EquipmentTutorial> AddTutorial(SceneObject& parent, const EquipmentView& view)
{
    auto& screen = AddArea(parent, "Tutorial", Fill);
    const auto spotlight = screen.Add<Spotlight>();
    auto& box = AddPanel(screen, "Box", {Anchor::Middle, {}, {TutorialWidth, ContentHeight}});
    box.Get<Image>()->m_BorderTint = AccentColor;
    const auto tutorial = parent.Add<EquipmentTutorial>();
    tutorial->m_Container = screen;
    tutorial->m_InfoText = AddText(box, "Info", "", 24);
    tutorial->m_NextButton = AddButton(box, "TutorialNextButton", "", Look::Primary);
    tutorial->m_PointAt = [&box, spotlight, pages = TutorialPages(view)](size_t pageIndex) {
        const TutorialPage& page = pages[pageIndex];
        box.Get<Area>()->SetPlacement({Anchor::Middle, {TutorialX, page.BoxY}, {TutorialWidth, ContentHeight}});
        spotlight->m_Controls = page.Controls;
    };
    return tutorial;
}
}

/// Adds the screen on which the player chooses a perk and its equipment. `soldier` shows them.
void AddEquipmentView(SceneObject& parent, Ref<PreviewCharacter> soldier)
{
    const auto view = AddView<EquipmentView>(parent, "EquipmentView");
    auto& controls = *view->m_ViewObject;
    view->m_PreviewCharacter = soldier;
    auto& columns = AddArea(controls, "Columns", Fill);
    // The soldier stands in the middle of the space that the two columns don't cover.
    constexpr float WeaponLength = 80;    // extra space at the right, where the soldier's weapon points
    columns.Add<SoldierPlacement>()->m_CoveredWidths = {PerksWidth + 2 * PageMargin, LoadoutWidth + 2 * PageMargin + WeaponLength};
    AddPerkColumn(columns, *view);
    AddLoadoutColumn(columns, *view);
    view->m_SelectPanel = AddSelectPanel(controls);
    view->m_SelectPanel->m_CoveredContent = columns;    // hidden while the panel is open
    view->m_ConfirmPanel = AddConfirmPanel(controls);
    view->m_WeaponUpgradePanel = AddWeaponUpgradePanel(controls);
    AddTierPanel(controls, *view->m_TierPanel);    // `AddPerkColumn` has created this component
    view->m_Tutorial = AddTutorial(controls, *view);
}
}
