#include "content/screens/game_result.h"

#include "content/screens/ability_shop.h"
#include "content/screens/page.h"
#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/key_walk.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/game_result.h"
#include "game/menus/game_result_ability_view.h"
#include "game/menus/game_result_privilege_view.h"

namespace Korvane {
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float Side = 48, Width = 1008;    // of the column with the result
constexpr float DetailsTop = 152, DetailsHeight = 272, PerkTop = DetailsTop + DetailsHeight + Gap, PerkHeight = 216;
constexpr float UnlockedTop = PerkTop + PerkHeight + Gap;

/// A dark ground without a layout.
SceneObject& AddGround(SceneObject& on, const char* name, Spot spot)
{
    auto& ground = AddArea(on, name, spot);
    const auto box = ground.Add<Image>(Panel.WithAlpha(0.92f), 18);
    box->m_BorderTint = Edge;
    box->m_BorderWidth = 2;
    return ground;
}

Ref<Label> AddDetails(SceneObject& column, const char* name, Hang corner)
{
    auto& ground = AddGround(column, name, {corner, {0, DetailsTop}, {(Width - Gap) / 2, DetailsHeight}});
    const auto text = AddText(ground, "Text", "", 24, Light, Margins(24, 24));
    text->m_StartsAtTop = true;
    text->m_Style.LineHeight = 1.85f;
    return text;
}

void AddPerkBlock(SceneObject& column, Scene::GameResult& result)
{
    auto& ground = AddGround(column, "Perk", {Hang::Top, {0, PerkTop}, {Width, PerkHeight}});
    result.m_PerkProgressText = AddText(ground, "Heading", "", BodySize, Muted, {Hang::AlongTop, {24, 20}, {0, 32}});
    auto& perk = AddArea(ground, "Progress", Margins(24, 64, 24, 28));
    result.m_PerkAnimator = perk.Add<Animator>("result");
    auto& flash = AddArea(perk, "Flash", Margins(-16));
    flash.Add<Image>(Accent.WithAlpha(0.3f), Corner);
    result.m_PerkIcon = AddImage(perk, "Icon", {}, {Hang::Left, {}, {112, 112}});
    auto& level = AddArea(perk, "Level", Margins(144, 8, 0, 12));
    result.m_PerkLevelText = AddText(level, "Text", "", 32, Light, {Hang::AlongTop, {}, {0, 44}});
    result.m_PerkExpSlider = AddBar(level, "EXP", Armour, {Hang::AlongBottom, {}, {0, 24}});
    result.m_PerkExpSlider->m_Thickness = 20;
}

void AddUnlocked(SceneObject& column, Scene::GameResult& result)
{
    auto& panel = AddPanel(column, "Unlocked", {Hang::Top, {0, UnlockedTop}, {Width, 0}});
    panel.Get<Image>()->m_BorderTint = Accent;
    result.m_UnlockedAnimator = panel.Add<Animator>("result");
    result.m_UnlockedText = AddText(panel, "Text", "", 24, Accent);
    result.m_UnlockedText->m_Style.IsBold = true;
    result.m_UnlockedText->m_Style.LineHeight = 1.5f;
}

void AddChoices(SceneObject& column, Scene::GameResult& result)
{
    auto& row = AddRow(column, "Choices", 88);
    row.Get<Area>()->SetSpot({Hang::AlongBottom, {0, Side}, {0, 88}});
    result.m_AdsButton = AddButton(row, "AdsButton", "");
    result.m_AdsButton->Caption()->SetTint(Cash);
    result.m_ExitButton = AddButton(row, "ExitButton", "");
    result.m_ExitButton->Object().Add<FirstChoice>();    // where the match isn't offered again
    result.m_ReplayButton = AddButton(row, "ReplayButton", "", Look::Primary, Vec2{452, 88});
    result.m_ReplayButton->Caption()->m_Style.Size = 38;
}

void AddReward(SceneObject& on, Scene::GameResult& result)
{
    auto& panel = AddPopup(on, "LevelUpReward", {640, 0});
    result.m_LevelUpRewardAnimator = panel.Parent()->Add<Animator>("result");
    result.m_LevelupRewardUpperText = AddText(panel, "Reason", "", 24, Muted, TextAlign::Center);
    result.m_LevelupRewardCashText = AddText(panel, "Cash", "", 48, Cash, TextAlign::Center);
    result.m_LevelupRewardAcceptButton = AddButton(panel, "AcceptButton", &Texts.gameResult.take, Look::Primary);
}

Ref<View::GameResultAbilityView> AddAbilityView(SceneObject& on)
{
    const auto view = on.Add<View::GameResultAbilityView>();
    auto& panel = AddPopup(on, "Abilities", {1200, 888});
    view->m_CanvasObject = panel.Parent();
    auto& top = AddRow(panel, "Top", 56);
    AddText(top, "Title", &Texts.abilityView.ability, TitleSize, Light, Spot());
    view->m_CashAndGoldText = AddText(top, "CashAndGold", "", 24, Muted, Spot(), TextAlign::Right);
    view->m_AbilityShop = AddAbilityShop(panel, Spot());
    auto& buttons = AddRow(panel, "Buttons", 80);
    view->m_ExitButton = AddButton(buttons, "ExitButton", &Texts.abilityView.back);
    view->m_PlayButton = AddButton(buttons, "PlayButton", &Texts.abilityView.play, Look::Primary);
    return view;
}

Ref<View::GameResultPrivilegeView> AddPrivilegeView(SceneObject& on)
{
    const auto view = on.Add<View::GameResultPrivilegeView>();
    auto& panel = AddPopup(on, "Privilege", {880, 0});
    view->m_CanvasObject = panel.Parent();
    view->m_PrivilegeAnimator = panel.Add<Animator>("result");
    const auto centred = [&](const char* name, float size, Color tint) { return AddText(panel, name, "", size, tint, TextAlign::Center); };
    view->m_PerkIcon = AddImage(panel, "Icon", {}, Vec2{192, 192});
    view->m_PrivilegeTitleText = centred("Title", TitleSize, Light);
    view->m_PrivilegeSkillNameText = centred("Skill", 30, Tier);
    view->m_PrivilegeSkillDescriptionText = centred("Description", 24, Muted);
    view->m_CloseButton = AddButton(panel, "CloseButton", &Texts.common.close, Look::Primary);
    return view;
}
}

Ref<Scene::GameResult> AddGameResult(SceneObject& on)
{
    const auto result = on.Add<Scene::GameResult>();
    on.Add<KeyWalk>();
    auto& column = AddArea(on, "Result", {Hang{{1, 0}, {1, 1}}, Vec2{Side, 0}, Vec2{Width, 0}});
    result->m_GameResultText = AddText(column, "Title", "", 56, Light, {Hang::AlongTop, {0, Side}, {0, 80}});
    result->m_GameResultText->m_SmallestSize = 40;
    result->m_DetailText1 = AddDetails(column, "Match", Hang::TopLeft);
    result->m_DetailText2 = AddDetails(column, "Rewards", Hang::TopRight);
    AddPerkBlock(column, *result);
    AddUnlocked(column, *result);
    AddChoices(column, *result);

    auto& fast = AddPad(on, "FastButton", Drawing("controls/fast"), {Hang::BottomRight, {Side, Side}, {112, 112}}, Key::Space);
    result->m_FastButton = fast.Add<Button>();
    on.Add<KeyMap>()->Hold(Key::Space, fast);

    result->m_GameResultAbilityView = AddAbilityView(on);
    result->m_GameResultPrivilegeView = AddPrivilegeView(on);
    AddReward(on, *result);
    return result;
}
}
