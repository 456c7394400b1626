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
constexpr float FollowSeconds = 0.18f;    // seconds to reach the target, roughly
// When the player climbs above the flat ground (y = 0), the camera rises only by this share of the height.
constexpr float RiseShare = 0.5f;
constexpr float MaxRiseLag = 1;           // units; however high the player climbs, the camera stays at most this much lower
constexpr float MaxShakeDistance = 12;    // units along the ground; explosions farther away don't shake the camera
constexpr float UnitsPerShake = 0.2f;     // how far an amount of 1 moves the view; with much more, the player couldn't aim

/// Returns where the camera looks for this player: at the character or, while the player hides, at the hiding place.
Vec2 PositionOrHidingPlace(const PlayerController& player)
{
    const auto mode = GameModeBase::Instance();    // null in test scenes without a game mode
    return mode ? mode->GetPositionOrHidingPlace(player) : player.Object().Position();
}
}

/// Moves the camera smoothly towards its target, and shakes the view.
void PlayerCameraController::OnLateFrame()
{
    const bool isPaused = Time::Scale() <= 0;
    if (!m_Target || isPaused)
        return;
    const Vec2 position = Object().Position();
    Vec2 wanted = GetWantedPosition();
    if (m_CloseUp)
        wanted = UpdateCloseUp(wanted);
    Object().SetPosition({SmoothDamp(position.x, wanted.x, m_Velocity.x, FollowSeconds, Time::Delta()),
                          SmoothDamp(position.y, wanted.y, m_Velocity.y, FollowSeconds, Time::Delta())});

    const float lastingShake = m_RandomShake;
    const float shakeAmount = std::max(lastingShake, m_ShakeOfThisFrame);
    m_ShakeOfThisFrame = 0;
    const bool isShakingEnabled = GameSettingManager::Instance().m_CameraShaking == VFX::CameraShaking::On;
    const float maxOffset = isShakingEnabled ? shakeAmount * UnitsPerShake : 0;
    Get<Camera>()->SetOffset({EffectRandom::Float(-maxOffset, maxOffset), EffectRandom::Float(-maxOffset, maxOffset)});
}

/// Returns the camera's position for the current target, within the limits.
Vec2 PlayerCameraController::GetWantedPosition() const
{
    Vec2 wanted = m_Target->Position();
    const auto player = m_Target->GetInParents<PlayerController>();
    if (!player)
        return ClampToLimits(wanted);
    // While a player hides, the camera shows the hiding place. The character itself stands elsewhere.
    const Vec2 visiblePosition = PositionOrHidingPlace(*player);
    wanted = wanted + visiblePosition - player->Object().Position();
    // The camera rises less than the player. Otherwise the characters on the flat ground would disappear behind the controls.
    const float height = std::max(visiblePosition.y, 0.0f);
    wanted.y -= std::min(height * (1 - RiseShare), MaxRiseLag);
    return ClampToLimits(wanted);
}

/// Returns the nearest position at which the view stays within the limits and between the walls.
Vec2 PlayerCameraController::ClampToLimits(Vec2 wanted) const
{
    float left = m_Limits.Min.x - m_ViewMargin, right = m_Limits.Max.x + m_ViewMargin;
    // The walls keep the view in the part of the level where the player is. Other targets, such as an aircraft, may be anywhere.
    if (const auto player = m_Target->GetInParents<PlayerController>()) {
        for (const float wall : m_Walls) {
            if (wall < PositionOrHidingPlace(*player).x)
                left = std::max(left, wall);
            else
                right = std::min(right, wall);
        }
    }
    const Vec2 halfView = Get<Camera>()->VisibleArea().Size() * 0.5f;
    // If the view is larger than the limits, `max` is less than `min`. The result is then `min`.
    const auto clamp = [](float value, float min, float max) { return std::clamp(value, min, std::max(min, max)); };
    const float x = clamp(wanted.x, left + halfView.x, right - halfView.x);
    const float y = clamp(wanted.y, m_Limits.Min.y + halfView.y, m_Limits.Max.y - halfView.y);
    return {x, y};
}

void PlayerCameraController::ZoomInOnPlayer()
{
    constexpr float never = std::numeric_limits<float>::infinity();
    StartCloseUp({.ZoomShare = 0.42f, .MoveShare = 1, .ApproachSeconds = 2.2f, .ReturnDelay = never});
}

void PlayerCameraController::ZoomInBriefly(Vec2 place)
{
    StartCloseUp({.Position = place, .ZoomShare = 0.2f, .MoveShare = 0.6f, .ApproachSeconds = 0.5f, .ReturnDelay = 2.2f});
}

void PlayerCameraController::StartCloseUp(CloseUp closeUp)
{
    if (!m_CloseUp)    // an earlier close-up has set `m_FullHeight`, and the view may still be smaller
        m_FullHeight = Get<Camera>()->Height();
    m_CloseUp = closeUp;
    m_CloseUp->StartedAt = Time::Now();
}

/// Sets the zoom of this frame: the camera approaches, stays for a while, and retreats. Returns the position for the camera, between the
/// usual one and that of the close-up.
Vec2 PlayerCameraController::UpdateCloseUp(Vec2 usualPosition) const
{
    constexpr float chestHeight = 1.3f;       // units above the feet
    const auto ease = [](float progress) {    // from 0 to 1, with a slow start and end
        progress = std::clamp(progress, 0.0f, 1.0f);
        return progress * progress * (3 - 2 * progress);
    };
    const auto elapsed = static_cast<float>(Time::Now() - m_CloseUp->StartedAt);
    const float approach = ease(elapsed / m_CloseUp->ApproachSeconds);
    const float retreat = ease((elapsed - m_CloseUp->ReturnDelay) / m_CloseUp->ApproachSeconds);
    const float nearness = approach - retreat;    // 0: the usual view, also after the retreat; 1: the full close-up
    Get<Camera>()->SetHeight(m_FullHeight * (1 - m_CloseUp->ZoomShare * nearness));

    Vec2 closeUpPosition = usualPosition;
    if (m_CloseUp->Position)
        closeUpPosition = *m_CloseUp->Position;
    else if (const auto player = PlayerController::Instance())
        closeUpPosition = player->Object().Position() + Vec2{0, chestHeight};
    return ClampToLimits(Lerp(usualPosition, closeUpPosition, nearness * m_CloseUp->MoveShare));
}

void PlayerCameraController::MoveInstantly()
{
    Object().SetPosition(GetWantedPosition());
    m_Velocity = {};
}

/// Returns how many units the local player is from this position along the ground.
float PlayerCameraController::PlayerDistance(Vec2 position) const
{
    const auto player = PlayerController::Instance();
    return player ? std::abs(player->Object().Position().x - position.x) : std::numeric_limits<float>::infinity();
}

void PlayerCameraController::SmallExplosionShake(Vec2 position)
{
    const float distance = PlayerDistance(position);
    constexpr float amountPerUnit = 0.1f;    // for each unit that the player is nearer than `MaxShakeDistance`
    constexpr float maxAmount = 0.5f;
    if (distance <= MaxShakeDistance)
        Shake({.Amount = std::min((MaxShakeDistance - distance) * amountPerUnit, maxAmount), .MaxShakeTime = 0.1f});
}

void PlayerCameraController::BigExplosionShake(Vec2 position)
{
    const float distance = PlayerDistance(position);
    constexpr float amountPerUnit = 0.5f;    // for each unit that the player is nearer than `MaxShakeDistance`
    constexpr float maxAmount = 2;
    if (distance <= MaxShakeDistance)
        Shake({.Amount = std::min((MaxShakeDistance - distance) * amountPerUnit, maxAmount)});
}

void PlayerCameraController::GunShake(Vec2 position, float maxDistance, float amountPerUnit)
{
    const float distance = PlayerDistance(position);
    if (distance <= maxDistance)
        Shake({.Amount = (maxDistance - distance) * amountPerUnit, .MaxShakeTime = 0});    // fades as soon as it has reached `Amount`
}

void PlayerCameraController::ShakeThisFrame(Vec2 position, float amount)
{
    const float nearness = 1 - PlayerDistance(position) / MaxShakeDistance;    // 1: right beside the player; negative: too far away
    m_ShakeOfThisFrame = std::max(m_ShakeOfThisFrame, amount * nearness);
}

void PlayerCameraController::Shake(const CameraShakeParameter& parameter)
{
    m_CoShake.Stop();
    m_CoShake = Start(CoShake(parameter));
}

/// Lets the shaking grow in steps, stay at its maximum for a moment, and fade in steps.
Routine PlayerCameraController::CoShake(CameraShakeParameter parameter)
{
    for (float amount = 0; amount <= parameter.Amount; amount += parameter.StepAmount) {
        m_RandomShake = amount;
        co_await Seconds(parameter.TimeStep);
    }
    const float secondsAtMaximum = parameter.MaxShakeTime;
    co_await Seconds(secondsAtMaximum);
    for (float amount = parameter.Amount; amount > 0; amount -= parameter.StepAmount) {
        m_RandomShake = amount;
        co_await Seconds(parameter.TimeStep);
    }
    m_RandomShake = m_DefaultRandomShake;
}
}
