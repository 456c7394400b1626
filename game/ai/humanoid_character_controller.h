#pragma once

#include "game/ai/humanoid_walker_controller.h"

namespace Korvane {
/// Set by the template. What a mode changes after spawning holds for one life: the pool gives him back as he was made.
/// Speeds are those of `CharacterMovementController::Move`.
struct SoldierTraits {
    bool m_BoostMoveSpeedOnFarTarget = false;
    float m_BoostMoveSpeedDistance = 25, m_BoostMoveSpeedMultiplier = 3;
    float m_ReloadBackwardSpeed = 0.15f;
    bool m_KeepDistanceFromTargetInEngaging = true;
    float m_MinimumEngagingDistance = 2, m_EngagingBackwardSpeed = 0.3f;
    float m_TacticalSprintSpeedRate = 1.75f;
    bool m_CanEvade = true;
};

/// The will of an ordinary soldier of either side: he walks into range, and backs off while he reloads. Hurt too much, he
/// leaps away.
class HumanoidCharacterController : public HumanoidWalkerController, public IScalable, public SoldierTraits {
public:
    using Base = HumanoidWalkerController;

    void SetStumbleResistance(int percent) override;
    void Scale(float size) override { Send("SyncScale", To::All, size); }

    void OnPooledObjectInstantiated() override { m_AsMade = *this; }
    void OnPooledObjectBeforeActive() override { SoldierTraits::operator=(m_AsMade); }

protected:
    bool IsLeaping() const { return m_Leaping; }

    void OnCreate() override;
    void OnInitialize() override;
    void OnReady() override;
    void OnHit(Weapon::DamageType damageType, float damage, float damageGiverDistance) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    float CalculateHealthDamage(const Weapon::DamageInfo& hit) override;
    // humanoid_character_controller.cpp: what he decides
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void HoldPosition();

private:
    /// 1 to the right, -1 to the left.
    float AwayFromTarget() const { return m_Gunnery.IsTargetLeft() ? 1.0f : -1.0f; }
    void Approach(float distance);
    void SyncStumbleResistance(int percent) { Base::SetStumbleResistance(percent); }
    void SyncScale(float size) { Object().SetLocalScale(size); }

    // humanoid_evasion.cpp: how he leaps away
    Routine CoDoEvasiveJump(bool locksAfterwards);

    SoldierTraits m_AsMade;
    bool m_SprintIfPossible = false;
    bool m_Leaping = false, m_LockEvade = false;
    float m_AccumulatedDamage = 0;    // since the last leap
};
}
