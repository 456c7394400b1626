#include "game/battle/in_game_input_manager.h"

#include "engine/core/time.h"
#include "game/frame/dependency_controller.h"
#include "game/frame/game_setting_manager.h"
#include "game/player/player_controller.h"

namespace {
constexpr BattleInput Held[] = {BattleInput::MoveLeft, BattleInput::MoveRight, BattleInput::FireLeft, BattleInput::FireRight,
                                BattleInput::Sprint};
constexpr BattleInput FirstPulse = BattleInput::Reload, LastPulse = BattleInput::LeapRight;
constexpr float Windows[] = {0.175f, 0.25f, 0.35f};    // seconds between two taps: fast, normal, slow

float Window(auto speed) { return Windows[std::min(static_cast<size_t>(speed), std::size(Windows) - 1)]; }
}

bool InGameInputManager::DoubleTap::Check(bool isHeld, float window)
{
    if (!isHeld || std::exchange(WasHeld, isHeld)) {
        WasHeld = isHeld;
        return false;
    }
    const bool isSecond = LastPress >= 0 && Time::RealNow() - LastPress <= window;
    LastPress = isSecond ? -1 : Time::RealNow();
    return isSecond;
}

void InGameInputManager::OnStart()
{
    s_Instance = *this;
    for (auto input = static_cast<size_t>(FirstPulse); input <= static_cast<size_t>(LastPulse); ++input) {
        if (m_Controls[input])
            m_Controls[input]->OnClick().Add(this, [this, input] { m_Inputs.set(input, m_Enabled); });
    }
    if (const auto crouch = m_Controls[static_cast<size_t>(BattleInput::Crouch)])
        crouch->OnClick().Add(this, [this] { Set(BattleInput::Crouch, m_Enabled && !Is(BattleInput::Crouch)); });
    DependencyController::SetLoaded("InGameInputManager", DependencyType::Local);
}

bool InGameInputManager::IsHeld(BattleInput input) const
{
    const auto& control = m_Controls[static_cast<size_t>(input)];
    return m_Enabled && control && control->IsPressed();
}

void InGameInputManager::OnFrame()
{
    for (const auto input : Held)
        Set(input, IsHeld(input));
    const auto player = Korvane::PlayerController::Instance();
    const bool firesGadget = IsHeld(BattleInput::FireGadgetWeaponRight), facesLeft = player && player->Flipped();
    Set(BattleInput::FireGadgetWeaponLeft, firesGadget && facesLeft);
    Set(BattleInput::FireGadgetWeaponRight, firesGadget && !facesLeft);
    const bool hasOptions = GameSettingManager::HasInstance();
    const float leap = hasOptions ? Window(GameSettingManager::Instance().m_EvasiveJumpDetectSpeed) : Windows[0];
    const float sprint = hasOptions ? Window(GameSettingManager::Instance().m_TacticalSprintDetectSpeed) : Windows[2];
    if (m_LeapLeft.Check(Is(BattleInput::MoveLeft), leap))
        Set(BattleInput::LeapLeft, true);
    if (m_LeapRight.Check(Is(BattleInput::MoveRight), leap))
        Set(BattleInput::LeapRight, true);
    if (m_TacticalSprint.Check(Is(BattleInput::Sprint), sprint))
        Set(BattleInput::TacticalSprint, true);
    if (!Is(BattleInput::Sprint))
        ResetTacticalSprint();
}

/// What was pressed counts for one frame.
void InGameInputManager::OnLateFrame()
{
    for (auto input = static_cast<size_t>(FirstPulse); input <= static_cast<size_t>(LastPulse); ++input)
        m_Inputs.reset(input);
}

void InGameInputManager::DisableAllInputs()
{
    m_Enabled = false;
    m_Inputs.reset();
}
