#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/core/enum_name.h"
#include "game/equipment/item_drawings.h"
#include "game/frame/language_manager.h"
#include "game/progression/character_upgrade_view.h"
#include "game/progression/shop_view.h"
#include "game/progression/skills_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float PageWidth = 1300, ShopWidth = 1000;
constexpr float SkillDetailsWidth = 600, StatusWidth = 440;
constexpr float SkillHeight = 72, UpgradeHeight = 116, OfferHeight = 168;

/// Adds a panel at the right side of the page, for details about what the player has chosen in the list.
SceneObject& AddDetails(const Page& page, float width)
{
    return AddPanel(page.Controls, "Details", {Anchor::TopRight, {0, page.BelowHeader.Top}, {width, ContentHeight}});
}
/// Returns the placement of a list to the left of the details panel.
AreaPlacement BesideDetails(const Page& page, float detailsWidth) { return Margins(0, page.BelowHeader.Top, detailsWidth + Gap, 0); }

SkillsView::Row AddSkill(SceneObject& list, const SkillOffer& skill)
{
    const std::string name = EnumName(skill.Skill);
    SkillsView::Row row;
    row.RowButton = AddButton(list, name + "Button", skill.Name, Look::Plain, FullWidth(SkillHeight));
    row.RowButton->Caption()->m_Style.Align = TextAlign::Left;
    constexpr float iconSpace = 88, levelSpace = 120;    // to the left and to the right of the name
    row.RowButton->Caption()->Get<Area>()->SetPlacement(Margins(iconSpace, 4, levelSpace, 4));
    auto& object = row.RowButton->Object();
    AddImage(object, "Icon", Drawing("icons/skills/" + DrawingName(name)), {Anchor::Left, {20, 0}, {48, 48}});
    row.LevelText = AddText(object, "Level", "", LabelSize, TierColor, {Anchor::AlongRight, {28, 0}, {90, Stretched}}, TextAlign::Right);
    return row;
}

/// Adds the page that sells skills: a list of all skills, and beside it the chosen one with its prices.
void AddSkillsView(SceneObject& parent)
{
    const auto view = AddView<SkillsView>(parent, "SkillsView");
    const auto page = AddPage(*view, &Texts.skillsView.skills, PageWidth);
    auto& list = AddList(page.Controls, "Skills", BesideDetails(page, SkillDetailsWidth));
    view->m_SkillScrollRect = ScrollViewOf(list);
    for (const auto& group : SkillGroups()) {
        AddText(list, EnumName(group.Category), group.Title, BodySize, MutedColor);
        for (const auto& skill : group.Skills)
            view->m_Rows[skill.Skill] = AddSkill(list, skill);
    }
    view->m_SetHighlighted = SetHighlighted;    // marks the row of the chosen skill

    auto& details = AddDetails(page, SkillDetailsWidth);
    view->m_SelectedSkillIcon = AddImage(details, "Icon", Drawing(), FullWidth(160));
    view->m_SelectedSkillText = AddText(details, "Text", "", 24);
    auto& buttons = AddRow(details, "Buttons", 72);
    view->m_BuySkillWithCashButton = AddPriceButton(buttons, "BuySkillWithCashButton", CashColor);
    view->m_BuySkillWithGoldButton = AddPriceButton(buttons, "BuySkillWithGoldButton", GoldColor);
}

CharacterUpgradeView::Row AddUpgrade(SceneObject& list, CharacterUpgradeType type)
{
    const std::string name = EnumName(type);
    auto& line = AddArea(list, name, FullWidth(UpgradeHeight));
    AddRowBackground(line);
    CharacterUpgradeView::Row row;
    row.NameText = AddText(line, "Name", "", LabelSize, LightColor, {Anchor::AlongTop, {28, 10}, {Stretched, 36}});
    constexpr float buttonSpace = 400;    // to the right of the text
    row.EffectText = AddText(line, "Effect", "", BodySize, MutedColor, Margins(28, 46, buttonSpace, 6));
    row.BuyCashButton = AddPriceButton(line, name + "CashButton", CashColor, {Anchor::Right, {200, 0}, {168, 72}});
    row.BuyGoldButton = AddPriceButton(line, name + "GoldButton", GoldColor, {Anchor::Right, {20, 0}, {168, 72}});
    return row;
}

/// Adds the page that sells permanent upgrades of the player's character.
void AddCharacterUpgradeView(SceneObject& parent)
{
    const auto view = AddView<CharacterUpgradeView>(parent, "CharacterUpgradeView");
    const auto page = AddPage(*view, &Texts.CharacterUpgradeView.CharacterUpgrade, PageWidth);
    auto& list = AddList(page.Controls, "Upgrades", BesideDetails(page, StatusWidth));
    using enum CharacterUpgradeType;
    for (const auto type : {EnhanceHealth, EnhanceArmor, GlobalDamageResistance, CriticalHit, Stamina})
        view->m_Rows[type] = AddUpgrade(list, type);

    auto& details = AddDetails(page, StatusWidth);
    view->m_StatusText = AddText(details, "Status", "", LabelSize);
    AddText(details, "Info", &Texts.CharacterUpgradeView.Info, BodySize, MutedColor);
}

ShopView::Offer AddOffer(SceneObject& list, const char* name, ControlText caption)
{
    auto& line = AddArea(list, name, FullWidth(OfferHeight));
    AddRowBackground(line);
    ShopView::Offer offer;
    offer.Description = AddText(line, "Description", "", LabelSize, LightColor, Margins(36, 12, 340, 12));
    offer.OfferButton = AddButton(line, std::string(name) + "Button", std::move(caption), Look::Plain, {Anchor::Right, {36, 0}, {280, 80}});
    return offer;
}

/// Adds the shop, where the player gets cash or gold for watching ads. Its last row leads to the equipment screen.
void AddShopView(SceneObject& parent)
{
    const auto view = AddView<ShopView>(parent, "ShopView");
    const auto page = AddPage(*view, &Texts.shopView.shop, ShopWidth);
    auto& list = AddList(page.Controls, "Offers", page.BelowHeader);
    view->m_CashOffer = AddOffer(list, "FreeCash", &Texts.shopView.WatchAds);
    view->m_GoldOffer = AddOffer(list, "FreeGold", &Texts.shopView.WatchAds);
    view->m_EquipmentOffer = AddOffer(list, "Weapons", &Texts.mainView.equipment);
    view->m_EquipmentOffer.Description->SetText(&Texts.shopView.WeaponsAreElsewhere);
}
}

void AddProgressionPages(SceneObject& parent)
{
    AddSkillsView(parent);
    AddCharacterUpgradeView(parent);
    AddShopView(parent);
}
}
