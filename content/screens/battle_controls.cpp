#include "content/screens/battle_controls.h"

#include "content/screens/battle_pads.h"
#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/list_layout.h"
#include "engine/motion/animator.h"
#include "game/menus/custom_layout_control.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
using namespace Style;
using View::CustomLayoutReceiver;

namespace {
constexpr float GrenadeStick = 104;    // around the middle of the button whose place it takes

Ref<Label> AddCount(SceneObject& control)
{
    auto& badge = AddArea(control, "Count", {Hang::TopRight, {-8, -8}, {32, 32}});
    badge.Add<Image>(Accent, 16)->m_StopsTouches = false;
    const auto text = AddText(badge, "Number", "0", SmallSize, Ink, Spot(), TextAlign::Center);
    text->m_Style.IsBold = true;
    return text;
}

/// A shadow that draws back from the pad.
Ref<Animator> AddCooldown(SceneObject& pad)
{
    auto& shadow = AddArea(pad, "Cooldown", Spot());
    shadow.Add<Image>(Ink.WithAlpha(0.8f), pad.Get<Area>()->WantedSize(0).x / 2)->m_StopsTouches = false;
    return shadow.Add<Animator>("cooldown");
}

void AddPads(SceneObject& on, InGameUIManager& display, KeyMap& keys)
{
    for (const auto& plan : BattlePads::Pads()) {
        auto& pad = AddPad(on, plan.Name, Drawing(plan.Icon), {plan.Corner, plan.Inwards, Vec2{plan.Size, plan.Size}}, plan.Key);
        pad.Add<CustomLayoutReceiver>(plan.Name);
        display.*plan.Control = pad.Add<Button>();
        if (plan.Place)
            display.m_ArrangedControls.*plan.Place = pad;
        plan.Holds ? keys.Hold(plan.Key, pad) : keys.Press(plan.Key, pad);
    }
    keys.Hold(Key::J, display.m_FireButton->Object());    // one button fires for both keys
    display.m_FireGadgetWeaponButton->Object().SetActive(false);
    display.m_GrenadesText = AddCount(display.m_GrenadeButton->Object());
    display.m_HealText = AddCount(display.m_HealButton->Object());
    display.m_UsePerkAbilityCountText = AddCount(display.m_UsePerkAbilityButton->Object());
    display.m_UsePerkAbilityCooldownAnimator = AddCooldown(display.m_UsePerkAbilityButton->Object());
    display.m_EmotesCooldownAnimator = AddCooldown(display.m_EmotesButton->Object());
}

/// Towards the mouse, or ahead where there is none.
Vec2 AimGrenade()
{
    const auto player = PlayerController::Instance();
    const auto mouse = Input::MousePosition();
    if (!player || !mouse)
        return {player && player->Flipped() ? -1.0f : 1.0f, 1};
    return PlayerCameraController::Instance().Get<Camera>()->ScreenToWorld(*mouse) - player->Object().Position();
}

void AddSticks(SceneObject& on, InGameUIManager& display, KeyMap& keys)
{
    for (const auto& plan : BattlePads::Sticks()) {
        const auto stick = AddJoystick(on, plan.Name, {plan.Corner, plan.Inwards, Vec2{plan.Size, plan.Size}});
        stick->Object().Add<CustomLayoutReceiver>(plan.Name);
        display.*plan.Control = stick;
        display.m_ArrangedControls.*plan.Place = stick->Object();
        for (const auto& [key, side, push] : {std::tuple{plan.Left, Hang::Left, Vec2{-1, 0}},
                                              {plan.Right, Hang::Right, Vec2{1, 0}},
                                              {plan.Down, Hang::Bottom, Vec2{0, -1}}}) {
            if (key == Key::None)
                continue;
            auto& cap = AddKeyCap(stick->Object(), key, side, push.x != 0 ? Vec2{-4, 0} : Vec2{0, -4});
            if (key == plan.Down)
                display.m_ArrangedControls.StickCrouchKey = cap;
            keys.Push(key, stick, push);
        }
    }
    const auto button = std::ranges::find(BattlePads::Pads(), &InGameUIManager::m_GrenadeButton, &BattlePad::Control);
    const float wider = (GrenadeStick - button->Size) / 2;
    const Vec2 place = button->Inwards - Vec2{wider, wider};
    const auto grenade = AddJoystick(on, "GrenadeJoystick", {Hang::BottomRight, place, Vec2{GrenadeStick, GrenadeStick}});
    AddImage(grenade->Object(), "Icon", Drawing("controls/grenade"), Margins(GrenadeStick * 0.36f), Ink)->m_StopsTouches = false;
    grenade->Object().Add<CustomLayoutReceiver>("GrenadeButton");
    AddKeyCap(grenade->Object(), Key::G);
    keys.Push(Key::G, grenade, AimGrenade);
    display.m_GrenadeJoystick = grenade;
    display.m_GrenadeJoystickText = AddCount(grenade->Object());
}

/// What can be done just here, side by side.
void AddOccasions(SceneObject& on, InGameUIManager& display, KeyMap& keys)
{
    constexpr Vec2 size{288, 64};    // two lines
    const auto addRow = [&](const char* name, float up) -> SceneObject& {
        auto& row = on.AddChild(name);
        row.Add<Area>(Hang::Bottom, Vec2{0, up}, Vec2{0, size.y})->SetFit(Fit::Width);
        row.Add<ListLayout>(ListLayout::Direction::Across, Gap);
        return row;
    };
    const auto add = [&](SceneObject& row, const char* name, Key key) {
        const auto button = AddButton(row, name, "", Look::Plain, size);
        button->Caption()->Get<Area>()->SetSpot(Margins(52, 4, 12, 4));
        button->Caption()->m_Style.Size = BodySize;
        button->Caption()->m_SmallestSize = 14;
        AddKeyCap(button->Object(), key, Hang::Left, {14, 0});
        keys.Press(key, button->Object());
        button->Object().SetActive(false);
        return button;
    };
    auto& lower = addRow("Things", 94);
    display.m_SwitchWeaponButton = add(lower, "SwitchWeaponButton", Key::F);
    display.m_InteractButton = add(lower, "InteractButton", Key::E);
    auto& upper = addRow("Stealth", 166);
    display.m_UnhideButton = add(upper, "UnhideButton", Key::X);
    display.m_TakeDownButton = add(upper, "TakeDownButton", Key::V);
}

/// The mouse fires to its side of the soldier, with whatever the options show.
KeyMap::Use FireWithMouse(const InGameUIManager& display, Vec2 mouse)
{
    const auto player = PlayerController::Instance();
    if (!player)
        return {};
    const bool toLeft = PlayerCameraController::Instance().Get<Camera>()->ScreenToWorld(mouse).x < player->Object().Position().x;
    if (display.m_FireJoystick->Object().IsActive())
        return {display.m_FireJoystick->Object(), {toLeft ? -1.0f : 1.0f, 0}};
    if (display.m_FireButton->Object().IsActive())
        return {display.m_FireButton->Object()};
    return {(toLeft ? display.m_FireLeftButton : display.m_FireRightButton)->Object()};
}
}

void AddBattleControls(SceneObject& on, InGameUIManager& display)
{
    auto& controls = AddArea(on, "CharacterControls", Spot());
    const auto keys = controls.Add<KeyMap>();
    display.m_CharacterControls = controls;
    AddPads(controls, display, *keys);
    AddSticks(controls, display, *keys);
    AddOccasions(controls, display, *keys);
    keys->UseOutside([&display](Vec2 mouse) { return FireWithMouse(display, mouse); });
}
}
