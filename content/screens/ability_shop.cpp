#include "content/screens/ability_shop.h"

#include "content/screens/style.h"
#include "engine/core/enum_name.h"
#include "engine/interface/list_layout.h"
#include "game/menus/ability_shop.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float RowHeight = 112, PriceWidth = 152, IconSize = 64;

AbilityShop::Row AddAbility(SceneObject& list, const AbilityGroup& ability)
{
    auto& line = AddRow(list, EnumName(ability.Type), RowHeight);
    AddRowGround(line);
    line.Get<ListLayout>()->m_Margins = Margins(20, 0);
    AddImage(line, "Icon", ability.Icon, Vec2{IconSize, IconSize})->m_StopsTouches = false;
    auto& words = AddArea(line, "Words", Spot());
    words.Add<ListLayout>(ListLayout::Direction::Down, 4.0f, Margins(8, 12));
    AddText(words, "Name", ability.Name, LabelSize);
    AddText(words, "Description", ability.Description, SmallSize, Muted);

    AbilityShop::Row row;
    const auto addPrice = [&](const char* name, Color tint) {
        const auto button = AddButton(line, name, "", Look::Plain, Vec2{PriceWidth, 60});
        button->Caption()->SetTint(tint);
        return button;
    };
    row.PurchaseWithCashButton = addPrice("PurchaseWithCashButton", Cash);
    row.PurchaseWithGoldButton = addPrice("PurchaseWithGoldButton", Gold);
    row.Equipped = AddText(line, "Equipped", "", LabelSize, Good, Vec2{2 * PriceWidth + Gap, 60}, TextAlign::Center);
    return row;
}
}

Ref<AbilityShop> AddAbilityShop(SceneObject& on, Spot spot)
{
    auto& rows = AddList(on, "Abilities", spot);
    const auto shop = rows.Parent()->Add<AbilityShop>();
    shop->m_ScrollRect = shop->Get<ScrollView>();
    shop->m_AbilityListTransform = rows;
    shop->m_AddRow = AddAbility;
    return shop;
}
}
