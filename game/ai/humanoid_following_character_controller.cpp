#include "game/ai/humanoid_following_character_controller.h"

#include "engine/core/random.h"

namespace Korvane {
namespace {
constexpr float LeastRandomOffset = -0.5f, MostRandomOffset = 1.5f;    // units
}

HumanoidFollowingCharacterController::HumanoidFollowingCharacterController()
{
    m_CanSprint = false;
    m_SprintDistance = 4;
}

void HumanoidFollowingCharacterController::OnFrame()
{
    if (!IsActing() || !m_TrackTarget)
        return;
    m_Gunnery.ChooseTarget(Flight::Parachute);
    if (Target().Place && !Stumbled() && !m_Sprinting)
        Engage();
}

void HumanoidFollowingCharacterController::OnPhysicsStep()
{
    if (!IsActing() || !m_Active || Health().Dead())
        return;
    if (!Stunned() && m_FollowTarget && m_FollowTarget->Health().Alive()) {
        const Vec2 place = m_FollowTarget->Object().Position() + Vec2{m_PositionOffset + m_RandomPositionOffset, 0};
        const float distance = GetDistance(place);
        if (distance > m_FollowDistance)
            return KeepUp(place.x < Object().Position().x ? -1.0f : 1.0f, distance);
    }
    HumanoidAnimationController().SetWalking(false);
    StopSprinting();
    m_Sprinting = false;
    m_WasStopped = true;
}

/// `way` is -1 to the left. Against his facing he walks backwards.
void HumanoidFollowingCharacterController::KeepUp(float way, float distance)
{
    auto& animation = HumanoidAnimationController();
    float speed = m_MoveSpeed * way;
    m_Sprinting = !Stumbled() && m_CanSprint && distance >= m_SprintDistance;
    if (m_Sprinting) {
        animation.SetSprinting(true);
        speed *= m_SprintSpeedRate;
    } else {
        StopSprinting();
    }
    if (Stumbled())
        speed = -m_StumbleBackwardSpeed * way;
    CharacterController().Move(speed, false);
    animation.SetMoveSpeed(m_WasFlipped ? -way : way);
    animation.SetWalking(true);
    if (std::exchange(m_WasStopped, false))
        m_RandomPositionOffset = Random::Float(LeastRandomOffset, MostRandomOffset);
}

/// To his opponent; while he catches up or has none, to whom he follows.
void HumanoidFollowingCharacterController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (!IsMaster())
        return FollowFacing();
    if (!m_Active || Stunned())
        return;
    const auto faced = !m_Sprinting && Target().Health ? Target().Place
                       : m_FollowTarget                ? Ref<SceneObject>(m_FollowTarget->Object())
                                                       : nullptr;
    if (faced)
        m_WasFlipped = faced->Position().x < Object().Position().x;
    Face(m_WasFlipped);
}

void HumanoidFollowingCharacterController::Teleport(Vec2 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
}
}
