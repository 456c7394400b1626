#include "game/player/look_ahead.h"

#include "engine/core/time.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float LeastAhead = 3, LeastBehind = 4;    // units
constexpr float MostAhead = 0.6f;                   // of half the picture: on an upright screen he would stand beyond its edge
constexpr float Speed = 5;                          // units a second: a short look back hardly moves it

/// As far as the battle wants him to see, on a screen of any width.
float GetAhead()
{
    const auto& camera = PlayerCameraController::Instance();
    const float half = camera.Get<Camera>()->View().Size().x / 2;
    return std::min(std::max(std::min(camera.m_SeenAhead - half, half - LeastBehind), LeastAhead), half * MostAhead);
}
}

void LookAhead::OnCreate() { m_Player = Object().GetInParents<PlayerController>(); }

void LookAhead::OnFrame()
{
    const Vec2 at = Object().LocalPosition();
    const float ahead = GetAhead();
    const float way = (m_Player->Flipped() ? -ahead : ahead) - at.x, step = Speed * Time::Delta();
    Object().SetLocalPosition({at.x + std::clamp(way, -step, step), at.y});
}
}
