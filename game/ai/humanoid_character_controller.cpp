#include "game/ai/humanoid_character_controller.h"

#include "engine/core/random.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
namespace {
constexpr int TacticalSprintChance = 50;    // percent, each physics step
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
    Receive("SyncScale", &HumanoidCharacterController::SyncScale, From::Master);
}

void HumanoidCharacterController::OnInitialize()
{
    Base::OnInitialize();
    m_SprintIfPossible = m_CanSprint && GlobalData::Difficulty >= Difficulty::Nightmare;
}

void HumanoidCharacterController::OnReady()
{
    Base::OnReady();
    const auto mode = GameModeBase::Instance();
    if (m_UnitTeam != UnitTeam::Enemy || (mode && mode->IsSandboxMode()) || GlobalData::Difficulty != Difficulty::HellsHighway)
        return;
    std::erase_if(m_ItemDropInfoList, [](const ItemDropInfo& drop) {
        return std::any_of(std::begin(HellsHighwayMisses), std::end(HellsHighwayMisses),
                           [&](std::string_view word) { return drop.itemName.find(word) != drop.itemName.npos; });
    });
}

void HumanoidCharacterController::SetStumbleResistance(int percent)
{
    if (IsMaster())
        Send("SyncStumbleResistance", To::All, percent);
}

// Whom he shoots at.

void HumanoidCharacterController::OnFrame()
{
    if (!IsActing() || !m_Active || !m_TrackTarget)
        return;
    m_Gunnery.ChooseTarget(Flight::Parachute);
    if (Target().Place && !Stumbled() && !m_Leaping)
        Engage();
}

// Where he walks.

void HumanoidCharacterController::OnPhysicsStep()
{
    if (!IsActing() || !m_Active || Health().Dead())
        return;
    if (m_Leaping) {
        CharacterController().Move(m_MoveSpeed * LeapSpeedRate * AwayFromTarget(), false);
        return;
    }
    auto& animation = HumanoidAnimationController();
    if (!m_TrackTarget || !Target().Place)
        animation.SetCrouching(false);
    if (!m_TrackTarget || !Target().Place || Stunned()) {
        animation.SetWalking(false);
        StopSprinting();
        return;
    }
    if (Stumbled()) {
        animation.SetWalking(true);
        StopSprinting();
    }
    const float distance = GetDistance(Target().Place->Position());
    if (!IsReloading() && !IsTargetInRange())
        Approach(distance);
    else
        HoldPosition();
}

void HumanoidCharacterController::Approach(float distance)
{
    auto& animation = HumanoidAnimationController();
    const float away = AwayFromTarget();
    float speed = m_MoveSpeed * -away;
    if (Stumbled() || !m_SprintIfPossible || distance < m_SprintDistance) {
        StopSprinting();
    } else if (GlobalData::Difficulty == Difficulty::HellsHighway && Random::Percent(TacticalSprintChance)) {
        animation.SetTacticalSprinting(true);
        speed *= m_TacticalSprintSpeedRate;
    } else {
        animation.SetSprinting(true);
        speed *= m_SprintSpeedRate;
    }
    if (Stumbled())
        speed = m_StumbleBackwardSpeed * away;
    if (m_BoostMoveSpeedOnFarTarget && distance > m_BoostMoveSpeedDistance)
        speed *= m_BoostMoveSpeedMultiplier;
    CharacterController().Move(speed, false);
    animation.SetMoveSpeed(1);
    animation.SetWalking(true);
}

/// In range he stands, unless the opponent is too close or his weapon isn't ready: then he steps back, facing him.
void HumanoidCharacterController::HoldPosition()
{
    auto& animation = HumanoidAnimationController();
    if (m_SprintIfPossible)
        StopSprinting();
    const bool isTooClose = GetDistance(Target().Place->Position()) <= m_MinimumEngagingDistance;
    const bool backsOff = IsReloading() || (isTooClose && m_KeepDistanceFromTargetInEngaging);
    if (backsOff) {
        const float slowness = InGameEnvironmentManager::IsMoon() ? MoonSlowness : 1;
        CharacterController().Move((isTooClose ? m_EngagingBackwardSpeed : m_ReloadBackwardSpeed) * slowness * AwayFromTarget(), false);
        animation.SetMoveSpeed(BackwardAnimationSpeed * slowness * -AwayFromTarget());
    }
    animation.SetWalking(backsOff);
}

// Which way he faces.

void HumanoidCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        FollowFacing();
    else if (m_Active && m_Leaping)
        Face(!m_Gunnery.IsTargetLeft());    // he leaps away from his opponent
    else if (m_Active && m_TrackTarget && Target().Place && !Stunned())
        Face(m_Gunnery.IsTargetLeft());
}
}
