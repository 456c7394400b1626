#include "content/screens/color_picker.h"
#include "content/screens/menu.h"
#include "content/screens/page.h"
#include "content/screens/perk_badges.h"
#include "content/screens/seasons.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/list_layout.h"
#include "engine/motion/animator.h"
#include "game/menus/color_picker.h"
#include "game/menus/main_view.h"
#include "game/menus/perk_badges.h"
#include "game/menus/review_request.h"
#include "game/menus/role_badge.h"
#include "game/menus/seasonal_events.h"
#include "game/menus/soldier_place.h"
#include "game/menus/update_notice.h"

using namespace Korvane;
using namespace Style;

namespace {
constexpr float ColumnWidth = 484, PerksWidth = 500;
constexpr float PlayHeight = 112, ButtonHeight = 76, LinkHeight = 54;
constexpr float Above = 24;    // below the bar

SceneObject& AddColumn(SceneObject& on)
{
    AddShade(on, Hang::AlongLeft, PageSide + ColumnWidth);
    auto& column = on.AddChild("Column");
    column.Add<Area>(Hang::AlongLeft, Vec2{PageSide, 0}, Vec2{ColumnWidth, 0});
    column.Add<ListLayout>(ListLayout::Direction::Down, 12.0f, Margins(0, TopBarHeight + Above, 0, 0));
    return column;
}

/// Its text stands at the left, as in a list.
Ref<Button> AddMenuButton(SceneObject& on, const char* name, Look look, float height)
{
    const auto button = AddButton(on, name, "", look, {Hang::AlongTop, {}, {0, height}});
    button->Caption()->m_Style.Align = TextAlign::Left;
    button->Caption()->Get<Area>()->SetSpot(Margins(28, 4));
    return button;
}

Ref<PerkBadges> AddPerks(SceneObject& on)
{
    AddShade(on, Hang::AlongRight, PageSide + PerksWidth);
    auto& perks = on.AddChild("Perks");
    perks.Add<Area>(Hang::TopRight, Vec2{PageSide, TopBarHeight + Above}, Vec2{PerksWidth, 0})->SetFit(Fit::Height);
    perks.Add<ListLayout>(ListLayout::Direction::Down);
    return AddPerkBadges(perks.AddChild("Grid"), PerkBadgeSize::WithIcon);
}

Ref<RoleBadge> AddRoleBadge(SceneObject& on)
{
    auto& box = on.AddChild("RoleBadge");
    box.Add<Area>(Hang::BottomLeft, Vec2{PageSide + ColumnWidth - 220, 22}, Vec2{220, 40});
    const auto badge = on.Add<RoleBadge>();
    badge->m_PlayerTypeContainer = box.Add<Image>(Good, 10.0f);
    badge->m_PlayerTypeContainer->m_BorderWidth = 3;
    badge->m_PlayerTypeText = AddText(box, "Text", "", SmallSize, Ink, Margins(8, 0));
    badge->m_PlayerTypeText->m_Style.IsBold = true;
    badge->m_PlayerTypeText->m_Style.Align = TextAlign::Center;
    return badge;
}

Ref<UpdateNotice> AddUpdateNotice(SceneObject& on)
{
    auto& panel = AddPanel(on, "UpdateNotice", {Hang::Top, {0, TopBarHeight + 32}, {0, 0}});
    panel.Get<Area>()->SetFit(Fit::Both);
    panel.Get<ListLayout>()->m_Direction = ListLayout::Direction::Across;
    const auto notice = on.Add<UpdateNotice>();
    notice->m_UpdateNotifierAnimator = panel.Add<Animator>("banner");
    notice->m_UpdateNotifierText = AddText(panel, "Text", "", BodySize, Light, Vec2{});
    notice->m_UpdateNotifierText->Get<Area>()->SetFit(Fit::Both);
    notice->m_UpdateNotifierButton = AddButton(panel, "UpdateButton", "", Look::Plain, Vec2{180, 56});
    return notice;
}
}

Ref<View::MainView> AddMainView(SceneObject& on, Ref<PreviewCharacter> soldier)
{
    const auto view = AddView<View::MainView>(on, "MainView");
    auto& controls = *view->m_ViewObject;
    view->m_PreviewCharacter = soldier;
    controls.Add<SoldierPlace>()->m_Taken = {PageSide + ColumnWidth, PageSide + PerksWidth};
    auto& column = AddColumn(controls);
    view->m_PlayButton = AddMenuButton(column, "PlayButton", Look::Primary, PlayHeight);
    view->m_PlayButton->Caption()->m_Style.Size = 44;
    view->m_MultiplayerButton = AddMenuButton(column, "MultiplayerButton", Look::Plain, ButtonHeight);
    view->m_EquipmentsButton = AddMenuButton(column, "EquipmentsButton", Look::Plain, ButtonHeight);
    auto& training = AddRow(column, "Training", ButtonHeight);
    view->m_SkillsButton = AddMenuButton(training, "SkillsButton", Look::Plain, ButtonHeight);
    view->m_CharacterUpgradeButton = AddMenuButton(training, "CharacterUpgradeButton", Look::Plain, ButtonHeight);
    view->m_DailyMissionsButton = AddMenuButton(column, "DailyMissionsButton", Look::Plain, ButtonHeight);
    const auto quests = AddMenuButton(column, "HalloweenQuestsButton", Look::Plain, ButtonHeight);

    auto& links = column.AddChild("Links");
    links.Add<Area>(Spot(Hang::AlongTop, {}, {}))->SetFit(Fit::Height);
    links.Add<GridLayout>(Vec2{0, LinkHeight}, Vec2{12, 10}, Margins(0, 12, 0, 0), 2);
    const auto addLink = [&](const char* name) { return AddButton(links, name, "", Look::Quiet); };
    view->m_ShareButton = addLink("ShareButton");
    view->m_ReviewRequest = links.Add<ReviewRequest>();
    view->m_ReviewRequest->m_ReviewButton = addLink("ReviewButton");
    view->m_RewardCodeButton = addLink("RewardCodeButton");
    view->m_DataRecoveryCenterButton = addLink("DataRecoveryCenterButton");
    view->m_PatchNotesButton = addLink("PatchNotesButton");
    view->m_OfficialYouTubeChannelLinkButton = addLink("VideoChannelButton");
    view->m_OfficialNaverCafeLinkButton = addLink("CommunityPageButton");
    const auto colors = addLink("ToggleColorPickerButton");
    view->m_QuitButton = addLink("QuitButton");

    auto& boost = AddRow(column, "RewardBoost", LinkHeight);
    view->m_RewardBoost = boost;
    view->m_RewardBoostText = AddText(boost, "Text", "", BodySize, Good, Spot());
    view->m_RewardBoostInfoButton = AddButton(boost, "InfoButton", "?", Look::Quiet, Vec2{LinkHeight, LinkHeight});

    const auto addVersion = [&](const char* name, float above) {
        return AddText(controls, name, "", SmallSize, Muted, {Hang::BottomLeft, {PageSide, above}, {240, 26}});
    };
    view->m_ClientVersionText = addVersion("ClientVersion", 42);
    view->m_MPClientVersionText = addVersion("MPClientVersion", 16);
    view->m_RoleBadge = AddRoleBadge(controls);
    view->m_PerkBadges = AddPerks(controls);
    // It opens over the upper buttons: the soldier stays in sight, and so does what closes it.
    view->m_ColorPicker = AddColorPicker(controls, {Hang::TopLeft, {PageSide, TopBarHeight + Above}, {ColumnWidth, 0}});
    view->m_ColorPicker->m_ToggleButton = colors;
    view->m_ColorPicker->m_PreviewCharacter = soldier;
    view->m_UpdateNotice = AddUpdateNotice(controls);
    view->m_SeasonalEvents = AddSeasonalEvents(controls);
    view->m_SeasonalEvents->m_EventHalloweenQuestsButton = quests;
    AddMenuPages(on, *view);
    return view;
}
