#include "game/battle/in_game_input_manager.h"

#include "engine/core/time.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using namespace Korvane::Control;

namespace {
constexpr float CrouchThreshold = -0.4f, CrouchingIgnoreMovementThreshold = 0.2f, FireJoystickThreshold = 0.8f;
constexpr float Windows[] = {0.175f, 0.25f, 0.35f};    // seconds between two taps: fast, normal, slow

/// What a button asks for in the frame of its press.
struct Press {
    BattleInput Input;
    Ref<Button> InGameUIManager::* Control;
};
constexpr Press Presses[] = {
    {BattleInput::Reload, &InGameUIManager::m_ReloadButton},
    {BattleInput::SwitchWeapon, &InGameUIManager::m_SwitchWeaponButton},
    {BattleInput::Heal, &InGameUIManager::m_HealButton},
    {BattleInput::SwapWeapon, &InGameUIManager::m_SwapWeaponButton},
    {BattleInput::UsePerkAbility, &InGameUIManager::m_UsePerkAbilityButton},
    {BattleInput::Interact, &InGameUIManager::m_InteractButton},
    {BattleInput::Unhide, &InGameUIManager::m_UnhideButton},
    {BattleInput::Chat, &InGameUIManager::m_OpenChatButton},
    {BattleInput::Emotes, &InGameUIManager::m_EmotesButton},
    {BattleInput::TakeDown, &InGameUIManager::m_TakeDownButton},
};

template <class Speed>
float Window(Speed speed, const char* option)
{
    const auto number = static_cast<size_t>(speed);
    if (number >= std::size(Windows))
        throw Error(std::string("Invalid ") + option + ": " + EnumName(speed));
    return Windows[number];
}

bool IsFlipped()
{
    const auto player = PlayerController::Instance();
    return player && player->Flipped();
}
}

bool InGameInputManager::DoubleTap::Press(float window)
{
    const double before = std::exchange(LastPress, Time::Now());
    return LastPress - before <= static_cast<double>(window + Time::Delta());    // a press may be seen a frame late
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
        Rest();
        return;
    }
    ReadMovement();
    ReadFire();
    ReadPresses();
}

/// In a room the others fight on: he comes to a stand instead of freezing in his stride.
void InGameInputManager::Rest()
{
    m_Inputs.reset();
    m_HorizontalMovement = 0;
}

void InGameInputManager::ReadMovement()
{
    const auto& options = GameSettingManager::Instance();
    const auto& display = InGameUIManager::Instance();
    float movement = 0;
    if (options.m_MovementControl == MovementControl::Button) {
        const float window = Window(options.m_EvasiveJumpDetectSpeed, "EvasiveJumpDetectSpeed");
        movement = display.m_MoveLeftButton->IsPressed() ? -1.0f : display.m_MoveRightButton->IsPressed() ? 1.0f : 0.0f;
        Set(BattleInput::LeapLeft, display.m_MoveLeftButton->WasPressed() && m_LeapLeft.Press(window));
        Set(BattleInput::LeapRight, display.m_MoveRightButton->WasPressed() && m_LeapRight.Press(window));
    } else {
        const auto& stick = *display.m_MovementJoystick;
        if (options.m_JoystickCrouchControl == JoystickCrouchControl::On)
            Set(BattleInput::Crouch, stick.Vertical() <= CrouchThreshold);
        movement = stick.Horizontal();
        if (Is(BattleInput::Crouch) && std::abs(movement) <= CrouchingIgnoreMovementThreshold)
            movement = 0;
        Set(BattleInput::LeapFacingDirection, display.m_LeapingButton->WasPressed());
    }
    Set(BattleInput::Move, movement != 0);
    m_HorizontalMovement = Is(BattleInput::Move) ? movement : 0;

    const auto& sprint = *display.m_SprintButton;
    Set(BattleInput::Sprint, sprint.IsPressed());
    if (sprint.WasPressed())
        Set(BattleInput::TacticalSprint,
            m_TacticalSprint.Press(Window(options.m_TacticalSprintDetectSpeed, "TacticalSprintDetectionSpeed")));
    else if (!sprint.IsPressed())
        ResetTacticalSprint();
}

void InGameInputManager::ReadFire()
{
    const auto& display = InGameUIManager::Instance();
    const auto fire = [this](BattleInput left, BattleInput right, bool toLeft, bool toRight) {
        Set(left, toLeft);
        Set(right, toRight);
    };
    const auto control = GameSettingManager::Instance().m_FireControl;
    if (control == FireControl::TwoButtons) {
        fire(BattleInput::FireLeft, BattleInput::FireRight, display.m_FireLeftButton->IsPressed(), display.m_FireRightButton->IsPressed());
    } else if (control == FireControl::OneButton) {
        const bool fires = display.m_FireButton->IsPressed();
        fire(BattleInput::FireLeft, BattleInput::FireRight, fires && IsFlipped(), fires && !IsFlipped());
    } else {
        const float push = display.m_FireJoystick->Horizontal();
        const bool isFar = std::abs(push) > FireJoystickThreshold;
        fire(BattleInput::FireLeft, BattleInput::FireRight, isFar && push < 0, isFar && push > 0);
    }
    const bool fires = display.m_FireGadgetWeaponButton->IsPressed();
    fire(BattleInput::FireGadgetWeaponLeft, BattleInput::FireGadgetWeaponRight, fires && IsFlipped(), fires && !IsFlipped());
}

void InGameInputManager::ReadPresses()
{
    const auto& display = InGameUIManager::Instance();
    for (const auto& press : Presses)
        Set(press.Input, (display.*press.Control)->WasPressed());
    if (GameSettingManager::Instance().m_GrenadeControl == GrenadeControl::Button)
        Set(BattleInput::Grenade, display.m_GrenadeButton->WasPressed());
}

/// The stick was let go before this frame's reading; the soldier sees it until the frame's end.
Routine InGameInputManager::CoThrowGrenade(Vec2 direction)
{
    Set(BattleInput::Grenade, true);
    m_ThrowingGrenadeDirection = direction;
    co_await EndOfFrame();
    Set(BattleInput::Grenade, false);
    m_ThrowingGrenadeDirection = {1, 1};
}

// What may be asked for.

void InGameInputManager::Set(BattleInput input, bool on)
{
    const auto number = static_cast<size_t>(input);
    m_Inputs.set(number, on && !m_Disabled.test(number));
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
