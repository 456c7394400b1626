#pragma once

#include "engine/sound/sound.h"
#include "game/kinds/health_type.h"
#include "game/weapons/explosive.h"

namespace Korvane::Weapon {
/// A mine: it goes off when an enemy of the kinds that it feels comes close.
class ProximityMine : public Explosive {
public:
    // Set by the template.
    float m_DetonateDistance = 1;    // units
    std::vector<HealthType> m_DetectTypes{HealthType::Organic};

    /// Sets it off, whoever is near.
    void Detonate();

protected:
    void OnEnable() override;
    void OnFrame() override;
    virtual void OnDetonate() { Explode(); }
    /// With everybody whom the blast reached.
    virtual void OnExplode(const std::vector<Ref<Health>>& targets) {}

private:
    void Burst(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
    bool IsEnemyNear() const;

    bool m_Detonated = false;
};

/// It jumps before it explodes.
class BouncingBetty : public ProximityMine {
public:
    Sound m_JumpSound;    // set by the template

private:
    void OnCreate() override;
    void HearJump();
    void OnDetonate() override;
    Routine CoJump();
};

/// It jumps, and sets on fire whom it reaches.
class BouncingBettyIncendiary : public BouncingBetty {
    void OnExplode(const std::vector<Ref<Health>>& targets) override;
};
}
