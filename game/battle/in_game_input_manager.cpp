#include "game/battle/in_game_input_manager.h"

#include "engine/core/time.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using namespace Korvane::Control;

namespace {
// Deflections of joysticks, 0 to 1.
constexpr float CrouchThreshold = -0.4f;                    // vertical; the soldier crouches at this deflection or below
constexpr float CrouchingIgnoreMovementThreshold = 0.2f;    // horizontal; a crouching soldier ignores smaller deflections
constexpr float FireJoystickThreshold = 0.8f;               // horizontal; the soldier fires above this deflection

constexpr float MaxTapIntervals[] = {0.175f, 0.25f, 0.35f};    // seconds between two taps, for the options Fast, Normal and Slow
constexpr Vec2 DefaultThrowDirection{1, 1};

/// An input that is on for only one frame when its button is pressed, however long the button is held.
struct Press {
    BattleInput Input;
    Ref<Button> InGameUIManager::* Control;
};
constexpr Press Presses[] = {
    {BattleInput::Reload, &InGameUIManager::m_ReloadButton},
    {BattleInput::SwitchWeapon, &InGameUIManager::m_SwitchWeaponButton},    // takes a weapon from the ground
    {BattleInput::Heal, &InGameUIManager::m_HealButton},
    {BattleInput::SwapWeapon, &InGameUIManager::m_SwapWeaponButton},    // changes to the soldier's other weapon
    {BattleInput::UsePerkAbility, &InGameUIManager::m_UsePerkAbilityButton},
    {BattleInput::Interact, &InGameUIManager::m_InteractButton},
    {BattleInput::Unhide, &InGameUIManager::m_UnhideButton},
    {BattleInput::Chat, &InGameUIManager::m_OpenChatButton},
    {BattleInput::Emotes, &InGameUIManager::m_EmotesButton},
    {BattleInput::TakeDown, &InGameUIManager::m_TakeDownButton},
};

/// Returns the longest time between the two presses of a double tap, in seconds. `speed` is an option with the values Fast, Normal and
/// Slow.
template <class Speed>
float MaxTapInterval(Speed speed, const char* nameInErrorMessage)
{
    const auto index = static_cast<size_t>(speed);
    if (index >= std::size(MaxTapIntervals))
        throw Error(std::string("Invalid ") + nameInErrorMessage + ": " + EnumName(speed));
    return MaxTapIntervals[index];
}

/// Returns the longest time between the two taps that make the soldier leap, in seconds. The options call the leap an "evasive jump".
float MaxLeapTapInterval() { return MaxTapInterval(GameSettingManager::Instance().m_EvasiveJumpDetectSpeed, "EvasiveJumpDetectSpeed"); }

/// Returns the longest time between the two taps that start a tactical sprint, in seconds. The error for an invalid option calls it
/// `TacticalSprintDetectionSpeed`.
float MaxSprintTapInterval()
{
    return MaxTapInterval(GameSettingManager::Instance().m_TacticalSprintDetectSpeed, "TacticalSprintDetectionSpeed");
}

bool IsPlayerFacingLeft()
{
    const auto player = PlayerController::Instance();
    return player && player->Flipped();
}
}

/// Records a press. Returns whether the press is the second one of a double tap.
bool InGameInputManager::DoubleTap::RegisterPress(float maxInterval)
{
    const double previousPressAt = LastPressAt;
    LastPressAt = Time::Now();
    const float tolerance = Time::Delta();    // a press may be noticed one frame late
    return LastPressAt - previousPressAt <= static_cast<double>(maxInterval + tolerance);
}

void InGameInputManager::OnStart()
{
    const auto& display = InGameUIManager::Instance();
    display.m_CrouchButton->OnClick().Add(this, &InGameInputManager::ToggleCrouch);
    display.m_GrenadeJoystick->OnRelease().Add(this, [this](Vec2 direction) { Start(CoThrowGrenade(direction)); });
}

void InGameInputManager::OnFrame()
{
    if (InGameManager::Instance().Paused()) {
        ForceReset();    // in a multiplayer room the match goes on, and the soldier must not keep running
        return;
    }
    ReadMovement();
    ReadSprint();
    ReadFire();
    ReadPresses();
}

void InGameInputManager::ReadMovement()
{
    const bool usesButtons = GameSettingManager::Instance().m_MovementControl == MovementControl::Button;
    const float movement = usesButtons ? ReadMovementButtons() : ReadMovementJoystick();
    Set(BattleInput::Move, movement != 0);
    m_HorizontalMovement = IsOn(BattleInput::Move) ? movement : 0;    // 0 if the input is disabled
}

/// Returns the horizontal movement: -1 to the left, 1 to the right, 0 without a pressed button. A double tap on a button also sets the
/// input for a leap to that side.
float InGameInputManager::ReadMovementButtons()
{
    const auto& left = *InGameUIManager::Instance().m_MoveLeftButton;
    const auto& right = *InGameUIManager::Instance().m_MoveRightButton;
    const float maxInterval = MaxLeapTapInterval();
    // `RegisterPress` records a press, so it is only called in the frame of the press.
    const bool isLeftDoubleTap = left.WasPressed() && m_LeftTaps.RegisterPress(maxInterval);
    const bool isRightDoubleTap = right.WasPressed() && m_RightTaps.RegisterPress(maxInterval);
    Set(BattleInput::LeapLeft, isLeftDoubleTap);
    Set(BattleInput::LeapRight, isRightDoubleTap);
    if (left.IsPressed())
        return -1;
    return right.IsPressed() ? 1 : 0;
}

/// Returns the horizontal movement, from -1 (left) to 1 (right), and sets the inputs for crouching and leaping.
float InGameInputManager::ReadMovementJoystick()
{
    const auto& display = InGameUIManager::Instance();
    const auto& joystick = *display.m_MovementJoystick;
    if (GameSettingManager::Instance().m_JoystickCrouchControl == JoystickCrouchControl::On)
        Set(BattleInput::Crouch, joystick.Vertical() <= CrouchThreshold);
    Set(BattleInput::LeapFacingDirection, display.m_LeapingButton->WasPressed());
    const float movement = joystick.Horizontal();
    // A crouching soldier only walks if the joystick is far enough to the side.
    const bool isIgnored = IsOn(BattleInput::Crouch) && std::abs(movement) <= CrouchingIgnoreMovementThreshold;
    return isIgnored ? 0 : movement;
}

/// Sets the inputs of the sprint button. Holding it makes the soldier sprint. If it is held after a double tap, the soldier does the faster
/// tactical sprint.
void InGameInputManager::ReadSprint()
{
    const auto& button = *InGameUIManager::Instance().m_SprintButton;
    Set(BattleInput::Sprint, button.IsPressed());
    if (button.WasPressed()) {
        const bool isDoubleTap = m_SprintTaps.RegisterPress(MaxSprintTapInterval());
        Set(BattleInput::TacticalSprint, isDoubleTap);    // stays on until the button is released
    } else if (!button.IsPressed()) {
        Set(BattleInput::TacticalSprint, false);
    }
}

/// Sets the inputs for firing to the left and to the right. A single button fires to the side that the soldier faces.
void InGameInputManager::ReadFire()
{
    const auto& display = InGameUIManager::Instance();
    const auto control = GameSettingManager::Instance().m_FireControl;
    if (control == FireControl::TwoButtons) {
        Set(BattleInput::FireLeft, display.m_FireLeftButton->IsPressed());
        Set(BattleInput::FireRight, display.m_FireRightButton->IsPressed());
    } else if (control == FireControl::OneButton) {
        const bool isPressed = display.m_FireButton->IsPressed();
        Set(BattleInput::FireLeft, isPressed && IsPlayerFacingLeft());
        Set(BattleInput::FireRight, isPressed && !IsPlayerFacingLeft());
    } else {    // `FireControl::Joystick`
        const float deflection = display.m_FireJoystick->Horizontal();
        Set(BattleInput::FireLeft, deflection < -FireJoystickThreshold);
        Set(BattleInput::FireRight, deflection > FireJoystickThreshold);
    }
    const bool isGadgetPressed = display.m_FireGadgetWeaponButton->IsPressed();
    Set(BattleInput::FireGadgetWeaponLeft, isGadgetPressed && IsPlayerFacingLeft());
    Set(BattleInput::FireGadgetWeaponRight, isGadgetPressed && !IsPlayerFacingLeft());
}

/// Sets the inputs that are only on in the frame in which their button is pressed.
void InGameInputManager::ReadPresses()
{
    const auto& display = InGameUIManager::Instance();
    for (const auto& press : Presses) {
        const auto buttonMember = press.Control;
        const Button& button = *(display.*buttonMember);
        Set(press.Input, button.WasPressed());
    }
    if (GameSettingManager::Instance().m_GrenadeControl == GrenadeControl::Button)    // the joystick calls `CoThrowGrenade` instead
        Set(BattleInput::Grenade, display.m_GrenadeButton->WasPressed());
}

/// Turns the input for grenades on until the end of the frame, so that the soldier throws one.
Routine InGameInputManager::CoThrowGrenade(Vec2 direction)
{
    Set(BattleInput::Grenade, true);
    m_ThrowingGrenadeDirection = direction;
    co_await EndOfFrame();
    Set(BattleInput::Grenade, false);
    m_ThrowingGrenadeDirection = DefaultThrowDirection;
}

/// Turns an input on or off. A disabled input stays off.
void InGameInputManager::Set(BattleInput input, bool on)
{
    const auto index = static_cast<size_t>(input);
    m_Inputs.set(index, on && !m_Disabled.test(index));
}

void InGameInputManager::SetEnabled(BattleInput input, bool enabled)
{
    m_Disabled.set(static_cast<size_t>(input), !enabled);
    if (!enabled)
        Set(input, false);
}

void InGameInputManager::SetFireEnabled(bool enabled)
{
    for (const auto input :
         {BattleInput::FireLeft, BattleInput::FireRight, BattleInput::FireGadgetWeaponLeft, BattleInput::FireGadgetWeaponRight})
        SetEnabled(input, enabled);
}

void InGameInputManager::DisableAllInputs()
{
    m_Disabled.set();
    SetEnabled(BattleInput::Chat, true);
    ForceReset();
}

void InGameInputManager::ForceReset()
{
    m_Inputs.reset();
    m_HorizontalMovement = 0;
}
}
