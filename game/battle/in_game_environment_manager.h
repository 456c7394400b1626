#pragma once

#include "engine/core/event.h"
#include "game/frame/singletons.h"

namespace Korvane {
enum class EnvironmentGravityType : int { Default = 0, Moon = 1 };

/// The argument is the object that made the noise.
using EnvironmentEvent = Event<SceneObject&>;

/// The gravity of the battle, and events for noises that alert guards.
class InGameEnvironmentManager : public SceneManager<InGameEnvironmentManager> {
public:
    Vec2 m_DefaultGravity{0, -9.8f};
    Vec2 m_MoonGravity{0, -3};

    static bool IsMoon() { return HasInstance() && Instance().m_GravityType == EnvironmentGravityType::Moon; }
    void ChangeGravityType(EnvironmentGravityType type);

    /// Raised on the master for each gunshot that guards can hear.
    EnvironmentEvent& OnGunShotResonated() { return m_OnGunShotResonated; }
    /// Raised on the master for each explosion.
    EnvironmentEvent& OnExplosionSoundResonated() { return m_OnExplosionSoundResonated; }

private:
    void OnSetUp() override { ChangeGravityType(EnvironmentGravityType::Default); }    // the previous battle may have changed it

    EnvironmentGravityType m_GravityType = EnvironmentGravityType::Default;
    EnvironmentEvent m_OnGunShotResonated;
    EnvironmentEvent m_OnExplosionSoundResonated;
};
}
