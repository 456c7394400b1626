#pragma once

#include "engine/sound/sound.h"
#include "game/kinds/health_type.h"
#include "game/weapons/explosive.h"

namespace Korvane::Weapon {
/// A mine. It detonates when an enemy comes close.
class ProximityMine : public Explosive {
public:
    // Set in `content/templates`, or left at these defaults.
    float m_DetonateDistance = 1;                                  // units
    std::vector<HealthType> m_DetectTypes{HealthType::Organic};    // the kinds of enemies that detonate the mine

    void Detonate();

protected:
    void OnEnable() override;
    void OnFrame() override;
    /// Called once, when an enemy comes close.
    virtual void OnDetonate() { Explode(); }
    /// Called after the explosion, with all targets that it has damaged.
    virtual void OnExplode(const std::vector<Ref<Health>>& targets) {}

private:
    void AffectTargets(Vec2 center) override;
    void ExplodeVFX(Vec2 position) override;
    bool IsEnemyNear() const;

    bool m_Detonated = false;
};

/// A mine that jumps into the air and then explodes.
class BouncingBetty : public ProximityMine {
public:
    Sound m_JumpSound;    // set in `content/templates`

private:
    void OnCreate() override;
    void PlayJumpSound();
    void OnDetonate() override;
    Routine CoJump();
};

/// A bouncing mine that also sets its targets on fire.
class BouncingBettyIncendiary : public BouncingBetty {
    void OnExplode(const std::vector<Ref<Health>>& targets) override;
};
}
