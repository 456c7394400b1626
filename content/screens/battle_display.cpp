#include "content/screens/battle_display.h"

#include "content/screens/pause_menu.h"
#include "content/screens/style.h"
#include "engine/drawing/camera.h"
#include "engine/interface/key_map.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_layout_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/menus/custom_layout_control.h"
#include "game/menus/in_game_pause_view.h"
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

/// Hands the battle over to the pause menu, and back.
class PauseOpener : public Component {
public:
    Ref<Button> m_PauseButton;

private:
    void OnStart() override
    {
        using Korvane::View::ViewManager;
        ViewManager::Initialize();
        ViewManager::Deactivate();
        auto& match = InGameManager::Instance();
        match.OnGamePause().Add(this, [] { ViewManager::Activate(Korvane::View::InGamePauseView::Instance()); });
        match.OnGameResume().Add(this, [] { ViewManager::Deactivate(); });
        m_PauseButton->OnClick().Add(this, [] { InGameManager::Instance().PauseGame(); });
    }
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
}

void AddBattleDisplay(SceneBuilder& scene)
{
    auto& screen = scene.Add("Display");
    screen.Add<ScreenLayer>();
    screen.Add<InGameLayoutManager>();
    const auto input = screen.Add<InGameInputManager>();
    const auto display = screen.Add<InGameUIManager>();
    const auto keys = screen.Add<KeyMap>();

    std::map<BattleInput, Ref<SceneObject>> pads;
    for (const auto& plan : Pads) {
        const bool isMain = plan.Input == BattleInput::FireRight;
        auto& pad = AddPad(screen, plan.Name, Drawing(plan.Icon), {plan.Corner, plan.Inwards, Vec2{plan.Size, plan.Size}}, plan.Key,
                           isMain ? Accent : Light.WithAlpha(0.55f));
        pad.Add<Korvane::View::CustomLayoutReceiver>(plan.Name);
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
    keys->Press(Key::Escape, pause);
    screen.Add<PauseOpener>()->m_PauseButton = pause.Add<Button>();
    AddPauseMenu(scene);
}
