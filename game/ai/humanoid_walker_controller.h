#pragma once

#include "game/ai/humanoid_gunner_controller.h"
#include "game/kinds/item_drop_info.h"

namespace Korvane {
/// What all soldiers share who walk: how they fight in range, what throws them off balance, and what they leave behind.
/// Where they go is the matter of those that follow.
class HumanoidWalkerController : public HumanoidGunnerController, public AI::IMovable, public AI::IStunnable, public IStumbler {
public:
    using Base = HumanoidGunnerController;

    // Set by the template, and by modes after spawning. Speeds are those of `CharacterMovementController::Move`.
    float m_MoveSpeed = 0.2f;
    int m_CrouchChance = 10;                              // percent; 0: never
    int m_CrouchBonus[7] = {0, 0, 10, 20, 30, 50, 60};    // percent more, by difficulty
    bool m_CanSprint = true;
    float m_SprintDistance = 10, m_SprintSpeedRate = 1.25f;
    float m_MinRandomAttackDistanceOffset = -2.5f, m_MaxRandomAttackDistanceOffset = 0;
    float m_StumbleBackwardSpeed = 0.2f;
    Ref<SceneObject> m_ItemSpawnPosition;
    std::vector<ItemDropInfo> m_ItemDropInfoList;

    void SetMoveSpeed(float speed) override { m_MoveSpeed = speed; }
    /// Each soldier of a wave stops a little elsewhere.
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

    /// Near enough to shoot at, and no wall between them.
    bool IsTargetInRange() const;
    /// In each frame with an opponent.
    void Engage();
    void StopSprinting();
    /// His stun is over, and he is alive.
    virtual void OnRecovered() {}

private:
    void CheckCrouch();
    void SpawnItems();
    Routine CoStun(float seconds);
    Routine CoStumble();

    float m_CalculatedAttackDistanceOffset = 0;
    bool m_WasFoundTarget = false;    // in range since it last was out of it
    int m_StumbleResistance = 0;      // percent
    bool m_Stunned = false, m_Stumbled = false;
    RoutineHandle m_CoStun, m_CoStumble;
};
}
