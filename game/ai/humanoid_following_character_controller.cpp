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
    if (!IsActing() || !m_TrackTarget)
        return;
    m_Gunnery.UpdateTarget(FlightLevel::Parachute);    // he ignores aircraft, which fly higher
    if (Target().Object && !Stumbled() && !m_Sprinting)
        Engage();
}

/// Moves the soldier to his position beside the followed character, if he is too far from it.
void HumanoidFollowingCharacterController::OnPhysicsStep()
{
    if (!IsActing() || !m_Active || Health().Dead())
        return;
    const bool canFollow = !Stunned() && m_FollowTarget && m_FollowTarget->Health().Alive();
    if (canFollow) {
        const Vec2 wantedPosition = m_FollowTarget->Object().Position() + Vec2{m_PositionOffset + m_RandomPositionOffset, 0};
        const float distance = GetDistance(wantedPosition);
        if (distance > m_FollowDistance) {
            const float direction = wantedPosition.x < Object().Position().x ? -1.0f : 1.0f;
            Follow(direction, distance);
            return;
        }
    }
    HumanoidAnimationController().SetWalking(false);
    StopSprinting();
    m_Sprinting = false;
    m_WasStopped = true;    // `Follow` then chooses another place beside the followed character
}

/// Walks or sprints towards the wanted position. `direction`: 1 is right, -1 is left. `distance`: units to that position. A stumbling
/// soldier moves away from it instead.
void HumanoidFollowingCharacterController::Follow(float direction, float distance)
{
    constexpr bool jump = false;
    auto& animation = HumanoidAnimationController();
    float speed = m_MoveSpeed * direction;
    m_Sprinting = !Stumbled() && m_CanSprint && distance >= m_SprintDistance;
    if (m_Sprinting) {
        animation.SetSprinting(true);
        speed *= m_SprintSpeedRate;
    } else {
        StopSprinting();
    }
    if (Stumbled())
        speed = -m_StumbleBackwardSpeed * direction;
    CharacterController().Move(speed, jump);
    const bool facesLeft = m_WasFlipped;
    animation.SetMoveSpeed(facesLeft ? -direction : direction);    // negative if he walks backwards
    animation.SetWalking(true);
    if (m_WasStopped)    // each time he starts to walk, he chooses another place beside the followed character
        m_RandomPositionOffset = Random::Float(MinRandomOffset, MaxRandomOffset);
    m_WasStopped = false;
}

/// Turns the soldier to the opponent. Without an opponent, or while he sprints, he faces the followed character.
void HumanoidFollowingCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster()) {
        UpdateFacing();    // to the side that the master has sent
        return;
    }
    if (!m_Active || Stunned())
        return;
    const bool hasOpponent = Target().Health != nullptr;    // without an opponent, the target is only a point in the level
    Ref<SceneObject> facedObject;
    if (hasOpponent && !m_Sprinting)
        facedObject = Target().Object;
    else if (m_FollowTarget)
        facedObject = m_FollowTarget->Object();
    if (facedObject)    // `m_WasFlipped`: whether the soldier faces left
        m_WasFlipped = facedObject->Position().x < Object().Position().x;
    Face(m_WasFlipped);
}

void HumanoidFollowingCharacterController::Teleport(Vec2 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
}
}
