#include "game/ai/humanoid_character_controller.h"

#include "engine/core/random.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
namespace {
constexpr int TacticalSprintChance = 50;    // percent, in each physics step of a sprint on the highest difficulty
constexpr float BackwardAnimationSpeed = 0.4f;
constexpr float MoonSpeedFactor = 0.8f;
constexpr float LeapSpeedFactor = 2;
/// On the highest difficulty, enemies don't drop items whose names contain one of these words.
constexpr std::string_view WordsOfRemovedItems[] = {"Grenade", "Medikit", "Armor", "Vest", "Ammo"};

bool IsRemovedOnHighestDifficulty(const ItemDropInfo& drop)
{
    const auto isInName = [&](std::string_view word) { return drop.itemName.find(word) != std::string::npos; };
    return std::ranges::any_of(WordsOfRemovedItems, isInName);
}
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

/// Prepares the items that the soldier may drop. On the highest difficulty, enemies drop fewer kinds, except in sandbox modes such as the
/// shooting range.
void HumanoidCharacterController::OnReady()
{
    Base::OnReady();
    const auto mode = GameModeBase::Instance();
    const bool isSandbox = mode && mode->IsSandboxMode();
    const bool isHighestDifficulty = GlobalData::Difficulty == Difficulty::HellsHighway;
    if (m_UnitTeam == UnitTeam::Enemy && isHighestDifficulty && !isSandbox)
        std::erase_if(m_ItemDropInfoList, IsRemovedOnHighestDifficulty);
}

void HumanoidCharacterController::SetStumbleResistance(int percent)
{
    if (IsMaster())
        Send("SyncStumbleResistance", To::All, percent);
}

/// Lets the soldier choose a target, and fire at it if it is in range.
void HumanoidCharacterController::OnFrame()
{
    const bool looksForTargets = m_Active && m_TrackTarget;
    if (!IsReadyOnMaster() || !looksForTargets)
        return;
    constexpr auto highestTarget = FlightLevel::Parachute;    // soldiers don't fire at aircraft
    m_Gunnery.UpdateTarget(highestTarget);
    if (Target().Object && !Stumbled() && !m_Leaping)
        Engage();
}

/// Moves the soldier: away from the target during a leap, otherwise as the fight requires. Without a target, he stands.
void HumanoidCharacterController::OnPhysicsStep()
{
    const bool isAIOn = m_Active;
    if (!IsReadyOnMaster() || !isAIOn || Health().Dead())
        return;
    if (m_Leaping) {
        CharacterController().Move(m_MoveSpeed * LeapSpeedFactor * DirectionFromTarget());
        return;
    }
    const bool hasTarget = m_TrackTarget && Target().Object;
    if (!hasTarget)
        HumanoidAnimationController().SetCrouching(false);
    if (hasTarget && !Stunned()) {
        MoveInFight();
    } else {
        HumanoidAnimationController().SetWalking(false);
        StopSprinting();
    }
}

/// Moves the soldier towards the target until it is in range. Then, and while he reloads, he stands or steps back.
void HumanoidCharacterController::MoveInFight()
{
    if (Stumbled())
        StopSprinting();
    const bool mustApproach = !IsReloading() && !IsTargetInRange();
    if (mustApproach)
        Approach(GetDistance(Target().Object->Position()));
    else
        StandOrStepBack();
}

/// Walks or sprints towards the target. A soldier who stumbles steps back from the target instead.
void HumanoidCharacterController::Approach(float distanceToTarget)
{
    const float sprintFactor = SprintIfFar(distanceToTarget);
    float speed = (Stumbled() ? m_StumbleBackwardSpeed : m_MoveSpeed) * sprintFactor;
    if (m_BoostMoveSpeedOnFarTarget && distanceToTarget > m_BoostMoveSpeedDistance)
        speed *= m_BoostMoveSpeedMultiplier;
    const float direction = Stumbled() ? DirectionFromTarget() : -DirectionFromTarget();
    CharacterController().Move(speed * direction);
    ShowSteps();
}

/// Shows the soldier sprinting if the target is far enough and he is able to sprint. Returns the factor of his speed, 1 if he walks.
float HumanoidCharacterController::SprintIfFar(float distanceToTarget)
{
    const bool sprints = m_SprintIfPossible && !Stumbled() && distanceToTarget >= m_SprintDistance;
    if (!sprints) {
        StopSprinting();
        return 1;
    }
    const bool isHighestDifficulty = GlobalData::Difficulty == Difficulty::HellsHighway;
    // The chance counts anew in each physics step, so the soldier keeps changing between the two speeds. But once the animation shows the
    // tactical sprint, it goes on with that until `StopSprinting`.
    const bool sprintsTactically = isHighestDifficulty && Random::Percent(TacticalSprintChance);
    if (sprintsTactically) {
        HumanoidAnimationController().SetTacticalSprinting(true);
        return m_TacticalSprintSpeedRate;
    }
    HumanoidAnimationController().SetSprinting(true);
    return m_SprintSpeedRate;
}

/// Lets the soldier stand, or step back while he reloads or the target is too close.
void HumanoidCharacterController::StandOrStepBack()
{
    if (m_SprintIfPossible)
        StopSprinting();
    const bool isTooClose = GetDistance(Target().Object->Position()) <= m_MinimumEngagingDistance;
    const bool stepsBack = IsReloading() || (isTooClose && m_KeepDistanceFromTargetInEngaging);
    if (stepsBack)    // from a target that is too close, he steps back at the same speed whether he reloads or not
        StepBack(isTooClose ? m_EngagingBackwardSpeed : m_ReloadBackwardSpeed);
    HumanoidAnimationController().SetWalking(stepsBack);
}

void HumanoidCharacterController::StepBack(float speed)
{
    const float moonFactor = InGameEnvironmentManager::IsMoon() ? MoonSpeedFactor : 1;
    CharacterController().Move(speed * moonFactor * DirectionFromTarget());
    // Only has an effect while something blocks his way. Then he steps on the spot, and it doesn't matter whether forwards or backwards.
    HumanoidAnimationController().SetMoveSpeed(BackwardAnimationSpeed * moonFactor * -DirectionFromTarget());
}

/// Turns the soldier to the target, or away from it during a leap.
void HumanoidCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        ShowFacing();    // the side that the master has sent
    else if (m_Active && m_Leaping)
        Face(!m_Gunnery.IsTargetLeft());    // soldiers leap away from the target
    else if (m_Active && m_TrackTarget && Target().Object && !Stunned())
        Face(m_Gunnery.IsTargetLeft());
}
}
