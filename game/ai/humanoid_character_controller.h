#pragma once

#include "game/ai/humanoid_walker_controller.h"

namespace Korvane {
/// Settings of a soldier. `content/templates` sets them. What a mode changes after the spawn only lasts for one life, because the pool then
/// restores the values of the template. A speed of 1 is 10 units a second.
struct SoldierTraits {
    bool m_BoostMoveSpeedOnFarTarget = false;
    float m_BoostMoveSpeedDistance = 25;    // units; a target farther away than this counts as far
    float m_BoostMoveSpeedMultiplier = 3;
    float m_ReloadBackwardSpeed = 0.15f;               // speed of the steps back while the soldier reloads
    bool m_KeepDistanceFromTargetInEngaging = true;    // whether the soldier steps back from a target that is too close
    float m_MinimumEngagingDistance = 2;               // units; a nearer target is too close
    float m_EngagingBackwardSpeed = 0.3f;              // speed of the steps back from a target that is too close
    float m_TacticalSprintSpeedRate = 1.75f;           // factor of the speed during a tactical sprint
    bool m_CanEvade = true;                            // whether the soldier can leap away after hits
};

/// An ordinary AI soldier of either team, or a zombie. He walks until the target is in range, steps back while he reloads, and leaps away
/// after heavy hits.
class HumanoidCharacterController : public HumanoidWalkerController, public IScalable, public SoldierTraits {
public:
    using Base = HumanoidWalkerController;

    void SetStumbleResistance(int percent) override;
    void Scale(float size) override { Send("SyncScale", To::All, size); }

    void OnPooledObjectInstantiated() override { m_TemplateTraits = *this; }
    void OnPooledObjectBeforeActive() override { SoldierTraits::operator=(m_TemplateTraits); }

protected:
    bool IsLeaping() const { return m_Leaping; }

    void OnCreate() override;
    void OnInitialize() override;
    void OnReady() override;
    void OnHit(Weapon::DamageType damageType, float damage, float damageGiverDistance) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    float CalculateHealthDamage(const Weapon::DamageInfo& hit) override;
    // Defined in humanoid_character_controller.cpp: target, movement and facing
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void StandOrStepBack();

private:
    /// Returns the direction away from the target: 1 is right, -1 is left.
    float DirectionFromTarget() const { return m_Gunnery.IsTargetLeft() ? 1.0f : -1.0f; }
    void MoveInFight();
    void Approach(float distanceToTarget);
    float SprintIfFar(float distanceToTarget);
    void StepBack(float speed);
    void SyncStumbleResistance(int percent) { Base::SetStumbleResistance(percent); }
    void SyncScale(float size) { Object().SetLocalScale(size); }

    // Defined in humanoid_evasion.cpp: leaping away after hits
    static int GetEvadeChance(float attackerDistance, float damageSinceLastLeap);
    Routine CoDoEvasiveJump(bool needsCooldown);

    SoldierTraits m_TemplateTraits;
    bool m_SprintIfPossible = false;
    bool m_Leaping = false;
    bool m_LockEvade = false;         // whether the cooldown of the last leap still runs
    float m_AccumulatedDamage = 0;    // damage since the last leap
};
}
