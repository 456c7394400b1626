#include "game/frame/game_setting_manager.h"

#include "engine/core/time.h"
#include "engine/storage/preferences.h"
#include "engine/storage/record.h"

namespace Korvane {
namespace {
using Manager = GameSettingManager;

/// All options with their keys in the preferences.
constexpr std::tuple Options{
    Field{"BloodControl", &Manager::m_BloodControl},
    Field{"BloodLevel", &Manager::m_BloodLevel},
    Field{"MaxBloodDecals", &Manager::m_MaxBloodDecals},
    Field{"CaseEjection", &Manager::m_CaseEjection},
    Field{"SmokeEffect", &Manager::m_SmokeEffect},
    Field{"BodyAmputation", &Manager::m_BodyAmputation},
    Field{"PhysicsQuality", &Manager::m_PhysicsQuality},
    Field{"MovementControl", &Manager::m_MovementControl},
    Field{"JoystickCrouchControl", &Manager::m_JoystickCrouchControl},
    Field{"EvasiveJumpDetectSpeed", &Manager::m_EvasiveJumpDetectSpeed},
    Field{"TacticalSprintDetectSpeed", &Manager::m_TacticalSprintDetectSpeed},
    Field{"FireControl", &Manager::m_FireControl},
    Field{"GrenadeControl", &Manager::m_GrenadeControl},
    Field{"Crosshair", &Manager::m_Crosshair},
    Field{"CameraShaking", &Manager::m_CameraShaking},
    Field{"BorderEffect", &Manager::m_BorderEffect},
    Field{"DisplayDamageText", &Manager::m_DisplayDamageText},
};
constexpr const char* HasOptionsKey = "GameSettingSet";

/// Calls `visit(key, member)` for each option, where `member` is a pointer to a member of `GameSettingManager`.
template <class Visitor>
void ForEachOption(Visitor visit)
{
    std::apply([&](const auto&... option) { (visit(option.Name, option.Member), ...); }, Options);
}
}

void GameSettingManager::OnSetUp()
{
    if (!Preferences::Has(HasOptionsKey))
        Store();
    Load();
    Apply();
}

void GameSettingManager::Load()
{
    ForEachOption([this](const char* key, auto member) {
        auto& option = this->*member;
        option = static_cast<std::decay_t<decltype(option)>>(Preferences::GetInt(key, static_cast<int>(option)));
    });
}

void GameSettingManager::Store() const
{
    ForEachOption([this](const char* key, auto member) { Preferences::SetInt(key, static_cast<int>(this->*member)); });
    Preferences::SetInt(HasOptionsKey, 1);
}

void GameSettingManager::Save()
{
    Store();
    m_OnGameSettingUpdated.Raise();
}

/// Puts the chosen quality of the physics into effect. The numbers are seconds.
void GameSettingManager::Apply()
{
    switch (m_PhysicsQuality) {
    case PhysicsQuality::High: Time::SetPhysicsStep(0.03f); break;
    case PhysicsQuality::Medium: Time::SetPhysicsStep(0.035f); break;
    case PhysicsQuality::Low: Time::SetPhysicsStep(0.04f); break;
    }
}
}
