#include "content/screens/game_result.h"

#include "content/screens/ability_shop.h"
#include "content/screens/page.h"
#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/key_navigation.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/game_result.h"
#include "game/menus/game_result_ability_view.h"
#include "game/menus/game_result_privilege_view.h"

namespace Korvane {
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float SideMargin = 48, ColumnWidth = 1008;
// Positions from the top of the column, and heights.
constexpr float DetailsTop = 152, DetailsHeight = 272, PerkTop = DetailsTop + DetailsHeight + Gap, PerkHeight = 216;
constexpr float UnlockedTop = PerkTop + PerkHeight + Gap;

/// Adds a dark box with a border. Unlike `AddPanel`, it doesn't arrange its controls.
SceneObject& AddBox(SceneObject& parent, const char* name, AreaPlacement placement)
{
    auto& box = AddArea(parent, name, placement);
    constexpr float cornerRadius = 18;
    const auto background = box.Add<Image>(PanelColor.WithAlpha(0.92f), cornerRadius);
    background->m_BorderTint = BorderColor;
    background->m_BorderWidth = 2;
    return box;
}

Ref<Label> AddDetails(SceneObject& column, const char* name, Anchor corner)
{
    auto& box = AddBox(column, name, {corner, {0, DetailsTop}, {(ColumnWidth - Gap) / 2, DetailsHeight}});
    const auto text = AddText(box, "Text", "", 24, LightColor, Margins(24, 24));
    text->m_StartsAtTop = true;
    text->m_Style.LineHeight = 1.85f;
    return text;
}

/// Adds the box that shows the experience and the level of the perk with which the player has fought.
void AddPerkProgress(SceneObject& column, Scene::GameResult& result)
{
    auto& box = AddBox(column, "Perk", {Anchor::Top, {0, PerkTop}, {ColumnWidth, PerkHeight}});
    result.m_PerkProgressText = AddText(box, "Heading", "", BodySize, MutedColor, {Anchor::AlongTop, {24, 20}, {Stretched, 32}});
    auto& perk = AddArea(box, "Progress", Margins(24, 64, 24, 28));
    result.m_PerkAnimator = perk.Add<Animator>("result");
    auto& flash = AddArea(perk, "Flash", Margins(-16));    // negative: larger than `perk` at each side
    flash.Add<Image>(AccentColor.WithAlpha(0.3f), CornerRadius);
    result.m_PerkIcon = AddImage(perk, "Icon", {}, {Anchor::Left, {}, {112, 112}});
    auto& level = AddArea(perk, "Level", Margins(144, 8, 0, 12));
    result.m_PerkLevelText = AddText(level, "Text", "", 32, LightColor, FullWidth(44));
    result.m_PerkExpSlider = AddBar(level, "EXP", EXPColor, {Anchor::AlongBottom, {}, {Stretched, 24}});
    result.m_PerkExpSlider->m_Thickness = 20;
}

/// Adds the panel that lists what the match has unlocked, for example new modes.
void AddUnlockedContent(SceneObject& column, Scene::GameResult& result)
{
    auto& panel = AddPanel(column, "Unlocked", {Anchor::Top, {0, UnlockedTop}, {ColumnWidth, ContentHeight}});
    panel.Get<Image>()->m_BorderTint = AccentColor;
    result.m_UnlockedAnimator = panel.Add<Animator>("result");
    result.m_UnlockedText = AddText(panel, "Text", "", 24, AccentColor);
    result.m_UnlockedText->m_Style.IsBold = true;
    result.m_UnlockedText->m_Style.LineHeight = 1.5f;    // multiplies the size of the letters
}

/// Adds the buttons at the lower edge: for watching an ad, which multiplies the cash reward, for leaving, and for playing again.
void AddButtons(SceneObject& column, Scene::GameResult& result)
{
    auto& row = AddRow(column, "Choices", 88);
    row.Get<Area>()->SetPlacement({Anchor::AlongBottom, {0, SideMargin}, {Stretched, 88}});
    result.m_AdsButton = AddButton(row, "AdsButton", "");
    result.m_AdsButton->Caption()->SetTint(CashColor);
    result.m_ExitButton = AddButton(row, "ExitButton", "");
    result.m_ExitButton->Object().Add<DefaultControl>();    // for the Return key while the replay button, a `Primary` one, is hidden
    result.m_ReplayButton = AddButton(row, "ReplayButton", "", Look::Primary, Vec2{452, 88});
    result.m_ReplayButton->Caption()->m_Style.Size = 38;
}

void AddLevelUpReward(SceneObject& parent, Scene::GameResult& result)
{
    auto& content = AddPopup(parent, "LevelUpReward", {640, ContentHeight});
    result.m_LevelUpRewardAnimator = PopupOf(content).Add<Animator>("result");
    result.m_LevelupRewardUpperText = AddText(content, "Reason", "", 24, MutedColor, TextAlign::Center);
    result.m_LevelupRewardCashText = AddText(content, "Cash", "", 48, CashColor, TextAlign::Center);
    result.m_LevelupRewardAcceptButton = AddButton(content, "AcceptButton", &Texts.gameResult.take, Look::Primary);
}

/// Adds the popup in which the player buys abilities before playing again.
Ref<View::GameResultAbilityView> AddAbilityView(SceneObject& parent)
{
    const auto view = parent.Add<View::GameResultAbilityView>();
    auto& content = AddPopup(parent, "Abilities", {1200, 888});
    view->m_CanvasObject = PopupOf(content);
    auto& top = AddRow(content, "Top", 56);
    AddText(top, "Title", &Texts.abilityView.ability, TitleSize, LightColor, Fill);
    view->m_CashAndGoldText = AddText(top, "CashAndGold", "", 24, MutedColor, Fill, TextAlign::Right);
    view->m_AbilityShop = AddAbilityShop(content, Fill);
    auto& buttons = AddRow(content, "Buttons", 80);
    view->m_ExitButton = AddButton(buttons, "ExitButton", &Texts.abilityView.back);
    view->m_PlayButton = AddButton(buttons, "PlayButton", &Texts.abilityView.play, Look::Primary);
    return view;
}

/// Adds the popup that presents the privilege which the perk has just reached.
Ref<View::GameResultPrivilegeView> AddPrivilegeView(SceneObject& parent)
{
    const auto view = parent.Add<View::GameResultPrivilegeView>();
    auto& content = AddPopup(parent, "Privilege", {880, ContentHeight});
    view->m_CanvasObject = PopupOf(content);
    view->m_PrivilegeAnimator = content.Add<Animator>("result");
    const auto addCenteredText = [&](const char* name, float size, Color tint) {
        return AddText(content, name, "", size, tint, TextAlign::Center);
    };
    view->m_PerkIcon = AddImage(content, "Icon", {}, Vec2{192, 192});
    view->m_PrivilegeTitleText = addCenteredText("Title", TitleSize, LightColor);
    view->m_PrivilegeSkillNameText = addCenteredText("Skill", 30, TierColor);
    view->m_PrivilegeSkillDescriptionText = addCenteredText("Description", 24, MutedColor);
    view->m_CloseButton = AddButton(content, "CloseButton", &Texts.common.close, Look::Primary);
    return view;
}
}

/// Adds the controls of the result screen on its right half. The left half shows the player's soldier.
Ref<Scene::GameResult> AddGameResult(SceneObject& parent)
{
    const auto result = parent.Add<Scene::GameResult>();
    parent.Add<KeyNavigation>();
    auto& column = AddArea(parent, "Result", {Anchor::AlongRight, Vec2{SideMargin, 0}, Vec2{ColumnWidth, Stretched}});
    result->m_GameResultText = AddText(column, "Title", "", 56, LightColor, {Anchor::AlongTop, {0, SideMargin}, {Stretched, 80}});
    result->m_GameResultText->m_MinSize = 40;
    result->m_DetailText1 = AddDetails(column, "Match", Anchor::TopLeft);
    result->m_DetailText2 = AddDetails(column, "Rewards", Anchor::TopRight);
    AddPerkProgress(column, *result);
    AddUnlockedContent(column, *result);
    AddButtons(column, *result);

    const AreaPlacement bottomRight{Anchor::BottomRight, {SideMargin, SideMargin}, {112, 112}};
    // While the player holds this button, the rewards are counted faster.
    auto& fastButton = AddPad(parent, "FastButton", Drawing("controls/fast"), bottomRight);
    AddKeyCap(fastButton, Key::Space);
    result->m_FastButton = fastButton.Add<Button>();
    parent.Add<KeyMap>()->MapHold(Key::Space, fastButton);

    result->m_GameResultAbilityView = AddAbilityView(parent);
    result->m_GameResultPrivilegeView = AddPrivilegeView(parent);
    AddLevelUpReward(parent, *result);
    return result;
}
}
