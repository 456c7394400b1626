#pragma once

#include "game/ai/humanoid_character_controller.h"
#include "game/ai/stealth_detector.h"
#include "game/player/take_down.h"

namespace Korvane {
class StealthEnemySpawnPoint;

/// A guard. He stands watch or walks his rounds; once he has detected somebody he fights like any soldier, and from afar he
/// reports first, which raises the alarm.
class HumanoidStealthCharacter : public HumanoidCharacterController, public ITakeDownable {
public:
    using Base = HumanoidCharacterController;

    bool m_IdleFacingLeft = true;
    bool m_DontMoveOnLoud = false;        // he fights where he stands
    std::vector<float> m_PatrolPoints;    // along the ground; he begins at the first

    void TakePost(const StealthEnemySpawnPoint& post);

    Korvane::StealthDetector& StealthDetector() const { return *Cached(m_StealthDetector); }
    void SetPredelayTimeToAttack(float seconds) override { m_PredelayTimeWhenLoud = seconds; }
    void Stun(float seconds) override;

    bool CanTakeDown() const override;
    void TakeDown(int attackerViewID, bool flip) override;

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
    /// For everybody: he hangs in the arms that hold him here.
    void SyncTakeDown(int attackerViewID);
    bool IsWatching() const;    // neither in a fight nor in somebody's arms
    void Patrol();
    void HandleAIStateChange(AI::AIState state);
    void HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo);
    Routine CoReportSuspicious();
    void WakeUpNearByEnemies(float detectDistance) const;

    mutable Ref<Korvane::StealthDetector> m_StealthDetector;
    Ref<SceneObject> m_HeldAt;              // in the attacker's arms, while he is there
    float m_PredelayTimeWhenLoud = 0.5f;    // seconds; longer while nothing is certain
    bool m_Reporting = false, m_IsBeingTakenDown = false;
    RoutineHandle m_CoReporting;

    size_t m_CurrentPatrolPointIndex = 0;
    bool m_PatrolHold = true;
    float m_PatrolHoldTime = 0;    // seconds
    bool m_PatrolFacingLeft = false;
};
}
