#pragma once

#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/weapons/explosive.h"

namespace Korvane {
/// Part of a scripted moment: it lies there, goes off, and harms nobody.
class SceneryGrenade : public Component {
public:
    struct Effect {
        const char *Name, *Sounds;
        float Seconds;
    };
    explicit SceneryGrenade(Effect effect) : m_Effect(effect) {}

private:
    static constexpr float Fuse = 3;    // seconds

    void OnEnable() override { Start(CoExplode()); }
    Routine CoExplode()
    {
        co_await Seconds(Fuse);
        Weapon::Explosive::ShowEffect(m_Effect.Name, Object().Position(), m_Effect.Seconds, PickSound(m_Effect.Sounds));
        InGamePoolManager::Instance().Return(Object());
    }

    const Effect m_Effect;
};
}
