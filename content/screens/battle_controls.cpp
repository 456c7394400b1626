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
constexpr float GrenadeStickSize = 104;

const BattlePad& FindPad(std::string_view name)
{
    const auto nameOf = [](const BattlePad& pad) { return std::string_view(pad.Name); };
    return *std::ranges::find(BattlePads::Pads(), name, nameOf);
}

/// Adds a badge with a number to the corner of a control, for example the number of grenades that the player has left.
Ref<Label> AddCount(SceneObject& control)
{
    constexpr Vec2 overCorner{-8, -8};
    auto& badge = AddArea(control, "Count", {Anchor::TopRight, overCorner, {32, 32}});
    constexpr float cornerRadius = 16;
    badge.Add<Image>(AccentColor, cornerRadius)->m_StopsTouches = false;
    const auto text = AddText(badge, "Number", "0", SmallSize, DarkColor, Fill, TextAlign::Center);
    text->m_Style.IsBold = true;
    return text;
}

/// Adds a shadow that covers the pad, and shrinks until the player can use the pad again.
Ref<Animator> AddCooldown(SceneObject& pad)
{
    auto& shadow = AddArea(pad, "Cooldown", Fill);
    const float cornerRadius = FindPad(pad.Name()).Size / 2;    // makes the shadow as round as the pad
    shadow.Add<Image>(DarkColor.WithAlpha(0.8f), cornerRadius)->m_StopsTouches = false;
    return shadow.Add<Animator>("cooldown");
}

/// Adds numbers to the buttons for things that run out, and cooldowns to those that can't be used again at once.
void AddCountsAndCooldowns(InGameUIManager& display)
{
    display.m_GrenadesText = AddCount(display.m_GrenadeButton->Object());
    display.m_HealText = AddCount(display.m_HealButton->Object());
    display.m_UsePerkAbilityCountText = AddCount(display.m_UsePerkAbilityButton->Object());
    display.m_UsePerkAbilityCooldownAnimator = AddCooldown(display.m_UsePerkAbilityButton->Object());
    display.m_EmotesCooldownAnimator = AddCooldown(display.m_EmotesButton->Object());
}

/// Adds the buttons of the table `BattlePads::Pads()`. In each row, `ButtonField` and `HideableField` say in which fields of the
/// display the button is stored.
void AddPads(SceneObject& parent, InGameUIManager& display, KeyMap& keys)
{
    for (const auto& row : BattlePads::Pads()) {
        auto& pad = AddPad(parent, row.Name, Drawing(row.Icon), {row.ScreenCorner, row.Inwards, Vec2{row.Size, row.Size}});
        AddKeyCap(pad, row.Key);
        pad.Add<CustomLayoutReceiver>(row.Name);    // applies the position and size that the player has chosen
        display.*row.ButtonField = pad.Add<Button>();
        if (row.HideableField)    // null for buttons that the options never hide
            display.m_HideableControls.*row.HideableField = pad;
        if (row.Use == BattlePad::KeyUse::Hold)
            keys.MapHold(row.Key, pad);
        else
            keys.MapPress(row.Key, pad);
    }
    keys.MapHold(Key::J, display.m_FireButton->Object());    // in addition to the key that the table gives it
    // This button is shown while a second weapon, such as a grenade launcher, is mounted below the barrel of the current one.
    display.m_FireGadgetWeaponButton->Object().SetActive(false);
    AddCountsAndCooldowns(display);
}

/// Returns the direction in which the key throws a grenade: towards the mouse. Without a mouse, grenades fly diagonally up, to the side
/// that the player faces.
Vec2 GetGrenadeDirection()
{
    constexpr Vec2 upLeft{-1, 1}, upRight{1, 1};
    const auto player = PlayerController::Instance();
    if (!player)
        return upRight;
    const auto mouse = Input::MousePosition();
    if (!mouse)
        return player->Flipped() ? upLeft : upRight;
    const Vec2 target = PlayerCameraController::Instance().Get<Camera>()->ScreenToWorld(*mouse);
    return target - player->Object().Position();    // the joystick limits the length to 1
}

/// Adds a joystick that throws grenades. The options decide whether it replaces the grenade button, which has the same middle.
void AddGrenadeStick(SceneObject& parent, InGameUIManager& display, KeyMap& keys)
{
    const BattlePad& button = FindPad("GrenadeButton");
    const float overhang = (GrenadeStickSize - button.Size) / 2;    // how far the joystick reaches beyond each side of the button
    const Vec2 inwards = button.Inwards - Vec2{overhang, overhang};
    const auto stick = AddJoystick(parent, "GrenadeJoystick", {Anchor::BottomRight, inwards, Vec2{GrenadeStickSize, GrenadeStickSize}});
    AddIcon(stick->Object(), "Icon", Drawing("controls/grenade"), Margins(GrenadeStickSize * 0.36f), DarkColor);
    stick->Object().Add<CustomLayoutReceiver>("GrenadeButton");    // the layout editor moves the joystick together with the button
    AddKeyCap(stick->Object(), Key::G);
    keys.MapPush(Key::G, stick, GetGrenadeDirection);
    display.m_GrenadeJoystick = stick;
    display.m_GrenadeJoystickText = AddCount(stick->Object());
}

/// Adds the joysticks of the table `BattlePads::Sticks()`, and the keys that push them. In each row, `StickField` and `HideableField` say
/// in which fields of the display the joystick is stored.
void AddSticks(SceneObject& parent, InGameUIManager& display, KeyMap& keys)
{
    for (const auto& row : BattlePads::Sticks()) {
        const auto stick = AddJoystick(parent, row.Name, {row.ScreenCorner, row.Inwards, Vec2{row.Size, row.Size}});
        stick->Object().Add<CustomLayoutReceiver>(row.Name);    // applies the position and size that the player has chosen
        display.*row.StickField = stick;
        display.m_HideableControls.*row.HideableField = stick->Object();
        constexpr Vec2 distanceFromSide{-4, 0};    // negative: the key caps stick out of the joystick on both sides
        AddKeyCap(stick->Object(), row.Left, Anchor::Left, distanceFromSide);
        keys.MapPush(row.Left, stick, {-1, 0});
        AddKeyCap(stick->Object(), row.Right, Anchor::Right, distanceFromSide);
        keys.MapPush(row.Right, stick, {1, 0});
        const bool letsPlayerCrouch = row.Down != Key::None;
        if (letsPlayerCrouch) {
            display.m_HideableControls.StickCrouchKey = AddKeyCap(stick->Object(), row.Down, Anchor::Bottom);
            constexpr Vec2 slightlyDown{0, -0.5f};    // a full push would leave less for walking while the player crouches
            keys.MapPush(row.Down, stick, slightlyDown);
        }
    }
}

/// Adds two rows of buttons that are only shown while they are of use, for example beside a weapon that the player can pick up.
void AddContextButtons(SceneObject& parent, InGameUIManager& display, KeyMap& keys)
{
    constexpr Vec2 size{288, 64};    // high enough for a caption of two lines
    const auto addRow = [&](const char* name, float bottomMargin) -> SceneObject& {
        auto& row = parent.AddChild(name);
        row.Add<Area>(Anchor::Bottom, Vec2{0, bottomMargin}, Vec2{ContentWidth, size.y})->SetFit(Fit::Width);
        row.Add<ListLayout>(ListLayout::Direction::Across, Gap);
        return row;
    };
    const auto addButton = [&](SceneObject& row, const char* name, Key key) {
        const auto button = AddButton(row, name, "", Look::Plain, size);
        button->Caption()->Get<Area>()->SetPlacement(Margins(52, 4, 12, 4));
        button->Caption()->m_Style.Size = BodySize;
        button->Caption()->m_MinSize = 14;
        AddKeyCap(button->Object(), key, Anchor::Left, {14, 0});
        keys.MapPress(key, button->Object());
        button->Object().SetActive(false);
        return button;
    };
    constexpr float lowerMargin = 94, upperMargin = lowerMargin + size.y + 8;
    auto& lower = addRow("Things", lowerMargin);
    display.m_SwitchWeaponButton = addButton(lower, "SwitchWeaponButton", Key::F);
    display.m_InteractButton = addButton(lower, "InteractButton", Key::E);
    auto& upper = addRow("Stealth", upperMargin);
    display.m_UnhideButton = addButton(upper, "UnhideButton", Key::X);
    display.m_TakeDownButton = addButton(upper, "TakeDownButton", Key::V);
}

/// Returns which control a held mouse button presses: the fire control that the options have chosen. If the control has a direction, the
/// player fires towards the mouse.
KeyMap::MouseAction ChooseFireControl(const InGameUIManager& display, Vec2 mouse)
{
    const auto player = PlayerController::Instance();
    if (!player)
        return {};    // presses nothing
    const float mouseX = PlayerCameraController::Instance().Get<Camera>()->ScreenToWorld(mouse).x;
    const bool isLeftOfPlayer = mouseX < player->Object().Position().x;
    if (display.m_FireJoystick->Object().IsActive())
        return {display.m_FireJoystick->Object(), {isLeftOfPlayer ? -1.0f : 1.0f, 0}};
    if (display.m_FireButton->Object().IsActive())
        return {display.m_FireButton->Object()};
    const auto& button = isLeftOfPlayer ? display.m_FireLeftButton : display.m_FireRightButton;
    return {button->Object()};
}
}

/// Adds all buttons and joysticks with which the player moves and fights, and lets keys and the mouse press them.
void AddBattleControls(SceneObject& parent, InGameUIManager& display)
{
    auto& controls = AddArea(parent, "CharacterControls", Fill);
    const auto keys = controls.Add<KeyMap>();
    display.m_CharacterControls = controls;
    AddPads(controls, display, *keys);
    AddSticks(controls, display, *keys);
    AddGrenadeStick(controls, display, *keys);
    AddContextButtons(controls, display, *keys);
    // Decides what a held mouse button does while the mouse is over no control.
    keys->SetMouseAction([&display](Vec2 mouse) { return ChooseFireControl(display, mouse); });
}
}
