#pragma once

#include "engine/room/network_component.h"
#include "game/battle/effect_limiter.h"
#include "game/frame/singletons.h"
#include "game/kinds/casing_type.h"

#include <map>
#include <string>

namespace Korvane {
/// A series of explosions. Each one is at a random offset from the previous one.
struct ExplosionParameter {
    Vec2 Position;
    int Count = 1;
    float Scale = 1;
    float RandomOffset = 0;     // units; the largest offset on each axis
    float RepeatTime = 0.1f;    // seconds between two explosions
};

/// Shows short-lived effects, such as explosions, cartridge cases and damage numbers. Most functions only show them on this machine.
class VFXGenerator : public SceneManager<VFXGenerator, NetworkComponent> {
public:
    void CreateExplosion(Vec2 position);
    void CreateMultipleExplosion(const ExplosionParameter& parameter);
    void CreateBloodSplatter(Vec2 position);
    void CreateHealImpact(Vec2 position);

    void CreateGoreFlesh(Vec2 position, float force, float red, float green, float blue);
    /// Ejects a cartridge case on all machines. `velocity` is in units a second.
    void CreateEjectingCase(WeaponCasingType type, Vec2 position, Vec2 velocity, float scale);
    /// Ejects a cartridge case only on this machine.
    void CreateEjectingCaseInternal(WeaponCasingType type, Vec2 position, Vec2 velocity, float scale);

    void CreateDamageText(float damage, Vec2 position, float opacity);
    void CreateCriticalDamageText(float damage, Vec2 position, float opacity);
    /// Shows on all machines that a character has dodged a hit.
    void CreateDodgeText(Vec2 position);
    void CreateCashText(int amount, Vec2 position);

private:
    void OnSetUp() override;
    void CreateDodgeTextInternal(Vec2 position);
    void ShowText(std::string_view pool, std::string text, Vec2 position, float opacity = 1);
    Routine CoExplode(ExplosionParameter parameter);
    void ShowExplosion(Vec2 position, float scale);
    SceneObject& Show(std::string_view pool, Vec2 position, float seconds, float scale = 0, Turn rotation = {});

    std::map<std::string, EffectLimiter, std::less<>> m_Limiters;    // the keys are names of pool groups
};
}
