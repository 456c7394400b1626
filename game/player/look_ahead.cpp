#include "game/player/look_ahead.h"

#include "engine/core/time.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float Ahead = 3;    // units
constexpr float Speed = 5;    // units a second: a short look back hardly moves it
}

void LookAhead::OnCreate() { m_Player = Object().GetInParents<PlayerController>(); }

void LookAhead::OnFrame()
{
    const Vec3 at = Object().LocalPosition();
    const float way = (m_Player->Flipped() ? -Ahead : Ahead) - at.x, step = Speed * Time::Delta();
    Object().SetLocalPosition({at.x + std::clamp(way, -step, step), at.y});
}
}
