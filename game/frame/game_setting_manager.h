#pragma once

#include "engine/core/event.h"
#include "game/frame/options.h"
#include "game/frame/singletons.h"

/// The player's options. Whoever changes one calls `Save` and `Apply` afterwards.
class GameSettingManager : public PersistentManager<GameSettingManager> {
public:
    Korvane::VFX::BloodControl m_BloodControl = Korvane::VFX::BloodControl::On;
    Korvane::VFX::BloodLevel m_BloodLevel = Korvane::VFX::BloodLevel::Plenty;
    Korvane::VFX::MaxBloodDecals m_MaxBloodDecals = Korvane::VFX::MaxBloodDecals::Normal;
    Korvane::VFX::CaseEjection m_CaseEjection = Korvane::VFX::CaseEjection::On;
    Korvane::VFX::SmokeEffect m_SmokeEffect = Korvane::VFX::SmokeEffect::On;
    Korvane::VFX::BodyAmputation m_BodyAmputation = Korvane::VFX::BodyAmputation::Light;
    PhysicsQuality m_PhysicsQuality = PhysicsQuality::High;
    /// Buttons at first: a keyboard presses them, and a stick on the screen would stand for nothing there.
    Korvane::Control::MovementControl m_MovementControl = Korvane::Control::MovementControl::Button;
    Korvane::Control::JoystickCrouchControl m_JoystickCrouchControl = Korvane::Control::JoystickCrouchControl::On;
    Korvane::Control::EvasiveJumpDetectSpeed m_EvasiveJumpDetectSpeed = Korvane::Control::EvasiveJumpDetectSpeed::Normal;
    Korvane::Control::TacticalSprintDetectSpeed m_TacticalSprintDetectSpeed = Korvane::Control::TacticalSprintDetectSpeed::Slow;
    Korvane::Control::FireControl m_FireControl = Korvane::Control::FireControl::TwoButtons;
    Korvane::Control::GrenadeControl m_GrenadeControl = Korvane::Control::GrenadeControl::Button;
    Korvane::VFX::Crosshair m_Crosshair = Korvane::VFX::Crosshair::On;
    Korvane::VFX::CameraShaking m_CameraShaking = Korvane::VFX::CameraShaking::On;
    Korvane::VFX::BorderEffect m_BorderEffect = Korvane::VFX::BorderEffect::On;
    Korvane::VFX::DisplayDamageText m_DisplayDamageText = Korvane::VFX::DisplayDamageText::On;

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
