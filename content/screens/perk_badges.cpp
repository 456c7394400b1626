#include "content/screens/perk_badges.h"

#include "content/screens/style.h"
#include "engine/core/enum_name.h"
#include "engine/interface/grid_layout.h"
#include "game/equipment/item_drawings.h"
#include "game/menus/perk_badges.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float BadgeGap = 8;

/// Returns the height of a badge with an icon. All badges together fit below the top bar of the main menu.
float GetHeightWithIcon(size_t badgeCount, int columns)
{
    constexpr float MaxHeight = 76;
    constexpr float MenuHeight = 948;    // of the main menu without its top bar and margins
    const float rows = std::ceil(static_cast<float>(badgeCount) / static_cast<float>(columns));
    return std::min(MaxHeight, (MenuHeight + BadgeGap) / rows - BadgeGap);
}

/// Adds the badge of a perk: its name, level and tier, and an icon if `size` is `WithIcon`.
PerkBadges::Badge AddBadge(SceneObject& grid, PerkType perk, PerkBadgeSize size)
{
    const bool hasIcon = size == PerkBadgeSize::WithIcon;
    const float left = hasIcon ? 70 : 14;
    const float verticalMargin = hasIcon ? 13 : 6;     // above the name, and below the level and the tier
    const float spaceBelowName = hasIcon ? 37 : 30;    // for the level and the tier
    auto& box = AddArea(grid, EnumName(perk), AutoSize);
    constexpr float cornerRadius = 10;
    box.Add<Image>(PanelColor, cornerRadius)->m_BorderWidth = 2;
    if (hasIcon) {
        const Drawing picture("icons/perks/" + DrawingName(EnumName(perk)));
        AddIcon(box, "Icon", picture, {Anchor::Left, {12, 0}, {48, 48}});
    }
    const auto addText = [&](const char* name, AreaPlacement placement, Color tint) {
        const auto text = AddText(box, name, "", SmallSize, tint, placement);
        text->m_MinSize = MinTextSize;
        return text;
    };
    PerkBadges::Badge badge;
    badge.BadgeButton = box.Add<Button>();
    badge.Name = addText("Name", Margins(left, verticalMargin, 8, spaceBelowName), MutedColor);
    badge.Level = addText("Level", {Anchor::BottomLeft, {left, verticalMargin}, {100, 24}}, LightColor);
    badge.Level->m_Style.IsBold = true;
    badge.Tier = addText("Tier", {Anchor::BottomRight, {14, verticalMargin}, {60, 24}}, TierColor);
    badge.Tier->m_Style.IsBold = true;
    badge.Tier->m_Style.Align = TextAlign::Right;
    return badge;
}
}

Ref<PerkBadges> AddPerkBadges(SceneObject& grid, PerkBadgeSize size)
{
    const auto perks = EnumValues<PerkType>();
    const bool hasIcon = size == PerkBadgeSize::WithIcon;
    const int columns = hasIcon ? 2 : 3;
    constexpr float heightWithoutIcon = 62;
    const float height = hasIcon ? GetHeightWithIcon(perks.size(), columns) : heightWithoutIcon;
    grid.Add<Area>(FullWidth())->SetFit(Fit::Height);
    grid.Add<GridLayout>(Vec2{EqualColumnWidth, height}, Vec2{BadgeGap, BadgeGap}, Margins(), columns);
    const auto badges = grid.Add<PerkBadges>();
    for (const auto perk : perks)
        badges->m_Badges[perk] = AddBadge(grid, perk, size);
    badges->m_SetHighlighted = [](const PerkBadges::Badge& badge, bool isActive) {
        SetHighlighted(*badge.BadgeButton, isActive);
        badge.Name->SetTint(isActive ? LightColor : MutedColor);
    };
    return badges;
}
}
