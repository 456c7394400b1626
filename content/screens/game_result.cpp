#include "content/screens/game_result.h"

#include "content/screens/ability_shop.h"
#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/key_walk.h"
#include "engine/interface/list_layout.h"
#include "engine/motion/animator.h"
#include "game/menus/game_result.h"
#include "game/menus/game_result_ability_view.h"
#include "game/menus/game_result_privilege_view.h"

using namespace Korvane;
using namespace Style;

namespace {
constexpr float Side = 48, Width = 1008;    // of the column with the result
constexpr float DetailsTop = 152, DetailsHeight = 272, PerkTop = DetailsTop + DetailsHeight + Gap, PerkHeight = 216;
constexpr float UnlockedTop = PerkTop + PerkHeight + Gap;

/// A dark ground without a layout.
SceneObject& AddGround(SceneObject& on, const char* name, Spot spot)
{
    auto& ground = on.AddChild(name);
    ground.Add<Area>(spot);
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
    auto& perk = ground.AddChild("Progress");
    perk.Add<Area>(Spot(Margins(24, 64, 24, 28)));
    result.m_PerkAnimator = perk.Add<Animator>("result");
    auto& flash = perk.AddChild("Flash");
    flash.Add<Area>(Spot(Margins(-16)));
    flash.Add<Image>(Accent.WithAlpha(0.3f), Corner);
    result.m_PerkIcon = AddImage(perk, "Icon", {}, {Hang::Left, {}, {112, 112}});
    auto& level = perk.AddChild("Level");
    level.Add<Area>(Spot(Margins(144, 8, 0, 12)));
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

/// A panel in the middle of a darkened screen.
SceneObject& AddWindow(SceneObject& on, const char* name, Vec2 size, Ref<SceneObject>& canvas)
{
    canvas = on.AddChild(name);
    canvas->Add<Area>(Spot());
    canvas->Add<Image>(Ink.WithAlpha(0.7f));
    canvas->SetActive(false);
    return AddPanel(*canvas, "Panel", {Hang::Middle, {}, size});
}

void AddReward(SceneObject& on, Scene::GameResult& result)
{
    Ref<SceneObject> canvas;
    auto& panel = AddWindow(on, "LevelUpReward", {640, 0}, canvas);
    result.m_LevelUpRewardAnimator = canvas->Add<Animator>("result");
    result.m_LevelupRewardUpperText = AddText(panel, "Reason", "", 24, Muted);
    result.m_LevelupRewardCashText = AddText(panel, "Cash", "", 48, Cash);
    for (const auto& text : {result.m_LevelupRewardUpperText, result.m_LevelupRewardCashText})
        text->m_Style.Align = TextAlign::Center;
    result.m_LevelupRewardAcceptButton = AddButton(panel, "AcceptButton", "", Look::Primary);
}

Ref<View::GameResultAbilityView> AddAbilityView(SceneObject& on)
{
    const auto view = on.Add<View::GameResultAbilityView>();
    auto& panel = AddWindow(on, "Abilities", {1200, 888}, view->m_CanvasObject);
    auto& top = AddRow(panel, "Top", 56);
    view->m_TitleText = AddText(top, "Title", "", TitleSize, Light, Spot());
    view->m_CashAndGoldText = AddText(top, "CashAndGold", "", 24, Muted, Spot());
    view->m_CashAndGoldText->m_Style.Align = TextAlign::Right;
    view->m_AbilityShop = AddAbilityShop(panel, Spot());
    auto& buttons = AddRow(panel, "Buttons", 80);
    view->m_ExitButton = AddButton(buttons, "ExitButton", "");
    view->m_PlayButton = AddButton(buttons, "PlayButton", "", Look::Primary);
    return view;
}

Ref<View::GameResultPrivilegeView> AddPrivilegeView(SceneObject& on)
{
    const auto view = on.Add<View::GameResultPrivilegeView>();
    auto& panel = AddWindow(on, "Privilege", {880, 0}, view->m_CanvasObject);
    view->m_PrivilegeAnimator = panel.Add<Animator>("result");
    const auto centred = [&](const char* name, float size, Color tint) {
        const auto text = AddText(panel, name, "", size, tint);
        text->m_Style.Align = TextAlign::Center;
        return text;
    };
    view->m_PerkIcon = AddImage(panel, "Icon", {}, Vec2{192, 192});
    view->m_PrivilegeTitleText = centred("Title", TitleSize, Light);
    view->m_PrivilegeSkillNameText = centred("Skill", 30, Tier);
    view->m_PrivilegeSkillDescriptionText = centred("Description", 24, Muted);
    view->m_CloseButton = AddButton(panel, "CloseButton", "", Look::Primary);
    return view;
}
}

Ref<Scene::GameResult> AddGameResult(SceneObject& on)
{
    const auto result = on.Add<Scene::GameResult>();
    on.Add<KeyWalk>();
    auto& column = on.AddChild("Result");
    column.Add<Area>(Spot(Hang{{1, 0}, {1, 1}}, Vec2{Side, 0}, Vec2{Width, 0}));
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
