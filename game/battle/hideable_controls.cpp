#include "game/battle/hideable_controls.h"

#include "game/frame/game_setting_manager.h"

namespace Korvane {
using namespace Control;

void HideableControls::ApplyOptions() const
{
    const auto& options = GameSettingManager::Instance();
    const bool hasJoystick = options.m_MovementControl == MovementControl::Joystick;
    MoveLeftButton->SetActive(!hasJoystick);
    MoveRightButton->SetActive(!hasJoystick);
    MovementJoystick->SetActive(hasJoystick);
    LeapingButton->SetActive(hasJoystick);    // without the joystick, a double tap on a movement button makes the soldier leap
    // If the player has chosen so, pulling the joystick down replaces the crouch button.
    const bool hasCrouchButton = !hasJoystick || options.m_JoystickCrouchControl == JoystickCrouchControl::Off;
    CrouchButton->SetActive(hasCrouchButton);
    if (StickCrouchKey)    // the label of the crouch key on the joystick
        StickCrouchKey->SetActive(!hasCrouchButton);

    FireLeftButton->SetActive(options.m_FireControl == FireControl::TwoButtons);
    FireRightButton->SetActive(options.m_FireControl == FireControl::TwoButtons);
    SingleFireButton->SetActive(options.m_FireControl == FireControl::OneButton);
    FireJoystick->SetActive(options.m_FireControl == FireControl::Joystick);
}
}
