#include "content/screens/menu.h"
#include "content/screens/perk_badges.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/list_layout.h"
#include "game/frame/utils.h"
#include "game/menus/color_picker.h"
#include "game/menus/daily_reward_view.h"
#include "game/menus/main_view.h"
#include "game/menus/perk_badges.h"
#include "game/menus/review_request.h"
#include "game/menus/update_notice.h"

using namespace Korvane;
using namespace Style;

namespace {
constexpr float SheetWidth = 632, Side = 64, Above = 40;    // the buttons and what lies behind them
constexpr float PlayHeight = 112, ButtonHeight = 80;

SceneObject& AddColumn(SceneObject& on)
{
    auto& sheet = on.AddChild("Sheet");
    sheet.Add<Area>(Hang::AlongLeft, Vec2{}, Vec2{SheetWidth, 0});
    sheet.Add<Image>(Ink.WithAlpha(0.62f));
    auto& column = sheet.AddChild("Column");
    column.Add<Area>(Spot(Margins(Side, TopBarHeight + Above, Side, 0)));
    column.Add<ListLayout>(ListLayout::Direction::Down, Gap);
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

Ref<ColorPicker> AddColorPicker(SceneObject& column, const Ref<Button>& toggle, const Ref<PreviewCharacter>& soldier)
{
    const auto picker = column.Add<ColorPicker>();
    picker->m_ToggleButton = toggle;
    picker->m_PreviewCharacter = soldier;
    auto& colors = column.AddChild("ColorPicker");
    colors.Add<Area>(Spot(Hang::AlongTop, {}, {}))->SetFit(Fit::Height);
    colors.Add<GridLayout>(Vec2{0, 60}, Vec2{8, 8}, Margins(), 6);
    picker->m_Container = colors;
    picker->m_AddColor = [&colors](std::string_view color) -> ColorPicker::Swatch {
        const auto button = AddButton(colors, std::string(color), "", Look::Plain, Vec2{});
        button->Background()->SetTint(ColorUtil::HexToColor(color));
        return {button, AddImage(button->Object(), "Check", Drawing("controls/check"), Vec2{36, 36})->Object()};
    };
    return picker;
}

Ref<PerkBadges> AddPerkPanel(SceneObject& on)
{
    auto& panel = AddPanel(on, "Perks", {Hang::TopRight, {32, TopBarHeight + 32}, {492, 0}});
    panel.Get<ListLayout>()->m_Margins = Margins(20);
    return AddPerkBadges(panel.AddChild("Grid"), 2);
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
    view->m_PreviewCharacter = soldier;
    auto& column = AddColumn(*view->m_ViewObject);
    view->m_PlayButton = AddMenuButton(column, "PlayButton", Look::Primary, PlayHeight);
    view->m_PlayButton->Caption()->m_Style.Size = 44;
    view->m_EquipmentsButton = AddMenuButton(column, "EquipmentsButton", Look::Plain, ButtonHeight);
    auto& training = AddRow(column, "Training", ButtonHeight);
    view->m_SkillsButton = AddMenuButton(training, "SkillsButton", Look::Plain, ButtonHeight);
    view->m_CharacterUpgradeButton = AddMenuButton(training, "CharacterUpgradeButton", Look::Plain, ButtonHeight);
    const auto colors = AddMenuButton(column, "ToggleColorPickerButton", Look::Plain, ButtonHeight);
    view->m_ColorPicker = AddColorPicker(column, colors, soldier);
    view->m_PatchNotesButton = AddMenuButton(column, "PatchNotesButton", Look::Plain, ButtonHeight);

    auto& boost = AddRow(column, "RewardBoost");
    view->m_RewardBoost = boost;
    view->m_RewardBoostText = AddText(boost, "Text", "", BodySize, Good, Spot());
    view->m_RewardBoostInfoButton = AddButton(boost, "InfoButton", "?", Look::Quiet, Vec2{ControlHeight, ControlHeight});

    auto& links = column.AddChild("Links");
    links.Add<Area>(Spot(Hang::AlongTop, {}, {}))->SetFit(Fit::Height);
    links.Add<GridLayout>(Vec2{0, ControlHeight}, Vec2{Gap, Gap}, Margins(), 2);
    view->m_ReviewRequest = links.Add<ReviewRequest>();
    view->m_ReviewRequest->m_ReviewButton = AddButton(links, "ReviewButton", "", Look::Quiet);
    view->m_OfficialYouTubeChannelLinkButton = AddButton(links, "VideoChannelButton", "", Look::Quiet);
    view->m_OfficialNaverCafeLinkButton = AddButton(links, "CommunityPageButton", "", Look::Quiet);
    view->m_QuitButton = AddButton(links, "QuitButton", "", Look::Quiet);

    const Spot corner(Hang::BottomLeft, {Side, 28}, {400, 28});
    view->m_ClientVersionText = AddText(*view->m_ViewObject, "ClientVersion", "", SmallSize, Muted, corner);
    view->m_PerkBadges = AddPerkPanel(*view->m_ViewObject);
    view->m_UpdateNotice = AddUpdateNotice(*view->m_ViewObject);
    AddMenuPages(on, *view);
    view->m_DailyRewardView = AddDailyRewardView(on);
    return view;
}
