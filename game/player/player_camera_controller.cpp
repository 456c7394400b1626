#include "game/player/player_camera_controller.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/frame/game_setting_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"

#include <algorithm>
#include <limits>

namespace Korvane {
namespace {
constexpr float FollowSeconds = 0.18f;
constexpr float RiseShare = 0.5f;     // of the player's height above the flat ground: by so much the camera lifts with him
constexpr float MostLag = 1;          // units that it stays below him at most, so that one who comes by parachute is seen
constexpr float FeltDistance = 12;    // units to the side in which an explosion is felt
/// Units, for an amount of 1. A whole one would throw the picture a fifth of its height about, and nobody could aim.
constexpr float ShownShake = 0.2f;

/// Whoever watches a friend who hides sees his hiding spot.
Vec2 PlaceOf(const PlayerController& player)
{
    const auto mode = GameModeBase::Instance();    // a trial ground has none
    return mode ? mode->GetPlaceOf(player) : player.Object().Position();
}
}

void PlayerCameraController::OnLateFrame()
{
    if (!m_Target || Time::Scale() <= 0)
        return;
    const Vec2 at = Object().Position();
    Vec2 wanted = PlaceForTarget();
    if (m_Approach)
        wanted = ComeNearer(wanted);
    Object().SetPosition({SmoothDamp(at.x, wanted.x, m_Velocity.x, FollowSeconds, Time::Delta()),
                          SmoothDamp(at.y, wanted.y, m_Velocity.y, FollowSeconds, Time::Delta())});
    const float amount = std::max(m_RandomShake, std::exchange(m_Tremble, 0.0f));
    const float shake = GameSettingManager::Instance().m_CameraShaking == VFX::CameraShaking::On ? amount * ShownShake : 0;
    Get<Camera>()->SetOffset({EffectRandom::Float(-shake, shake), EffectRandom::Float(-shake, shake)});
}

Vec2 PlayerCameraController::PlaceForTarget() const
{
    Vec2 wanted = m_Target->Position();
    // On a rise it lifts less than he does: those on the flat ground stay above the controls.
    if (const auto player = m_Target->GetInParents<PlayerController>()) {
        const Vec2 place = PlaceOf(*player);
        wanted = wanted + place - player->Object().Position();
        wanted.y -= std::min(std::max(place.y, 0.0f) * (1 - RiseShare), MostLag);
    }
    return WithinLimits(wanted);
}

Vec2 PlayerCameraController::WithinLimits(Vec2 wanted) const
{
    float left = m_Limits.Min.x - m_LookBeyond, right = m_Limits.Max.x + m_LookBeyond;
    if (const auto player = m_Target->GetInParents<PlayerController>()) {    // who hides or flies looks to both sides alike
        for (const float wall : m_Walls) {
            if (wall < PlaceOf(*player).x)
                left = std::max(left, wall);
            else
                right = std::min(right, wall);
        }
    }
    const Vec2 half = Get<Camera>()->View().Size() * 0.5f;
    const auto clamp = [](float value, float least, float most) { return std::clamp(value, least, std::max(least, most)); };
    return {clamp(wanted.x, left + half.x, right - half.x), clamp(wanted.y, m_Limits.Min.y + half.y, m_Limits.Max.y - half.y)};
}

// What deserves a nearer look.

void PlayerCameraController::CloseIn() { Begin({.Zoom = 0.42f, .Way = 1, .Seconds = 2.2f, .End = std::numeric_limits<float>::infinity()}); }
void PlayerCameraController::GlanceAt(Vec2 place) { Begin({.Place = place, .Zoom = 0.2f, .Way = 0.6f, .Seconds = 0.5f, .End = 2.2f}); }

void PlayerCameraController::Begin(Approach approach)
{
    if (!m_Approach)
        m_FullHeight = Get<Camera>()->Height();
    m_Approach = approach;
    m_Approach->Begin = Time::Now();
}

/// Zooms, and returns where it wants to be instead.
Vec2 PlayerCameraController::ComeNearer(Vec2 from) const
{
    constexpr float chest = 1.3f;    // units above the feet
    const auto ease = [](float part) {
        part = std::clamp(part, 0.0f, 1.0f);
        return part * part * (3 - 2 * part);
    };
    const auto passed = static_cast<float>(Time::Now() - m_Approach->Begin);
    const float nearness = ease(passed / m_Approach->Seconds) - ease((passed - m_Approach->End) / m_Approach->Seconds);
    Get<Camera>()->SetHeight(m_FullHeight * (1 - m_Approach->Zoom * nearness));
    const auto player = PlayerController::Instance();
    const Vec2 place = m_Approach->Place ? *m_Approach->Place : player ? player->Object().Position() + Vec2{0, chest} : from;
    return WithinLimits(Lerp(from, place, nearness * m_Approach->Way));
}

void PlayerCameraController::MoveInstantly()
{
    Object().SetPosition(PlaceForTarget());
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
