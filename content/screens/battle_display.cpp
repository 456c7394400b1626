#include "content/screens/battle_display.h"

#include "content/screens/pause_menu.h"
#include "content/screens/style.h"
#include "engine/drawing/camera.h"
#include "engine/interface/key_map.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_layout_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/menus/view_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

using namespace Style;

namespace {
constexpr float LargePad = 140, WalkPad = 124, SmallPad = 88;
constexpr float TopPanel = 64;

/// Each control, where it lies, and its key.
struct PadPlan {
    BattleInput Input;
    const char* Name;
    const char* Icon;
    Hang Corner;
    Vec2 Inwards;
    float Size;
    ::Key Key;
    bool Holds;
};
constexpr PadPlan Pads[] = {
    {BattleInput::MoveLeft, "MoveLeftButton", "controls/left", Hang::BottomLeft, {48, 56}, WalkPad, Key::A, true},
    {BattleInput::MoveRight, "MoveRightButton", "controls/right", Hang::BottomLeft, {200, 56}, WalkPad, Key::D, true},
    {BattleInput::Crouch, "CrouchButton", "controls/crouch", Hang::BottomLeft, {348, 44}, SmallPad, Key::S, false},
    {BattleInput::Sprint, "SprintButton", "controls/sprint", Hang::BottomLeft, {142, 204}, SmallPad, Key::LeftShift, true},
    {BattleInput::FireLeft, "FireLeftButton", "controls/left", Hang::BottomRight, {210, 52}, LargePad, Key::J, true},
    {BattleInput::FireRight, "FireRightButton", "controls/right", Hang::BottomRight, {38, 52}, LargePad, Key::L, true},
    {BattleInput::Reload, "ReloadButton", "controls/reload", Hang::BottomRight, {378, 36}, SmallPad, Key::R, false},
    {BattleInput::SwapWeapon, "SwapWeaponButton", "controls/swap", Hang::BottomRight, {482, 36}, SmallPad, Key::Q, false},
    {BattleInput::Grenade, "GrenadeButton", "controls/grenade", Hang::BottomRight, {152, 224}, SmallPad, Key::G, false},
    {BattleInput::Heal, "HealButton", "controls/heal", Hang::BottomRight, {42, 236}, SmallPad, Key::H, false},
};

SceneObject& AddTopPanel(SceneObject& on, const char* name, Spot spot)
{
    auto& panel = on.AddChild(name);
    panel.Add<Area>(spot);
    panel.Add<Image>(Panel.WithAlpha(0.85f), Corner)->m_StopsTouches = false;
    return panel;
}

void AddScore(SceneObject& on, InGameUIManager& display)
{
    auto& panel = AddTopPanel(on, "Score", {Hang::TopRight, {112, 28}, {400, TopPanel}});
    panel.Add<ListLayout>(ListLayout::Direction::Across, 12.0f, Margins(24, 0));
    const auto addNumber = [&](const char* caption) {
        AddText(panel, std::string(caption) + "Caption", caption, BodySize, Muted, Vec2{0, TopPanel})->Get<Area>()->SetFit(Fit::Width);
        return AddText(panel, std::string(caption) + "Number", "0", LabelSize, Light, {Hang::AlongTop, {}, {0, TopPanel}});
    };
    display.m_BodycountText = addNumber("Bodycount");
    display.m_ScoreText = addNumber("Score");
    display.m_GotScoreText = AddText(on, "GotScore", "", LabelSize, Accent, {Hang::TopRight, {112, 100}, {400, 40}});
    display.m_GotScoreText->m_Style.Align = TextAlign::Right;
}

constexpr float PerkPanelWidth = 420, AbilitySize = 44;

const Template AbilityIcon("AbilityIcon", [](SceneObject& icon) {
    icon.Add<Area>(Vec2{AbilitySize, AbilitySize});
    icon.Add<Image>(Drawing())->m_StopsTouches = false;
});

/// Whom he plays, and what he has bought for it.
void AddMatchInfo(SceneObject& on, InGameUIManager& display)
{
    auto& panel = AddTopPanel(on, "Perk", {Hang::TopLeft, {28, 28}, {PerkPanelWidth, TopPanel}});
    display.m_PerkIcon = AddImage(panel, "Icon", Drawing(), {Hang::TopLeft, {8, 8}, {48, 48}});
    display.m_PerkText = AddText(panel, "Name", "", SmallSize, Light, {Hang::TopLeft, {68, 8}, {190, 48}});
    display.m_DifficultyText = AddText(panel, "Difficulty", "", SmallSize, Muted, {Hang::TopLeft, {262, 8}, {150, 48}});
    auto& abilities = on.AddChild("Abilities");
    abilities.Add<Area>(Hang::TopLeft, Vec2{28, 28 + TopPanel + 12}, Vec2{PerkPanelWidth, AbilitySize});
    abilities.Add<ListLayout>(ListLayout::Direction::Across, 8.0f);
    display.m_AbilityList = abilities;
}

Ref<Label> AddCount(SceneObject& pad)
{
    auto& badge = pad.AddChild("Count");
    badge.Add<Area>(Hang::TopRight, Vec2{-8, -8}, Vec2{32, 32});
    badge.Add<Image>(Accent, 16)->m_StopsTouches = false;
    const auto text = AddText(badge, "Number", "0", SmallSize, Ink, Spot());
    text->m_Style.IsBold = true;
    text->m_Style.Align = TextAlign::Center;
    return text;
}

void AddSpectatorControls(SceneObject& on, InGameUIManager& display)
{
    auto& row = AddRow(on, "SpectorControls");
    row.Get<Area>()->SetSpot({Hang::Bottom, {0, 180}, {420, ControlHeight}});
    display.m_SpectorControls = row;
    display.m_FollowPreviousPlayerButton = AddButton(row, "FollowPreviousPlayerButton", "<");
    display.m_FollowNextPlayerButton = AddButton(row, "FollowNextPlayerButton", ">");
}

void AddChat(SceneObject& on, InGameUIManager& display)
{
    display.m_QuickMessageText = AddText(on, "QuickMessage", "", LabelSize, Light, {Hang::Top, {0, 108}, {900, 40}});
    display.m_QuickMessageText->m_Style.Align = TextAlign::Center;
    auto& chat = AddPanel(on, "Chat", {Hang::TopLeft, {28, 168}, {420, 0}});
    auto& messages = AddPanel(on, "QuickMessages", {Hang::TopLeft, {28, 168}, {420, 0}});
    display.m_ChatContainer = chat;
    display.m_QuickMessageContainer = messages;
    display.m_ChatMessageInputField = AddField(chat, "MessageField", "");
    display.m_SendChatMessageButton = AddButton(chat, "SendChatMessageButton", "Send");
    display.m_CloseChatButton = AddButton(chat, "CloseChatButton", "Close");
    display.m_OpenQuickMessageButton = AddButton(on, "OpenQuickMessageButton", "...", Look::Quiet, {Hang::TopLeft, {28, 168}, {64, 64}});
    display.m_CloseQuickMessageButton = AddButton(messages, "CloseQuickMessageButton", "Close");
    const std::pair<const char*, Ref<Button> InGameUIManager::*> buttons[] = {
        {"FollowMe", &InGameUIManager::m_QuickMessageFollowMeButton}, {"HoldHere", &InGameUIManager::m_QuickMessageHoldHereButton},
        {"NeedHelp", &InGameUIManager::m_QuickMessageNeedHelpButton}, {"Medic", &InGameUIManager::m_QuickMessageMedicButton},
        {"NeedAmmo", &InGameUIManager::m_QuickMessageNeedAmmoButton}, {"Affirmative", &InGameUIManager::m_QuickMessageAffirmativeButton},
        {"Negative", &InGameUIManager::m_QuickMessageNegativeButton}, {"Thanks", &InGameUIManager::m_QuickMessageThanksButton}};
    for (const auto& [name, button] : buttons)
        display.*button = AddButton(messages, name, name);
    chat.SetActive(false);
    messages.SetActive(false);
}
}

void AddBattleDisplay(SceneBuilder& scene)
{
    auto& screen = scene.Add("Display");
    screen.Add<ScreenLayer>();
    screen.Add<Korvane::View::ViewManager>();
    screen.Add<InGameLayoutManager>();
    const auto input = screen.Add<InGameInputManager>();
    const auto display = screen.Add<InGameUIManager>();
    const auto keys = screen.Add<KeyMap>();

    std::map<BattleInput, Ref<SceneObject>> pads;
    for (const auto& plan : Pads) {
        const bool isMain = plan.Input == BattleInput::FireRight;
        auto& pad = AddPad(screen, plan.Name, Drawing(plan.Icon), {plan.Corner, plan.Inwards, Vec2{plan.Size, plan.Size}}, plan.Key,
                           isMain ? Accent : Light.WithAlpha(0.55f));
        pads[plan.Input] = pad;
        input->SetControl(plan.Input, pad.Add<Button>());
        plan.Holds ? keys->Hold(plan.Key, pad) : keys->Press(plan.Key, pad);
    }
    keys->UseOutside([left = pads[BattleInput::FireLeft], right = pads[BattleInput::FireRight]](Vec2 mouse) -> KeyMap::Use {
        const auto player = Korvane::PlayerController::Instance();
        const auto camera = Korvane::PlayerCameraController::Instance();
        if (!player || !camera)
            return {};
        return {camera->Get<Camera>()->ScreenToWorld(mouse).x < player->Object().Position().x ? left : right};
    });

    auto& ability = AddPad(screen, "UsePerkAbilityButton", Drawing("controls/ability"), {Hang::BottomRight, {262, 224}, {SmallPad, SmallPad}}, Key::E);
    display->m_UsePerkAbilityButton = ability.Add<Button>();
    display->m_UsePerkAbilityCountText = AddCount(ability);
    display->m_EmotesButton = AddPad(screen, "EmotesButton", Drawing("controls/emote"), {Hang::BottomLeft, {250, 204}, {SmallPad, SmallPad}}, Key::T).Add<Button>();
    display->m_GrenadeText = AddCount(*pads[BattleInput::Grenade]);
    display->m_HealItemText = AddCount(*pads[BattleInput::Heal]);
    AddScore(screen, *display);
    const auto addMiddle = [&](const char* name, Spot spot) {
        const auto text = AddText(AddTopPanel(screen, name, spot), "Text", "", LabelSize, Light, Spot());
        text->m_Style.Align = TextAlign::Center;
        return text;
    };
    display->m_ObjectiveText = addMiddle("Objective", {Hang::Top, {0, 28}, {600, TopPanel}});
    display->m_AmmoText = addMiddle("Ammo", {Hang::Bottom, {0, 24}, {250, 56}});

    const auto take = AddButton(screen, "SwitchWeaponButton", "", Look::Plain, {Hang::Bottom, {0, 100}, {360, ControlHeight}});
    AddText(take->Object(), "Key", KeyLabel(Key::F), SmallSize, Muted, Margins(20, 4));
    take->Object().SetActive(false);
    display->m_SwitchWeaponButton = take->Object();
    display->m_SwitchWeaponText = take->Caption();
    input->SetControl(BattleInput::SwitchWeapon, take);
    keys->Press(Key::F, take->Object());

    auto& pause = AddPad(screen, "PauseButton", Drawing("controls/pause"), {Hang::TopRight, {28, 28}, {TopPanel, TopPanel}}, Key::None);
    display->m_PauseButton = pause.Add<Button>();
    AddMatchInfo(screen, *display);
    AddSpectatorControls(screen, *display);
    AddChat(screen, *display);
    AddPauseMenu(screen);
}
