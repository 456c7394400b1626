#include "game/ai/humanoid_character_controller.h"

#include "engine/core/random.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
namespace {
// Chance in percent for each physics step, so the soldier's average speed lies between a sprint and a tactical sprint.
constexpr int TacticalSprintChance = 50;
constexpr float BackwardAnimationSpeed = 0.4f;
constexpr float MoonSpeedFactor = 0.8f;
constexpr float LeapSpeedFactor = 2;
/// On the highest difficulty, enemies don't drop items whose names contain one of these words.
constexpr std::string_view WordsOfRemovedItems[] = {"Grenade", "Medikit", "Armor", "Vest", "Ammo"};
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

/// Prepares the items that the soldier drops. On the highest difficulty, enemies drop fewer kinds.
void HumanoidCharacterController::OnReady()
{
    Base::OnReady();
    const auto mode = GameModeBase::Instance();
    const bool isSandbox = mode && mode->IsSandboxMode();
    const bool dropsFewerItems = m_UnitTeam == UnitTeam::Enemy && GlobalData::Difficulty == Difficulty::HellsHighway && !isSandbox;
    if (!dropsFewerItems)
        return;
    std::erase_if(m_ItemDropInfoList, [](const ItemDropInfo& drop) {
        const auto isInName = [&](std::string_view word) { return drop.itemName.find(word) != std::string::npos; };
        return std::ranges::any_of(WordsOfRemovedItems, isInName);
    });
}

void HumanoidCharacterController::SetStumbleResistance(int percent)
{
    if (IsMaster())
        Send("SyncStumbleResistance", To::All, percent);
}

/// Lets the soldier choose a target, and fire at it if it is in range. While `m_TrackTarget` is false, he looks for none.
void HumanoidCharacterController::OnFrame()
{
    if (!IsActing() || !m_Active || !m_TrackTarget)    // `m_Active` is false for dummies, whose AI is switched off
        return;
    m_Gunnery.UpdateTarget(FlightLevel::Parachute);    // he ignores aircraft, which fly higher
    if (Target().Object && !Stumbled() && !m_Leaping)
        Engage();
}

/// Moves the soldier towards the target until it is in range. Then, and during a reload, he holds his position. During a leap, he moves
/// away from the target.
void HumanoidCharacterController::OnPhysicsStep()
{
    if (!IsActing() || !m_Active || Health().Dead())    // `m_Active` is false for dummies, whose AI is switched off
        return;
    constexpr bool jump = false;
    if (m_Leaping) {
        CharacterController().Move(m_MoveSpeed * LeapSpeedFactor * DirectionFromTarget(), jump);
        return;
    }
    auto& animation = HumanoidAnimationController();
    const bool hasTarget = m_TrackTarget && Target().Object;
    if (!hasTarget)
        animation.SetCrouching(false);
    if (!hasTarget || Stunned()) {
        animation.SetWalking(false);
        StopSprinting();
        return;
    }
    if (Stumbled()) {    // he can't sprint now
        animation.SetWalking(true);
        StopSprinting();
    }
    const bool mustApproach = !IsReloading() && !IsTargetInRange();
    if (mustApproach)
        Approach(GetDistance(Target().Object->Position()));
    else
        HoldPosition();
}

/// Walks or sprints towards the target, which is `distance` units away. A stumbling soldier moves back instead. On the highest difficulty,
/// sprints are faster: in about half of the physics steps, the soldier moves at the speed of a tactical sprint.
void HumanoidCharacterController::Approach(float distance)
{
    constexpr bool jump = false;
    auto& animation = HumanoidAnimationController();
    float speed = m_MoveSpeed * -DirectionFromTarget();
    const bool canSprint = m_SprintIfPossible && !Stumbled() && distance >= m_SprintDistance;
    if (!canSprint) {
        StopSprinting();
    } else if (GlobalData::Difficulty == Difficulty::HellsHighway && Random::Percent(TacticalSprintChance)) {
        animation.SetTacticalSprinting(true);
        speed *= m_TacticalSprintSpeedRate;
    } else {
        animation.SetSprinting(true);
        speed *= m_SprintSpeedRate;
    }
    if (Stumbled())
        speed = m_StumbleBackwardSpeed * DirectionFromTarget();
    if (m_BoostMoveSpeedOnFarTarget && distance > m_BoostMoveSpeedDistance)
        speed *= m_BoostMoveSpeedMultiplier;
    CharacterController().Move(speed, jump);
    animation.SetMoveSpeed(1);
    animation.SetWalking(true);
}

/// Lets the soldier stand, or step back while he reloads or the target is too close. He faces the target all the time.
void HumanoidCharacterController::HoldPosition()
{
    auto& animation = HumanoidAnimationController();
    if (m_SprintIfPossible)
        StopSprinting();
    const bool isTooClose = GetDistance(Target().Object->Position()) <= m_MinimumEngagingDistance;
    const bool stepsBack = IsReloading() || (isTooClose && m_KeepDistanceFromTargetInEngaging);
    if (stepsBack) {
        constexpr bool jump = false;
        const float speed = isTooClose ? m_EngagingBackwardSpeed : m_ReloadBackwardSpeed;
        const float moonFactor = InGameEnvironmentManager::IsMoon() ? MoonSpeedFactor : 1;
        CharacterController().Move(speed * moonFactor * DirectionFromTarget(), jump);
        // This speed of the walk animation only counts while something blocks his way. Otherwise the animation follows his real speed.
        animation.SetMoveSpeed(BackwardAnimationSpeed * moonFactor * -DirectionFromTarget());
    }
    animation.SetWalking(stepsBack);
}

/// Turns the soldier to the target, or away from it during a leap.
void HumanoidCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        UpdateFacing();    // to the side that the master has sent
    else if (m_Active && m_Leaping)
        Face(!m_Gunnery.IsTargetLeft());    // soldiers leap away from the target
    else if (m_Active && m_TrackTarget && Target().Object && !Stunned())
        Face(m_Gunnery.IsTargetLeft());
}
}
