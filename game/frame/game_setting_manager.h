#pragma once

#include "engine/core/event.h"
#include "game/frame/options.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// The player's options. After changing some of them, call `Save` and `Apply`.
class GameSettingManager : public PersistentManager<GameSettingManager> {
public:
    VFX::BloodControl m_BloodControl = VFX::BloodControl::On;
    VFX::BloodLevel m_BloodLevel = VFX::BloodLevel::Plenty;
    VFX::MaxBloodDecals m_MaxBloodDecals = VFX::MaxBloodDecals::Normal;
    VFX::CaseEjection m_CaseEjection = VFX::CaseEjection::On;
    VFX::SmokeEffect m_SmokeEffect = VFX::SmokeEffect::On;
    VFX::BodyAmputation m_BodyAmputation = VFX::BodyAmputation::Light;
    PhysicsQuality m_PhysicsQuality = PhysicsQuality::High;
    /// The default is `Button`, since on-screen buttons match the keys of a keyboard better than an on-screen joystick.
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

    /// Writes all options to the preferences and raises `OnGameSettingUpdated`.
    void Save();
    /// Applies the options that change settings of the engine.
    void Apply();
    Event<>& OnGameSettingUpdated() { return m_OnGameSettingUpdated; }
    /// Raised when the stored position of a control on the screen has changed.
    Event<const std::string& /*controlKey*/>& OnLayoutUpdated() { return m_OnLayoutUpdated; }

private:
    void OnSetUp() override;
    void Load();
    void Store() const;

    Event<> m_OnGameSettingUpdated;
    Event<const std::string&> m_OnLayoutUpdated;
};
}
