#pragma once

#include "game/ai/humanoid_character_controller.h"
#include "game/ai/stealth_detector.h"
#include "game/player/take_down.h"

namespace Korvane {
class StealthEnemySpawnPoint;

/// A guard in a stealth mission. He stands at his post or patrols. When he has detected a player, he fights like an ordinary soldier. If
/// all players are far away, he first reports them, which raises the alarm.
class HumanoidStealthCharacter : public HumanoidCharacterController, public ITakeDownable {
public:
    using Base = HumanoidCharacterController;

    bool m_IdleFacingLeft = true;         // the side that the guard faces while he stands at his post
    bool m_DontMoveOnLoud = false;        // true: the guard doesn't walk during a fight
    std::vector<float> m_PatrolPoints;    // x positions in the level; the guard starts at the first one

    /// Lets the guard stand or patrol as the spawn point says.
    void TakePost(const StealthEnemySpawnPoint& post);

    Korvane::StealthDetector& StealthDetector() const { return *Cached(m_StealthDetector); }
    void SetPredelayTimeToAttack(float seconds) override { m_PredelayTimeWhenLoud = seconds; }
    void Stun(float seconds) override;

    bool CanTakeDown() const override;
    void TakeDown(int attackerViewID, bool faceLeft) override;

private:
    void OnCreate() override;
    void OnReady() override;
    void OnReinitialize() override;
    void OnHit(Weapon::DamageType damageType, float damage, float damageGiverDistance) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void OnRecovered() override;

    void BeginWatch();
    void SyncTakeDown(int attackerViewID);
    /// Whether the guard hasn't detected anybody yet.
    bool IsUnaware() const;
    void Patrol();
    bool WalkToPatrolPoint();
    void HandleAIStateChange(AI::AIState state);
    void HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo);
    bool ShouldReport() const;
    Routine CoReportSuspicious();
    void WakeUpNearByEnemies(float maxDistance) const;
    void KillInTakeDown(int attackerViewID);

    mutable Ref<Korvane::StealthDetector> m_StealthDetector;
    Ref<SceneObject> m_HeldAt;              // the attacker's object that holds the guard during a takedown; otherwise null
    float m_PredelayTimeWhenLoud = 0.5f;    // after the alarm, seconds for which a target must be in range before the first shot
    bool m_Reporting = false;               // true: the guard neither moves nor fires, because he is reporting a player
    bool m_IsBeingTakenDown = false;
    RoutineHandle m_CoReporting;

    size_t m_CurrentPatrolPointIndex = 0;    // the patrol point where the guard stands or to which he walks
    bool m_PatrolHold = true;                // whether the guard stands at a patrol point
    float m_PatrolHoldTime = 0;              // seconds since the guard arrived at his patrol point
    bool m_PatrolFacingLeft = false;
};
}
