#pragma once

#include "game/ai/humanoid_gunner_controller.h"
#include "game/kinds/item_drop_info.h"

namespace Korvane {
/// Base class of all AI soldiers who walk. It handles how they fight a target in range, how they are stunned and stumble, and the items
/// that they drop. The derived class decides where they walk.
class HumanoidWalkerController : public HumanoidGunnerController, public AI::IMovable, public AI::IStunnable, public IStumbler {
public:
    using Base = HumanoidGunnerController;

    // Set in `content/templates`, and by modes after the spawn. A speed of 1 is 10 units a second.
    float m_MoveSpeed = 0.2f;
    int m_CrouchChance = 10;                              // percent; the chance to crouch when a target comes into range; 0: never
    int m_CrouchBonus[7] = {0, 0, 10, 20, 30, 50, 60};    // added to `m_CrouchChance`; one value for each difficulty
    bool m_CanSprint = true;
    float m_SprintDistance = 10;        // units; the soldier only sprints over longer distances
    float m_SprintSpeedRate = 1.25f;    // factor of the speed while sprinting
    // Each soldier adds a random offset between these two to his attack distance; in units.
    float m_MinRandomAttackDistanceOffset = -2.5f, m_MaxRandomAttackDistanceOffset = 0;
    float m_StumbleBackwardSpeed = 0.2f;
    Ref<SceneObject> m_ItemSpawnPosition;    // where dropped items appear
    std::vector<ItemDropInfo> m_ItemDropInfoList;

    void SetMoveSpeed(float speed) override { m_MoveSpeed = speed; }
    /// Returns the attack distance with this soldier's random offset. Because of it, the soldiers of a wave stop at different places.
    float ActualAttackDistance() const { return m_Gunnery.m_AttackDistance + m_CalculatedAttackDistanceOffset; }

    bool Stunned() const { return m_Stunned; }
    void Stun(float seconds) override;
    bool Stumbled() const { return m_Stumbled; }
    int StumbleResistance() const override { return m_StumbleResistance; }
    void SetStumbleResistance(int percent) override { m_StumbleResistance = percent; }
    void Stumble() override;
    void SpawnItem(std::string itemName, Vec2 position) override;

protected:
    void OnCreate() override;
    void OnInitialize() override;
    void OnReady() override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;

    /// Whether the target is near enough to shoot at and no wall is in between. Must only be called while there is a target.
    bool IsTargetInRange() const;
    /// To be called in each frame in which the soldier has a target. Aims and fires if the target is in range.
    void Engage();
    void StopSprinting();
    /// Shows the soldier walking. The legs follow his real speed, but while something blocks his way, they step on the spot at this speed:
    /// 1 is normal, below 0 backwards.
    void ShowSteps(float speedOnTheSpot = 1);
    /// Called when a stun has ended.
    virtual void OnRecovered() {}

private:
    void CheckCrouch();
    void SpawnItems();
    Routine CoStun(float seconds);
    Routine CoStumble();

    float m_CalculatedAttackDistanceOffset = 0;
    bool m_WasFoundTarget = false;    // whether the soldier has already fought since the target came into range
    int m_StumbleResistance = 0;      // percent; the chance to resist a hit that would make the soldier stumble
    bool m_Stunned = false, m_Stumbled = false;
    RoutineHandle m_CoStun, m_CoStumble;
};
}
