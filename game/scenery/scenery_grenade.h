#pragma once

#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/weapons/explosive.h"

namespace Korvane {
/// A grenade in a scripted scene. It explodes shortly after it appears, and does no damage.
class SceneryGrenade : public Component {
public:
    struct Effect {
        const char* Name;      // name of the pool that contains the explosion
        const char* Sounds;    // name of a sound set, of which one sound is played at random
        float Seconds;         // how long the explosion is visible
    };
    explicit SceneryGrenade(Effect effect) : m_Effect(effect) {}

private:
    static constexpr float FuseSeconds = 3;

    void OnEnable() override { Start(CoExplode()); }
    Routine CoExplode()
    {
        co_await Seconds(FuseSeconds);
        Weapon::Explosive::ShowEffect(m_Effect.Name, Object().Position(), m_Effect.Seconds, PickSound(m_Effect.Sounds));
        InGamePoolManager::Instance().Return(Object());
    }

    const Effect m_Effect;
};
}
