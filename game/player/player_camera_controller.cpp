#include "game/player/player_camera_controller.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/frame/game_setting_manager.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
namespace {
constexpr float FollowSeconds = 0.18f;
constexpr float CloseZoom = 0.42f, GlanceZoom = 0.2f;    // parts of the view's height
constexpr float GlanceWay = 0.6f;                        // of the way to what it glances at: the player stays in the picture
constexpr float FeltDistance = 12;    // units to the side in which an explosion is felt
/// Units, for an amount of 1. A whole one would throw the picture a fifth of its height about, and nobody could aim.
constexpr float ShownShake = 0.2f;

bool MayShake() { return !GameSettingManager::HasInstance() || GameSettingManager::Instance().m_CameraShaking == VFX::CameraShaking::On; }
}

void PlayerCameraController::OnCreate()
{
    s_Instance = *this;
    DependencyController::SetLoaded("PlayerCameraController", DependencyType::Local);
}

void PlayerCameraController::OnLateFrame()
{
    if (!m_Target || Time::Scale() <= 0)
        return;
    const Vec2 at = Object().Position();
    Vec2 wanted = Within(m_Target->Position());
    if (m_NearSince > 0) {
        const float nearness = Nearness();
        if (const auto player = PlayerController::Instance(); player && !m_IsGlance)
            m_NearPlace = player->Object().Position() + Vec2{0, 1.3f};
        Get<Camera>()->SetHeight(m_FullHeight * (1 - (m_IsGlance ? GlanceZoom : CloseZoom) * nearness));
        wanted = Lerp(wanted, m_NearPlace, m_IsGlance ? nearness * GlanceWay : 1);
    }
    Object().SetPosition({SmoothDamp(at.x, wanted.x, m_Velocity.x, FollowSeconds, Time::Delta()),
                          SmoothDamp(at.y, wanted.y, m_Velocity.y, FollowSeconds, Time::Delta())});
    const float amount = std::max(m_RandomShake, std::exchange(m_Tremble, 0.0f));
    const float shake = MayShake() ? amount * ShownShake : 0;
    Get<Camera>()->SetOffset({Random::Float(-shake, shake), Random::Float(-shake, shake)});
}

void PlayerCameraController::Approach(Vec2 place, bool isGlance)
{
    if (m_NearSince == 0)
        m_FullHeight = Get<Camera>()->View().Size().y;
    m_NearPlace = place;
    m_NearSince = Time::Now();
    m_IsGlance = isGlance;
}

/// From 0, as always, to 1, as near as it comes.
float PlayerCameraController::Nearness() const
{
    constexpr float closeSeconds = 2.2f, glanceSeconds = 0.5f, glanceEnd = 2.2f;
    const auto passed = static_cast<float>(Time::Now() - m_NearSince);
    const auto ease = [](float part) {
        part = std::clamp(part, 0.0f, 1.0f);
        return part * part * (3 - 2 * part);
    };
    return m_IsGlance ? ease(passed / glanceSeconds) - ease((passed - glanceEnd) / glanceSeconds) : ease(passed / closeSeconds);
}

Vec2 PlayerCameraController::Within(Vec2 wanted) const
{
    const Vec2 half = Get<Camera>()->View().Size() * 0.5f;
    const auto clamp = [](float value, float least, float most) { return std::clamp(value, least, std::max(least, most)); };
    return {clamp(wanted.x, m_Limits.Min.x - m_LookBeyond + half.x, m_Limits.Max.x + m_LookBeyond - half.x),
            clamp(wanted.y, m_Limits.Min.y + half.y, m_Limits.Max.y - half.y)};
}

void PlayerCameraController::MoveInstantly()
{
    const Vec2 target = Within(m_Target->Position());
    Object().SetPosition(target);
    m_Velocity = {};
}

// Shakes.

float PlayerCameraController::DistanceTo(Vec2 position) const
{
    const auto player = PlayerController::Instance();
    return player ? std::abs(player->Object().Position().x - position.x) : std::numeric_limits<float>::infinity();
}

void PlayerCameraController::SmallExplosionShake(Vec2 position)
{
    if (const float distance = DistanceTo(position); distance <= FeltDistance)
        Shake({.Amount = std::min((FeltDistance - distance) * 0.1f, 0.5f), .MaxShakeTime = 0.1f});
}

void PlayerCameraController::BigExplosionShake(Vec2 position)
{
    if (const float distance = DistanceTo(position); distance <= FeltDistance)
        Shake({.Amount = std::min((FeltDistance - distance) * 0.5f, 2.0f)});
}

void PlayerCameraController::GunShake(Vec2 position, float shakeDistance, float shakeAmount)
{
    if (const float distance = DistanceTo(position); distance <= shakeDistance)
        Shake({.Amount = (shakeDistance - distance) * shakeAmount, .MaxShakeTime = 0});
}

void PlayerCameraController::Tremble(Vec2 position, float amount)
{
    m_Tremble = std::max(m_Tremble, amount * (1 - DistanceTo(position) / FeltDistance));
}

void PlayerCameraController::Shake(const CameraShakeParameter& parameter)
{
    m_CoShake.Stop();
    m_CoShake = Start(CoShake(parameter));
}

Routine PlayerCameraController::CoShake(CameraShakeParameter parameter)
{
    for (float amount = 0; amount <= parameter.Amount; amount += parameter.StepAmount) {
        m_RandomShake = amount;
        co_await Seconds(parameter.TimeStep);
    }
    co_await Seconds(parameter.MaxShakeTime);
    for (float amount = parameter.Amount; amount > 0; amount -= parameter.StepAmount) {
        m_RandomShake = amount;
        co_await Seconds(parameter.TimeStep);
    }
    m_RandomShake = m_DefaultRandomShake;
}
}
