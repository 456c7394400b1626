#pragma once

#include "engine/interface/button.h"

#include <array>
#include <bitset>

/// What the player can ask his soldier to do.
enum class BattleInput : uint8_t {
    // As long as the control is held.
    MoveLeft, MoveRight, FireLeft, FireRight, FireGadgetWeaponLeft, FireGadgetWeaponRight, Sprint,
    // In the frame of the press.
    Reload, SwitchWeapon, Grenade, Heal, SwapWeapon, UsePerkAbility, Interact, Emotes, TakeDown, LeapFacingDirection, LeapLeft, LeapRight,
    // Until something else changes them.
    Crouch, TacticalSprint,
    Count
};

/// Reads the battle's controls once a frame. Keys come in through the same controls.
class InGameInputManager : public Component {
public:
    static InGameInputManager& Instance() { return *s_Instance; }
    static bool HasInstance() { return s_Instance != nullptr; }

    /// Which button of the screen it is. One without a button is never asked for.
    void SetControl(BattleInput input, Ref<Button> button) { m_Controls[static_cast<size_t>(input)] = button; }

    bool Is(BattleInput input) const { return m_Inputs.test(static_cast<size_t>(input)); }
    /// -1 to 1.
    float HorizontalMovement() const
    {
        return static_cast<float>(Is(BattleInput::MoveRight)) - static_cast<float>(Is(BattleInput::MoveLeft));
    }
    /// Where the aiming stick points.
    Vec2 ThrowingGrenadeDirection() const { return m_ThrowingGrenadeDirection; }
    void ResetCrouch() { Set(BattleInput::Crouch, false); }
    void ResetTacticalSprint() { Set(BattleInput::TacticalSprint, false); }

    void EnableAllInputs() { m_Enabled = true; }
    void DisableAllInputs();

private:
    /// Two presses within a short time.
    struct DoubleTap {
        double LastPress = -1;
        bool WasHeld = false;
        bool Check(bool isHeld, float window);
    };

    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Set(BattleInput input, bool on) { m_Inputs.set(static_cast<size_t>(input), on); }
    bool IsHeld(BattleInput input) const;

    inline static Ref<InGameInputManager> s_Instance;
    std::array<Ref<Button>, static_cast<size_t>(BattleInput::Count)> m_Controls;
    std::bitset<static_cast<size_t>(BattleInput::Count)> m_Inputs;
    Vec2 m_ThrowingGrenadeDirection{1, 1};
    DoubleTap m_LeapLeft, m_LeapRight, m_TacticalSprint;
    bool m_Enabled = true;
};
