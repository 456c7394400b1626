#pragma once

#include "engine/room/network_component.h"
#include "game/battle/crowd.h"
#include "game/frame/singletons.h"
#include "game/kinds/casing_type.h"

#include <map>
#include <string>

namespace Korvane {
/// A series of explosions, each a random step from the last.
struct ExplosionParameter {
    Vec2 Position;
    int Count = 1;
    float Scale = 1;
    float RandomOffset = 0;     // units on both axes
    float RepeatTime = 0.1f;    // seconds
};

/// The battle's short-lived effects. Most are made on every machine by what everybody sees; a few are told to the others.
class VFXGenerator : public SceneManager<VFXGenerator, NetworkComponent> {
public:
    void CreateExplosion(Vec2 position);
    void CreateMultipleExplosion(const ExplosionParameter& parameter);
    void CreateBloodSplatter(Vec2 position);
    void CreateHealImpact(Vec2 position);

    void CreateGoreFlesh(Vec2 position, float force, float red, float green, float blue);
    void CreateEjectingCase(WeaponCasingType type, Vec2 position, Vec2 force, float scale);
    void CreateEjectingCaseInternal(WeaponCasingType type, Vec2 position, Vec2 force, float scale);

    void CreateDamageText(float damage, Vec2 position, float clearness);    // 0 to 1
    void CreateCriticalDamageText(float damage, Vec2 position, float clearness);
    void CreateDodgeText(Vec2 position);
    void CreateCashText(int amount, Vec2 position);

private:
    void OnSetUp() override;
    void CreateDodgeTextInternal(Vec2 position);
    void ShowText(std::string_view pool, std::string text, Vec2 position, float clearness = 1);
    Routine CoExplode(ExplosionParameter parameter);
    void ShowExplosion(Vec2 position, float scale);
    SceneObject& Show(std::string_view pool, Vec2 position, float seconds, float scale = 0, Turn rotation = {});

    std::map<std::string, Crowd, std::less<>> m_Shown;    // by pool
};
}
