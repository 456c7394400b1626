#pragma once

#include "engine/core/event.h"
#include "game/frame/singletons.h"

namespace Korvane {
enum class EnvironmentGravityType : int { Default = 0, Moon = 1 };

/// With the object that was heard.
using EnvironmentEvent = Event<SceneObject&>;

/// The battle's gravity, and who hears shots and explosions.
class InGameEnvironmentManager : public SceneManager<InGameEnvironmentManager> {
public:
    Vec2 m_DefaultGravity{0, -9.8f};
    Vec2 m_MoonGravity{0, -3};

    static bool IsMoon() { return HasInstance() && Instance().m_GravityType == EnvironmentGravityType::Moon; }
    void ChangeGravityType(EnvironmentGravityType type);

    EnvironmentEvent& OnGunShotResonated() { return m_OnGunShotResonated; }
    EnvironmentEvent& OnExplosionSoundResonated() { return m_OnExplosionSoundResonated; }

private:
    void OnSetUp() override { ChangeGravityType(EnvironmentGravityType::Default); }    // the last battle may have ended on the moon

    EnvironmentGravityType m_GravityType = EnvironmentGravityType::Default;
    EnvironmentEvent m_OnGunShotResonated;
    EnvironmentEvent m_OnExplosionSoundResonated;
};
}
