#include "game/scenery/teleport_door.h"

#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float InvulnerableSeconds = 1;    // after the player has come out of a door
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
            m_DestinationDoor->TeleportPlayer();    // the player comes out of that door
    } else if (distance >= m_ReactiveDistance) {
        m_BlockUntilMoveAway = false;    // the player has moved away, so this door works again
    }
}

/// Lets the local player, who has entered the other door, come out of this one. Then locks this door for a while.
void TeleportDoor::TeleportPlayer()
{
    PlayerController::Instance()->SetInvulnerable(InvulnerableSeconds);
    PlayOpenAnimation();
    const auto& otherDoor = m_DestinationDoor;
    if (otherDoor)
        otherDoor->PlayOpenAnimation();
    PlayerController::Instance()->Teleport(Object().Position());
    PlayerCameraController::Instance().MoveInstantly();
    AudioManager::PlaySoundOneShot(Sound("DoorOpenSound"));
    m_BlockUntilMoveAway = true;    // otherwise a player who stays here would go back as soon as the door is unlocked
    m_Locked = true;
    CallLater(m_ReusingTime, [this] { m_Locked = false; });
}

void TeleportDoor::PlayOpenAnimation()
{
    if (m_Animator)
        m_Animator->CrossFade("Open", Animator::WithinOneFrame);
}
}
