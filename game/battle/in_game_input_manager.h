#pragma once

#include "engine/core/math.h"
#include "game/frame/singletons.h"

#include <bitset>

namespace Korvane {
// clang-format off
/// The inputs with which the local player controls the soldier.
enum class BattleInput : uint8_t {
    // On as long as the control is held.
    Move, FireLeft, FireRight, FireGadgetWeaponLeft, FireGadgetWeaponRight, Sprint,
    // On only in the frame of the press. `SwapWeapon` changes to the soldier's other weapon, `SwitchWeapon` takes one from the ground.
    Reload, SwitchWeapon, Grenade, Heal, SwapWeapon, UsePerkAbility, Interact, Unhide, Chat, Emotes, TakeDown,
    LeapLeft, LeapRight, LeapFacingDirection,
    // Stay on until something turns them off.
    Crouch, TacticalSprint,
    Count
};
// clang-format on

/// Reads the buttons and joysticks on the screen in each frame, according to the player's options. The keyboard works by pressing these,
/// too.
class InGameInputManager : public SceneManager<InGameInputManager> {
public:
    bool IsOn(BattleInput input) const { return m_Inputs.test(static_cast<size_t>(input)); }
    /// -1 is full speed to the left, 1 to the right.
    float HorizontalMovement() const { return m_HorizontalMovement; }
    /// The direction in which the player has pushed the grenade joystick. Valid while `BattleInput::Grenade` is on.
    Vec2 ThrowingGrenadeDirection() const { return m_ThrowingGrenadeDirection; }

    /// A disabled input stays off, whatever the player presses.
    void SetEnabled(BattleInput input, bool enabled);
    void EnableAllInputs() { m_Disabled.reset(); }
    /// Disables all inputs except the chat.
    void DisableAllInputs();
    void EnableFire() { SetFireEnabled(true); }
    void DisableFire() { SetFireEnabled(false); }

    /// Releases all inputs, including crouching, but disables none. Controls that are still held count again from the next frame on.
    void ForceReset();
    void ToggleCrouch() { Set(BattleInput::Crouch, !IsOn(BattleInput::Crouch)); }
    void ResetCrouch() { Set(BattleInput::Crouch, false); }
    void ResetTacticalSprint() { Set(BattleInput::TacticalSprint, false); }

private:
    struct DoubleTap {
        double LastPressAt = -1000;    // game time, in seconds; at first long ago, so that a single press is no double tap
        /// Records a press. Returns whether it followed the previous one within this time (seconds).
        bool RegisterPress(float maxInterval);
    };

    void OnStart() override;
    void OnFrame() override;
    Routine CoThrowGrenade(Vec2 direction);
    void ReadMovement();
    float ReadMovementButtons();
    float ReadMovementJoystick();
    void ReadSprint();
    void ReadFire();
    void ReadPresses();
    void Set(BattleInput input, bool on);
    void SetFireEnabled(bool enabled);

    std::bitset<static_cast<size_t>(BattleInput::Count)> m_Inputs, m_Disabled;
    float m_HorizontalMovement = 0;
    Vec2 m_ThrowingGrenadeDirection{1, 1};
    DoubleTap m_LeftTaps, m_RightTaps, m_SprintTaps;
};
}
