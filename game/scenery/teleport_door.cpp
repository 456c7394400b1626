#include "game/scenery/teleport_door.h"

#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float ImmediateFadeSeconds = 0.01f;    // crossfade to the door's animation; so short that the animation starts immediately
constexpr float InvulnerableSeconds = 1;         // after the player has come out of a door
}

void TeleportDoor::OnStart() { m_Animator = GetInChildren<Animator>(); }

/// Teleports the local player to the destination as soon as the player is near this door.
void TeleportDoor::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (!player || player->Health().Dead() || m_Locked || !m_DestinationDoor)
        return;
    const float distance = player->GetDistance(Object().Position());
    if (distance <= m_ActiveDistance) {
        if (!m_BlockUntilMoveAway)
            m_DestinationDoor->TeleportPlayer();    // brings the player to the destination door
    } else if (distance >= m_ReactiveDistance) {
        m_BlockUntilMoveAway = false;    // a player who came out of this door has gone away, so it works again
    }
}

/// Teleports the local player from the other door to this one, and locks this door for a while.
void TeleportDoor::TeleportPlayer()
{
    PlayerController::Instance()->SetInvulnerable(InvulnerableSeconds);
    PlayOpenAnimation();
    if (m_DestinationDoor)    // the door that the player has entered: doors are linked in pairs, each is the other's destination
        m_DestinationDoor->PlayOpenAnimation();
    m_BlockUntilMoveAway = true;
    PlayerController::Instance()->Teleport(Object().Position());    // the player comes out of this door
    PlayerCameraController::Instance().MoveInstantly();
    AudioManager::PlaySoundOneShot(Sound("DoorOpenSound"));
    m_Locked = true;
    CallLater(m_ReusingTime, [this] { m_Locked = false; });
}

void TeleportDoor::PlayOpenAnimation()
{
    if (m_Animator)
        m_Animator->CrossFade("Open", ImmediateFadeSeconds);
}
}
