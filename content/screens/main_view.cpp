#include "game/menus/main_view.h"
#include "content/screens/color_picker.h"
#include "content/screens/menu.h"
#include "content/screens/page.h"
#include "content/screens/perk_badges.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/key_navigation.h"
#include "engine/interface/list_layout.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/color_picker.h"
#include "game/menus/perk_badges.h"
#include "game/menus/review_request.h"
#include "game/menus/role_badge.h"
#include "game/menus/seasonal_events.h"
#include "game/menus/soldier_placement.h"
#include "game/menus/update_notice.h"

namespace Korvane {
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float ColumnWidth = 484, PerksWidth = 500;
constexpr float PlayButtonHeight = 112, ButtonHeight = 76, LinkHeight = 54;
constexpr float SpaceBelowTopBar = 24;

SceneObject& AddMenuColumn(SceneObject& parent)
{
    DarkenSide(parent, Anchor::AlongLeft, PageMargin + ColumnWidth);
    auto& column = AddArea(parent, "Column", {Anchor::AlongLeft, {PageMargin, 0}, {ColumnWidth, Stretched}});
    column.Add<ListLayout>(ListLayout::Direction::Down, 12.0f, Margins(0, TopBarHeight + SpaceBelowTopBar, 0, 0));
    return column;
}

/// Adds a button whose caption is at the left.
Ref<Button> AddMenuButton(SceneObject& parent, const char* name, ControlText caption, Look look = Look::Plain, float height = ButtonHeight)
{
    const auto button = AddButton(parent, name, std::move(caption), look, FullWidth(height));
    button->Caption()->m_Style.Align = TextAlign::Left;
    button->Caption()->Get<Area>()->SetPlacement(Margins(28, 4));
    return button;
}

/// Adds the column at the right, with the player's level and tier in each perk.
Ref<PerkBadges> AddPerkColumn(SceneObject& parent)
{
    DarkenSide(parent, Anchor::AlongRight, PageMargin + PerksWidth);
    auto& perks = parent.AddChild("Perks");
    perks.Add<Area>(Anchor::TopRight, Vec2{PageMargin, TopBarHeight + SpaceBelowTopBar}, Vec2{PerksWidth, ContentHeight})
        ->SetFit(Fit::Height);
    perks.Add<ListLayout>(ListLayout::Direction::Down);
    perks.Add<KeyNavigation>();    // a group of its own for the arrow keys: they select the other controls of the menu first
    return AddPerkBadges(perks.AddChild("Grid"), PerkBadgeSize::WithIcon);
}

/// Adds the badge that shows the player's role (`PlayerType`), for example "Developer". `RoleBadge` sets the final colors.
Ref<RoleBadge> AddRoleBadge(SceneObject& parent)
{
    constexpr float width = 220, left = PageMargin + ColumnWidth - width;    // ends where the column above it ends
    auto& box = AddArea(parent, "RoleBadge", {Anchor::BottomLeft, {left, 22}, {width, 40}});
    const auto badge = parent.Add<RoleBadge>();
    constexpr float cornerRadius = 10;
    badge->m_PlayerTypeContainer = box.Add<Image>(GoodColor, cornerRadius);
    badge->m_PlayerTypeContainer->m_BorderWidth = 3;
    badge->m_PlayerTypeText = AddText(box, "Text", "", SmallSize, DarkColor, Margins(8, 0), TextAlign::Center);
    badge->m_PlayerTypeText->m_Style.IsBold = true;
    return badge;
}

/// Adds the notice that there is a newer version of the game, with a button that installs it.
Ref<UpdateNotice> AddUpdateNotice(SceneObject& parent)
{
    auto& panel = AddRowPanel(parent, "UpdateNotice", Anchor::Top, {0, TopBarHeight + 32});
    const auto notice = parent.Add<UpdateNotice>();
    notice->m_UpdateNotifierAnimator = panel.Add<Animator>("banner");
    const auto text = AddText(panel, "Text", &Texts.mainView.UpdateAvailable, BodySize, LightColor, AutoSize);
    text->Get<Area>()->SetFit(Fit::Both);
    notice->m_UpdateNotifierButton = AddButton(panel, "UpdateButton", &Texts.mainView.Update, Look::Plain, Vec2{180, 56});
    return notice;
}
}

Ref<View::MainView> AddMainView(SceneObject& parent, Ref<PreviewCharacter> soldier)
{
    const auto view = AddView<View::MainView>(parent, "MainView");
    auto& controls = *view->m_ViewObject;
    view->m_PreviewCharacter = soldier;
    controls.Add<SoldierPlacement>()->m_CoveredWidths = {PageMargin + ColumnWidth, PageMargin + PerksWidth};
    auto& column = AddMenuColumn(controls);
    const auto& texts = Texts.mainView;
    view->m_PlayButton = AddMenuButton(column, "PlayButton", &texts.play, Look::Primary, PlayButtonHeight);
    view->m_PlayButton->Caption()->m_Style.Size = 44;
    view->m_MultiplayerButton = AddMenuButton(column, "MultiplayerButton", &Texts.Multiplayer.Multiplayer);
    view->m_EquipmentButton = AddMenuButton(column, "EquipmentButton", &texts.equipment);
    auto& training = AddRow(column, "Training", ButtonHeight);
    view->m_SkillsButton = AddMenuButton(training, "SkillsButton", &texts.skills);
    view->m_CharacterUpgradeButton = AddMenuButton(training, "CharacterUpgradeButton", &texts.characterUpgrade);
    view->m_DailyMissionsButton = AddMenuButton(column, "DailyMissionsButton", "");
    const auto questsButton = AddMenuButton(column, "HalloweenQuestsButton", &texts.HalloweenQuests);

    constexpr int LinksPerRow = 2;
    auto& links = AddGrid(column, "Links", {EqualColumnWidth, LinkHeight}, {12, 10}, LinksPerRow, Margins(0, 12, 0, 0));
    const auto addLink = [&](const char* name, const std::string& caption) { return AddButton(links, name, &caption, Look::Quiet); };
    view->m_ShareButton = addLink("ShareButton", texts.share);
    view->m_ReviewRequest = links.Add<ReviewRequest>();
    view->m_ReviewRequest->m_ReviewButton = addLink("ReviewButton", texts.review);
    view->m_RewardCodeButton = addLink("RewardCodeButton", texts.rewardCode);
    view->m_DataRecoveryCenterButton = addLink("DataRecoveryCenterButton", texts.DataRecoveryCenter);
    view->m_PatchNotesButton = addLink("PatchNotesButton", texts.PatchNotes);
    view->m_OfficialYouTubeChannelLinkButton = addLink("VideoChannelButton", texts.OfficialYouTubeChannel);
    view->m_OfficialNaverCafeLinkButton = addLink("CommunityPageButton", texts.OfficialNaverCafe);
    const auto colorsButton = addLink("ToggleColorPickerButton", texts.changeColor);
    view->m_QuitButton = addLink("QuitButton", texts.quit);

    auto& boost = AddRow(column, "RewardBoost", LinkHeight);
    view->m_RewardBoost = boost;
    view->m_RewardBoostText = AddText(boost, "Text", "", BodySize, GoodColor, Fill);
    view->m_RewardBoostInfoButton = AddButton(boost, "InfoButton", "?", Look::Quiet, Vec2{LinkHeight, LinkHeight});

    const auto addVersion = [&](const char* name, float bottomMargin) {
        return AddText(controls, name, "", SmallSize, MutedColor, {Anchor::BottomLeft, {PageMargin, bottomMargin}, {240, 26}});
    };
    view->m_ClientVersionText = addVersion("ClientVersion", 42);
    view->m_MPClientVersionText = addVersion("MPClientVersion", 16);
    view->m_RoleBadge = AddRoleBadge(controls);
    view->m_PerkBadges = AddPerkColumn(controls);
    // The color picker covers the upper buttons of the menu. The soldier and the button that closes the picker stay visible.
    view->m_ColorPicker =
        AddColorPicker(controls, {Anchor::TopLeft, {PageMargin, TopBarHeight + SpaceBelowTopBar}, {ColumnWidth, ContentHeight}});
    view->m_ColorPicker->m_ToggleButton = colorsButton;
    view->m_ColorPicker->m_PreviewCharacter = soldier;
    view->m_UpdateNotice = AddUpdateNotice(controls);
    view->m_SeasonalEvents = AddSeasonalEvents(controls);
    view->m_SeasonalEvents->m_EventHalloweenQuestsButton = questsButton;
    AddMenuPages(parent, *view);
    return view;
}
}
