#include "content/screens/perk_badges.h"

#include "content/screens/style.h"
#include "engine/core/enum_name.h"
#include "engine/interface/grid_layout.h"
#include "game/equipment/item_drawings.h"
#include "game/menus/perk_badges.h"

namespace Korvane {
using namespace Style;

Ref<PerkBadges> AddPerkBadges(SceneObject& grid, PerkBadgeSize size)
{
    constexpr float Between = 8, MenuHeight = 948;    // what the main menu has below its top bar
    const auto perks = EnumValues<PerkType>();
    const bool hasIcon = size == PerkBadgeSize::WithIcon;
    const int columns = hasIcon ? 2 : 3;
    const float rows = std::ceil(static_cast<float>(perks.size()) / static_cast<float>(columns));
    const float height = hasIcon ? std::min(76.0f, (MenuHeight + Between) / rows - Between) : 62;
    const float left = hasIcon ? 70 : 14, edge = hasIcon ? 13 : 6;
    grid.Add<Area>(Spot(Hang::AlongTop, {}, {}))->SetFit(Fit::Height);
    grid.Add<GridLayout>(Vec2{0, height}, Vec2{Between, Between}, Margins(), columns);
    const auto badges = grid.Add<PerkBadges>();
    for (const auto perk : perks) {
        auto& box = AddArea(grid, EnumName(perk), Vec2{});
        const auto ground = box.Add<Image>(Panel, 10);
        ground->m_BorderWidth = 2;
        const auto addText = [&](const char* name, Spot spot, Color tint) {
            const auto text = AddText(box, name, "", SmallSize, tint, spot);
            text->m_SmallestSize = 17;
            return text;
        };
        if (hasIcon)
            AddImage(box, "Icon", Drawing("icons/perks/" + DrawingName(EnumName(perk))), {Hang::Left, {12, 0}, {48, 48}})->m_StopsTouches =
                false;
        auto& badge = badges->m_Badges[perk];
        badge.BadgeButton = box.Add<Button>();
        badge.Name = addText("Name", Margins(left, edge, 8, hasIcon ? 37 : 30), Muted);
        badge.Level = addText("Level", {Hang::BottomLeft, {left, edge}, {100, 24}}, Light);
        badge.Level->m_Style.IsBold = true;
        badge.Tier = addText("Tier", {Hang::BottomRight, {14, edge}, {60, 24}}, Tier);
        badge.Tier->m_Style.IsBold = true;
        badge.Tier->m_Style.Align = TextAlign::Right;
    }
    badges->m_Mark = [](const PerkBadges::Badge& badge, bool isActive) {
        Select(*badge.BadgeButton, isActive);
        badge.Name->SetTint(isActive ? Light : Muted);
    };
    return badges;
}
}
