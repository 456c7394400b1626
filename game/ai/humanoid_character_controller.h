#pragma once

#include "game/ai/humanoid_gunner_controller.h"
#include "game/items/item_drop_info.h"

/// The will of an ordinary soldier of either side: he walks into range, and backs off while he reloads.
class HumanoidCharacterController : public HumanoidGunnerController,
                                    public Korvane::AI::IMovable,
                                    public Korvane::AI::IStunnable,
                                    public IStumbler,
                                    public IScalable {
public:
    using Base = HumanoidGunnerController;

    // Set by the template, and by modes after spawning. Speeds are those of `CharacterMovementController::Move`.
    float m_MoveSpeed = 0.2f;
    bool m_BoostMoveSpeedOnFarTarget = false;
    float m_BoostMoveSpeedDistance = 25, m_BoostMoveSpeedMultiplier = 3;
    float m_ReloadBackwardSpeed = 0.15f;
    bool m_KeepDistanceFromTargetInEngaging = true;
    float m_MinimumEngagingDistance = 2, m_EngagingBackwardSpeed = 0.3f;
    int m_CrouchChance = 10;    // percent, more on harder difficulties; 0: never
    bool m_CanSprint = true;
    float m_SprintDistance = 10, m_SprintSpeedRate = 1.25f, m_TacticalSprintSpeedRate = 1.75f;
    bool m_CanEvade = true;
    float m_MinRandomAttackDistanceOffset = -2.5f, m_MaxRandomAttackDistanceOffset = 0;
    float m_StumbleBackwardSpeed = 0.2f;
    Ref<SceneObject> m_ItemSpawnPosition;
    std::vector<ItemDropInfo> m_ItemDropInfoList;

    void SetMoveSpeed(float speed) override { m_MoveSpeed = speed; }
    /// Each soldier of a wave stops a little elsewhere.
    float ActualAttackDistance() const { return m_AttackDistance + m_CalculatedAttackDistanceOffset; }

    bool Stunned() const { return m_Stunned; }
    void Stun(float seconds) override;
    bool Stumbled() const { return m_Stumbled; }
    int StumbleResistance() const override { return m_StumbleResistance; }
    void SetStumbleResistance(int percent) override;
    void Stumble() override;
    void Scale(float size) override { Send("SyncScale", To::All, size); }
    void SpawnItem(std::string itemName, Vec3 position) override;

protected:
    void OnCreate() override;
    void OnInitialize() override;
    void OnReady() override;
    void OnHit(Korvane::Weapon::DamageType damageType, float damage, float damageGiverDistance) override;
    void OnDead(Korvane::Weapon::DamageType damageType, float damageGiverDistance) override;
    float CalculateHealthDamage(const NetworkIdentity* attacker, float value, Korvane::Weapon::DamageType damageType) override;

private:
    // humanoid_character_controller.cpp: what he decides
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void Engage();
    void CheckCrouch();
    void Approach(float distance, float away);
    void HoldPosition(float distance, float away);
    void StopSprinting();

    // humanoid_reactions.cpp: what happens to him
    void SpawnItems();
    void SyncStumbleResistance(int percent) { m_StumbleResistance = percent; }
    void SyncScale(float size) { Object().SetLocalScale({size, size, size}); }
    Routine CoDoEvasiveJump(bool locksAfterwards);
    Routine CoStun(float seconds);
    Routine CoStumble();

    float m_CalculatedAttackDistanceOffset = 0;
    bool m_WasFoundTarget = false;    // in range since it last was out of it
    bool m_SprintIfPossible = false;

    int m_StumbleResistance = 0;       // percent
    bool m_Stunned = false, m_Stumbled = false, m_Leaping = false, m_LockEvade = false;
    float m_AccumulatedDamage = 0;     // since the last leap
    RoutineHandle m_CoStun, m_CoStumble;
};
