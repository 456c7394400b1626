#include "game/ai/humanoid_following_character_controller.h"

#include "engine/core/random.h"

namespace Korvane {
namespace {
constexpr float MinRandomOffset = -0.5f, MaxRandomOffset = 1.5f;    // units
}

HumanoidFollowingCharacterController::HumanoidFollowingCharacterController()
{
    m_CanSprint = false;
    m_SprintDistance = 4;
}

/// Lets the soldier fire at opponents in range, unless he stumbles or sprints.
void HumanoidFollowingCharacterController::OnFrame()
{
    const bool looksForTargets = m_TrackTarget;
    if (!IsReadyOnMaster() || !looksForTargets)
        return;
    constexpr auto highestTarget = FlightLevel::Parachute;    // soldiers don't fire at aircraft
    m_Gunnery.UpdateTarget(highestTarget);
    if (Target().Object && !Stumbled() && !m_Sprinting)
        Engage();
}

/// Moves the soldier to his place beside the followed character, if he is too far from it.
void HumanoidFollowingCharacterController::OnPhysicsStep()
{
    const bool isAIOn = m_Active;
    if (!IsReadyOnMaster() || !isAIOn || Health().Dead())
        return;
    const bool canFollow = !Stunned() && m_FollowTarget && m_FollowTarget->Health().Alive();
    if (!canFollow) {
        Stand();
        return;
    }
    const Vec2 place = m_FollowTarget->Object().Position() + Vec2{m_PositionOffset + m_RandomPositionOffset, 0};
    const float arrivalDistance = m_FollowDistance;
    if (GetDistance(place) <= arrivalDistance)
        Stand();
    else
        MoveTo(place);
}

void HumanoidFollowingCharacterController::Stand()
{
    HumanoidAnimationController().SetWalking(false);
    StopSprinting();
    m_Sprinting = false;
    m_WasStopped = true;
}

/// Walks or sprints towards this place. A soldier who stumbles moves away from it instead.
void HumanoidFollowingCharacterController::MoveTo(Vec2 place)
{
    const bool isPlaceLeft = place.x < Object().Position().x;
    const float directionToPlace = isPlaceLeft ? -1.0f : 1.0f;
    float speed = Stumbled() ? -m_StumbleBackwardSpeed : m_MoveSpeed;
    m_Sprinting = m_CanSprint && !Stumbled() && GetDistance(place) >= m_SprintDistance;
    if (m_Sprinting) {
        HumanoidAnimationController().SetSprinting(true);
        speed *= m_SprintSpeedRate;
    } else {
        StopSprinting();
    }
    CharacterController().Move(speed * directionToPlace);
    const bool facesLeft = m_WasFlipped;
    const bool facesPlace = facesLeft == isPlaceLeft;
    constexpr float forwards = 1, backwards = -1;
    // The animation follows his real movement, also when he stumbles back. The speed set here is only seen while something blocks his way.
    ShowSteps(facesPlace ? forwards : backwards);
    if (m_WasStopped)    // so that he doesn't always stop at the same distance from the followed character
        m_RandomPositionOffset = Random::Float(MinRandomOffset, MaxRandomOffset);
    m_WasStopped = false;
}

/// Turns the soldier to the object that he should face. If there is none, he goes on facing the same side.
void HumanoidFollowingCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster()) {
        ShowFacing();    // the side that the master has sent
        return;
    }
    if (!m_Active || Stunned())
        return;
    if (const auto objectToFace = FindObjectToFace())
        m_WasFlipped = objectToFace->Position().x < Object().Position().x;
    Face(m_WasFlipped);    // repeated in each frame, because `Face` ignores a turn that comes too soon after another one
}

/// During a sprint, the soldier doesn't fire, so he doesn't face the opponent.
Ref<SceneObject> HumanoidFollowingCharacterController::FindObjectToFace() const
{
    if (Target().IsOpponent() && !m_Sprinting)
        return Target().Object;
    if (m_FollowTarget)
        return m_FollowTarget->Object();
    return nullptr;
}

void HumanoidFollowingCharacterController::Teleport(Vec2 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
}
}
