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
constexpr float RowHeight = 72, UpgradeHeight = 116, OfferHeight = 168;

/// Beside the list, for what is chosen there.
SceneObject& AddDetails(const Page& page, float width)
{
    return AddPanel(page.Controls, "Details", {Hang::TopRight, {0, page.Rest.Top}, {width, 0}});
}
Spot BesideDetails(const Page& page, float width) { return Margins(0, page.Rest.Top, width + Gap, 0); }

SkillsView::Row AddSkill(SceneObject& list, const SkillOffer& skill)
{
    const std::string name = EnumName(skill.Skill);
    SkillsView::Row row;
    row.RowButton = AddButton(list, name + "Button", skill.Name, Look::Plain, {Hang::AlongTop, {}, {0, RowHeight}});
    row.RowButton->Caption()->m_Style.Align = TextAlign::Left;
    row.RowButton->Caption()->Get<Area>()->SetSpot(Margins(88, 4, 120, 4));
    AddImage(row.RowButton->Object(), "Icon", Drawing("icons/skills/" + DrawingName(name)), {Hang::Left, {20, 0}, {48, 48}});
    row.LevelText = AddText(row.RowButton->Object(), "Level", "", LabelSize, Tier, {Hang::AlongRight, {28, 0}, {90, 0}}, TextAlign::Right);
    return row;
}

void AddSkillsView(SceneObject& on)
{
    const auto view = AddView<SkillsView>(on, "SkillsView");
    const auto page = AddPage(*view, &Texts.skillsView.skills, PageWidth);
    auto& list = AddList(page.Controls, "Skills", BesideDetails(page, SkillDetailsWidth));
    view->m_SkillScrollRect = list.Parent()->Get<ScrollView>();
    for (const auto& group : SkillGroups()) {
        AddText(list, EnumName(group.Category), group.Title, BodySize, Muted);
        for (const auto& skill : group.Skills)
            view->m_Rows[skill.Skill] = AddSkill(list, skill);
    }
    view->m_Mark = Select;

    auto& details = AddDetails(page, SkillDetailsWidth);
    view->m_SelectedSkillIcon = AddImage(details, "Icon", Drawing(), {Hang::AlongTop, {}, {0, 160}});
    view->m_SelectedSkillText = AddText(details, "Text", "", 24);
    auto& buttons = AddRow(details, "Buttons", 72);
    view->m_BuySkillWithCashButton = AddPriceButton(buttons, "BuySkillWithCashButton", Cash);
    view->m_BuySkillWithGoldButton = AddPriceButton(buttons, "BuySkillWithGoldButton", Gold);
}

CharacterUpgradeView::Row AddUpgrade(SceneObject& list, CharacterUpgradeType type)
{
    const std::string name = EnumName(type);
    auto& line = AddArea(list, name, {Hang::AlongTop, {}, {0, UpgradeHeight}});
    AddRowGround(line);
    CharacterUpgradeView::Row row;
    row.NameText = AddText(line, "Name", "", LabelSize, Light, {Hang::AlongTop, {28, 10}, {0, 36}});
    row.EffectText = AddText(line, "Effect", "", BodySize, Muted, Margins(28, 46, 400, 6));
    row.BuyCashButton = AddPriceButton(line, name + "CashButton", Cash, {Hang::Right, {200, 0}, {168, 72}});
    row.BuyGoldButton = AddPriceButton(line, name + "GoldButton", Gold, {Hang::Right, {20, 0}, {168, 72}});
    return row;
}

void AddCharacterUpgradeView(SceneObject& on)
{
    const auto view = AddView<CharacterUpgradeView>(on, "CharacterUpgradeView");
    const auto page = AddPage(*view, &Texts.CharacterUpgradeView.CharacterUpgrade, PageWidth);
    auto& list = AddList(page.Controls, "Upgrades", BesideDetails(page, StatusWidth));
    using enum CharacterUpgradeType;
    for (const auto type : {EnhanceHealth, EnhanceArmor, GlobalDamageResistance, CriticalHit, Stamina})
        view->m_Rows[type] = AddUpgrade(list, type);

    auto& details = AddDetails(page, StatusWidth);
    view->m_StatusText = AddText(details, "Status", "", LabelSize);
    AddText(details, "Info", &Texts.CharacterUpgradeView.Info, BodySize, Muted);
}

ShopView::Offer AddOffer(SceneObject& list, const char* name, const std::string& caption)
{
    auto& line = AddArea(list, name, {Hang::AlongTop, {}, {0, OfferHeight}});
    AddRowGround(line);
    ShopView::Offer offer;
    offer.Description = AddText(line, "Description", "", LabelSize, Light, Margins(36, 12, 340, 12));
    offer.OfferButton = AddButton(line, std::string(name) + "Button", &caption, Look::Plain, {Hang::Right, {36, 0}, {280, 80}});
    return offer;
}

void AddShopView(SceneObject& on)
{
    const auto view = AddView<ShopView>(on, "ShopView");
    const auto page = AddPage(*view, &Texts.shopView.shop, ShopWidth);
    auto& list = AddList(page.Controls, "Offers", page.Rest);
    view->m_CashOffer = AddOffer(list, "FreeCash", Texts.shopView.WatchAds);
    view->m_GoldOffer = AddOffer(list, "FreeGold", Texts.shopView.WatchAds);
    view->m_WayToWeapons = AddOffer(list, "Weapons", Texts.mainView.equipment);
    view->m_WayToWeapons.Description->SetText(&Texts.shopView.WeaponsAreElsewhere);
}
}

void AddProgressionPages(SceneObject& on)
{
    AddSkillsView(on);
    AddCharacterUpgradeView(on);
    AddShopView(on);
}
}
