#include "game/ai/humanoid_character_controller.h"

#include "engine/core/random.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/chance.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"

using namespace Korvane;

namespace {
constexpr int CrouchBonus[] = {0, 0, 10, 20, 30, 50, 60};    // percent, by difficulty
constexpr int TacticalSprintChance = 50;                     // percent, each physics step
constexpr float BackwardAnimationSpeed = 0.4f;
constexpr float MoonSlowness = 0.8f;
constexpr float LeapSpeedRate = 2;
/// What nobody finds on the last difficulty.
constexpr std::string_view HellsHighwayMisses[] = {"Grenade", "Medikit", "Armor", "Vest", "Ammo"};
}

void HumanoidCharacterController::OnCreate()
{
    Base::OnCreate();
    Receive("SyncStumbleResistance", &HumanoidCharacterController::SyncStumbleResistance, From::Master);
    Receive("SyncScale", &HumanoidCharacterController::SyncScale, From::Anyone);
    Receive("Stumble", &HumanoidCharacterController::Stumble, From::Anyone);
}

void HumanoidCharacterController::OnInitialize()
{
    Base::OnInitialize();
    m_CalculatedAttackDistanceOffset = Random::Float(m_MinRandomAttackDistanceOffset, m_MaxRandomAttackDistanceOffset);
    m_SprintIfPossible = m_CanSprint && GlobalData::Difficulty >= Difficulty::Nightmare;
}

void HumanoidCharacterController::OnReady()
{
    const auto mode = GameModeBase::Instance();
    if (m_UnitTeam == UnitTeam::Enemy && !(mode && mode->IsSandboxMode())) {
        m_ItemDropInfoList.push_back({"Cash", InGameManager::Instance().GetSkillLevel(Skill::LoadsOfMoney) + 1});
        if (GlobalData::Difficulty == Difficulty::HellsHighway) {
            std::erase_if(m_ItemDropInfoList, [](const ItemDropInfo& drop) {
                return std::any_of(std::begin(HellsHighwayMisses), std::end(HellsHighwayMisses),
                                   [&](std::string_view word) { return drop.itemName.find(word) != drop.itemName.npos; });
            });
        }
    }
}

// Whom he shoots at.

void HumanoidCharacterController::OnFrame()
{
    if (!IsActing() || !m_Active || !m_TrackTarget)
        return;
    m_Target = AI::Target::Closest(*this);
    if (m_Target.Place && !m_Stumbled && !m_Leaping)
        Engage();
}

void HumanoidCharacterController::Engage()
{
    if (GetDistance(m_Target.Place->Position()) > ActualAttackDistance()) {
        m_WasFoundTarget = false;
        LowerWeapon();
        HumanoidAnimationController().SetCrouching(false);
        return;
    }
    if (IsReloading() || m_Stunned) {
        LowerWeapon();
        return;
    }
    if (!std::exchange(m_WasFoundTarget, true))
        CheckCrouch();
    AimAndFire();
}

void HumanoidCharacterController::CheckCrouch()
{
    if (m_CrouchChance > 0) {
        const int bonus = CrouchBonus[std::max(static_cast<int>(GlobalData::Difficulty), 0)];
        HumanoidAnimationController().SetCrouching(Random::Percent(m_CrouchChance + bonus));
    }
}

// Where he walks.

void HumanoidCharacterController::OnPhysicsStep()
{
    if (!IsActing() || !m_Active || Health().Dead())
        return;
    const float away = m_Target.IsLeftOf(*this) ? 1 : -1;
    if (m_Leaping) {
        CharacterController().Move(m_MoveSpeed * LeapSpeedRate * away, false);
        return;
    }
    auto& animation = HumanoidAnimationController();
    if (!m_TrackTarget || !m_Target.Place)
        animation.SetCrouching(false);
    if (!m_TrackTarget || !m_Target.Place || m_Stunned) {
        animation.SetWalking(false);
        StopSprinting();
        return;
    }
    if (m_Stumbled) {
        animation.SetWalking(true);
        StopSprinting();
    }
    const float distance = GetDistance(m_Target.Place->Position());
    if (!IsReloading() && distance > ActualAttackDistance())
        Approach(distance, away);
    else
        HoldPosition(distance, away);
}

void HumanoidCharacterController::Approach(float distance, float away)
{
    auto& animation = HumanoidAnimationController();
    float speed = m_MoveSpeed * -away;
    if (m_Stumbled || !m_SprintIfPossible || distance < m_SprintDistance) {
        StopSprinting();
    } else if (GlobalData::Difficulty == Difficulty::HellsHighway && Chance::Simulate(TacticalSprintChance)) {
        animation.SetTacticalSprinting(true);
        speed *= m_TacticalSprintSpeedRate;
    } else {
        animation.SetSprinting(true);
        speed *= m_SprintSpeedRate;
    }
    if (m_Stumbled)
        speed = m_StumbleBackwardSpeed * away;
    if (m_BoostMoveSpeedOnFarTarget && distance > m_BoostMoveSpeedDistance)
        speed *= m_BoostMoveSpeedMultiplier;
    CharacterController().Move(speed, false);
    animation.SetMoveSpeed(1);
    animation.SetWalking(true);
}

/// In range he stands, unless the opponent is too close or his weapon isn't ready: then he steps back, facing him.
void HumanoidCharacterController::HoldPosition(float distance, float away)
{
    auto& animation = HumanoidAnimationController();
    if (m_SprintIfPossible)
        StopSprinting();
    const bool isTooClose = distance <= m_MinimumEngagingDistance;
    const bool backsOff = IsReloading() || (isTooClose && m_KeepDistanceFromTargetInEngaging);
    if (backsOff) {
        const float slowness = InGameEnvironmentManager::IsMoon() ? MoonSlowness : 1;
        CharacterController().Move((isTooClose ? m_EngagingBackwardSpeed : m_ReloadBackwardSpeed) * slowness * away, false);
        animation.SetMoveSpeed(BackwardAnimationSpeed * slowness * -away);
    }
    animation.SetWalking(backsOff);
}

void HumanoidCharacterController::StopSprinting()
{
    HumanoidAnimationController().SetSprinting(false);
    HumanoidAnimationController().SetTacticalSprinting(false);
}

// Which way he faces.

void HumanoidCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        FollowFacing();
    else if (m_Active && m_Leaping)
        Face(!m_Target.IsLeftOf(*this));    // he leaps away from his opponent
    else if (m_Active && m_TrackTarget && m_Target.Place && !m_Stunned)
        Face(m_Target.IsLeftOf(*this));
}
