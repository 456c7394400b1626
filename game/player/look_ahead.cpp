#include "game/player/look_ahead.h"

#include "engine/core/time.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float MinLead = 3;             // units; the camera looks at least this far ahead of the player, except in a very narrow view
constexpr float MinVisibleBehind = 4;    // units that stay visible behind the player
constexpr float MaxLeadShare = 0.6f;     // of half the view's width; with a larger lead, an upright screen wouldn't show the player
constexpr float Speed = 5;               // units a second; slow enough that a short look back hardly moves the camera

/// Returns the lead: how many units the camera looks ahead of the player. The player then sees `halfWidth + lead` units in front of the
/// character, and `halfWidth - lead` units behind it.
float GetLead()
{
    const auto& camera = PlayerCameraController::Instance();
    const float halfWidth = camera.Get<Camera>()->VisibleArea().Size().x / 2;
    const float wantedLead = camera.m_MinViewAhead - halfWidth;
    // In a narrow view, not all of these limits can be kept. The last one is the most important.
    float lead = std::min(wantedLead, halfWidth - MinVisibleBehind);
    lead = std::max(lead, MinLead);
    lead = std::min(lead, halfWidth * MaxLeadShare);
    return lead;
}
}

void LookAhead::OnCreate() { m_Player = Object().GetInParents<PlayerController>(); }

/// Moves the point that the camera follows to the side that the character faces, but not faster than `Speed`.
void LookAhead::OnFrame()
{
    const Vec2 position = Object().LocalPosition();
    const float lead = GetLead();
    const bool facesLeft = m_Player->Flipped();
    const float wantedX = facesLeft ? -lead : lead;
    const float maxStep = Speed * Time::Delta();
    const float step = std::clamp(wantedX - position.x, -maxStep, maxStep);
    Object().SetLocalPosition({position.x + step, position.y});
}
}
