#include "game/player/player_camera_controller.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/frame/game_setting_manager.h"

#include <algorithm>

namespace Korvane {
namespace {
constexpr float FollowSeconds = 0.18f;
constexpr float FeltDistance = 12;    // units to the side in which an explosion is felt
constexpr float ShakeSeconds = 0.3f;
}

void PlayerCameraController::OnCreate()
{
    s_Instance = *this;
    DependencyController::SetLoaded("PlayerCameraController", DependencyType::Local);
}

void PlayerCameraController::OnLateFrame()
{
    const auto camera = Get<Camera>();
    if (m_Target) {
        const Vec3 at = Object().Position();
        const Vec2 half = camera->View().Size() * 0.5f;
        const float wanted = std::clamp(m_Target->Position().x, m_Limits.Min.x + half.x, std::max(m_Limits.Max.x - half.x, m_Limits.Min.x + half.x));
        Object().SetPosition({SmoothDamp(at.x, wanted, m_Velocity.x, FollowSeconds, Time::Delta()), at.y, at.z});
    }
    const bool shakes = Time::Now() < m_ShakeEnd && Time::Scale() > 0;
    camera->SetOffset(shakes ? Vec2{Random::Float(-1, 1), Random::Float(-1, 1)} * m_ShakeAmount : Vec2{});
}

void PlayerCameraController::Shake(float amount, float seconds)
{
    if (GameSettingManager::HasInstance() && GameSettingManager::Instance().m_CameraShaking == VFX::CameraShaking::Off)
        return;
    m_ShakeAmount = amount;
    m_ShakeEnd = Time::Now() + seconds;
}

/// Units by which a place is nearer than the farthest that is felt; 0 beyond.
float PlayerCameraController::Nearness(Vec2 position) const
{
    return m_Target ? std::max(FeltDistance - std::abs(m_Target->Position().x - position.x), 0.0f) : 0;
}

void PlayerCameraController::SmallExplosionShake(Vec2 position)
{
    if (const float near = Nearness(position); near > 0)
        Shake(std::min(near * 0.1f, 0.5f) * 0.3f, 0.1f);
}

void PlayerCameraController::BigExplosionShake(Vec2 position)
{
    if (const float near = Nearness(position); near > 0)
        Shake(std::min(near * 0.5f, 2.0f) * 0.3f, ShakeSeconds);
}

void PlayerCameraController::GunShake(Vec2 position, float distance, float amount)
{
    if (m_Target && Distance(m_Target->Position().xy(), position) <= distance)
        Shake(amount * 0.3f, 0.1f);
}
}
