#include "content/screens/ability_shop.h"

#include "content/screens/style.h"
#include "engine/core/enum_name.h"
#include "engine/interface/list_layout.h"
#include "game/menus/ability_shop.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float RowHeight = 112, PriceWidth = 152, IconSize = 64;

/// Adds the row of an ability, with a button for each currency. `AbilityShop` shows `Equipped` instead of the buttons when the player owns
/// the ability.
AbilityShop::Row AddAbility(SceneObject& list, const AbilityGroup& ability)
{
    auto& rowObject = AddRow(list, EnumName(ability.Type), RowHeight);
    AddRowBackground(rowObject);
    rowObject.Get<ListLayout>()->m_Margins = Margins(20, 0);
    AddIcon(rowObject, "Icon", ability.Icon, Vec2{IconSize, IconSize});
    auto& texts = AddArea(rowObject, "Words", Fill);
    texts.Add<ListLayout>(ListLayout::Direction::Down, 4.0f, Margins(8, 12));
    AddText(texts, "Name", ability.Name, LabelSize);
    AddText(texts, "Description", ability.Description, SmallSize, MutedColor);

    AbilityShop::Row row;
    row.PurchaseWithCashButton = AddPriceButton(rowObject, "PurchaseWithCashButton", CashColor, Vec2{PriceWidth, 60});
    row.PurchaseWithGoldButton = AddPriceButton(rowObject, "PurchaseWithGoldButton", GoldColor, Vec2{PriceWidth, 60});
    const Vec2 sizeOfBothButtons{2 * PriceWidth + Gap, 60};
    row.Equipped = AddText(rowObject, "Equipped", "", LabelSize, GoodColor, sizeOfBothButtons, TextAlign::Center);
    return row;
}
}

/// Adds the list in which the player buys abilities for the next match. `AbilityShop` fills it with the rows.
Ref<AbilityShop> AddAbilityShop(SceneObject& parent, AreaPlacement placement)
{
    auto& rows = AddList(parent, "Abilities", placement);
    const auto scrollView = ScrollViewOf(rows);
    const auto shop = scrollView->Object().Add<AbilityShop>();
    shop->m_ScrollRect = scrollView;
    shop->m_AbilityListTransform = rows;
    shop->m_AddRow = AddAbility;
    return shop;
}
}
