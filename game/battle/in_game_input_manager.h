#pragma once

#include "engine/core/math.h"
#include "game/frame/singletons.h"

#include <bitset>

namespace Korvane {
// clang-format off
/// What the player can ask his soldier to do.
enum class BattleInput : uint8_t {
    // As long as the control is held.
    Move, FireLeft, FireRight, FireGadgetWeaponLeft, FireGadgetWeaponRight, Sprint,
    // In the frame of the press. `SwapWeapon` draws the second one that he carries, `SwitchWeapon` takes the one on the ground.
    Reload, SwitchWeapon, Grenade, Heal, SwapWeapon, UsePerkAbility, Interact, Unhide, Chat, Emotes, TakeDown,
    LeapLeft, LeapRight, LeapFacingDirection,
    // Until something else changes them.
    Crouch, TacticalSprint,
    Count
};
// clang-format on

/// Reads the controls of the display once a frame, as the player's options say. Keys come in through the same controls.
class InGameInputManager : public SceneManager<InGameInputManager> {
public:
    bool Is(BattleInput input) const { return m_Inputs.test(static_cast<size_t>(input)); }
    /// -1 to 1.
    float HorizontalMovement() const { return m_HorizontalMovement; }
    /// Of a grenade thrown with its stick.
    Vec2 ThrowingGrenadeDirection() const { return m_ThrowingGrenadeDirection; }

    /// What is disabled isn't asked for, whatever the player presses.
    void SetEnabled(BattleInput input, bool enabled);
    void EnableAllInputs() { m_Disabled.reset(); }
    /// Only the chat goes on.
    void DisableAllInputs();
    void EnableFire() { SetFireEnabled(true); }
    void DisableFire() { SetFireEnabled(false); }

    /// Forgets what was asked for, until the next frame reads anew.
    void ForceReset();
    void ToggleCrouch() { Set(BattleInput::Crouch, !Is(BattleInput::Crouch)); }
    void ResetCrouch() { Set(BattleInput::Crouch, false); }
    void ResetTacticalSprint() { Set(BattleInput::TacticalSprint, false); }

private:
    /// The last press of a control that means more when pressed twice.
    struct DoubleTap {
        double LastPress = -1000;    // game seconds
        /// Remembers one more. Returns whether it came within so many seconds of the last one.
        bool Press(float window);
    };

    void OnStart() override;
    void OnFrame() override;
    Routine CoThrowGrenade(Vec2 direction);
    void ReadMovement();
    void ReadFire();
    void ReadPresses();
    void Rest();
    void Set(BattleInput input, bool on);
    void SetFireEnabled(bool enabled);

    std::bitset<static_cast<size_t>(BattleInput::Count)> m_Inputs, m_Disabled;
    float m_HorizontalMovement = 0;
    Vec2 m_ThrowingGrenadeDirection{1, 1};
    DoubleTap m_LeapLeft, m_LeapRight, m_TacticalSprint;
};
}
