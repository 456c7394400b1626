#pragma once

#include "engine/core/event.h"
#include "game/frame/options.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// The player's options. Whoever changes one calls `Save` and `Apply` afterwards.
class GameSettingManager : public PersistentManager<GameSettingManager> {
public:
    VFX::BloodControl m_BloodControl = VFX::BloodControl::On;
    VFX::BloodLevel m_BloodLevel = VFX::BloodLevel::Plenty;
    VFX::MaxBloodDecals m_MaxBloodDecals = VFX::MaxBloodDecals::Normal;
    VFX::CaseEjection m_CaseEjection = VFX::CaseEjection::On;
    VFX::SmokeEffect m_SmokeEffect = VFX::SmokeEffect::On;
    VFX::BodyAmputation m_BodyAmputation = VFX::BodyAmputation::Light;
    PhysicsQuality m_PhysicsQuality = PhysicsQuality::High;
    /// Buttons at first: a keyboard presses them, and a stick on the screen would stand for nothing there.
    Control::MovementControl m_MovementControl = Control::MovementControl::Button;
    Control::JoystickCrouchControl m_JoystickCrouchControl = Control::JoystickCrouchControl::On;
    Control::EvasiveJumpDetectSpeed m_EvasiveJumpDetectSpeed = Control::EvasiveJumpDetectSpeed::Normal;
    Control::TacticalSprintDetectSpeed m_TacticalSprintDetectSpeed = Control::TacticalSprintDetectSpeed::Slow;
    Control::FireControl m_FireControl = Control::FireControl::TwoButtons;
    Control::GrenadeControl m_GrenadeControl = Control::GrenadeControl::Button;
    VFX::Crosshair m_Crosshair = VFX::Crosshair::On;
    VFX::CameraShaking m_CameraShaking = VFX::CameraShaking::On;
    VFX::BorderEffect m_BorderEffect = VFX::BorderEffect::On;
    VFX::DisplayDamageText m_DisplayDamageText = VFX::DisplayDamageText::On;

    /// Keeps them for the next runs, and tells whoever listens.
    void Save();
    /// Puts those options into effect that act on the engine.
    void Apply();
    Event<>& OnGameSettingUpdated() { return m_OnGameSettingUpdated; }
    /// With the key of a control whose stored place changed.
    Event<const std::string&>& OnLayoutUpdated() { return m_OnLayoutUpdated; }

private:
    void OnSetUp() override;
    void Load();
    void Store() const;

    Event<> m_OnGameSettingUpdated;
    Event<const std::string&> m_OnLayoutUpdated;
};
}
