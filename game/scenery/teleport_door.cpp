#include "game/scenery/teleport_door.h"

#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {

void TeleportDoor::OnStart() { m_Animator = GetInChildren<Animator>(); }

void TeleportDoor::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (!player || player->Health().Dead() || m_Locked || !m_DestinationDoor)
        return;
    const float distance = player->GetDistance(Object().Position());
    if (distance <= m_ActiveDistance) {
        if (!m_BlockUntilMoveAway)
            m_DestinationDoor->TeleportPlayer();
    } else if (distance >= m_ReactiveDistance) {
        m_BlockUntilMoveAway = false;
    }
}

void TeleportDoor::TeleportPlayer()
{
    constexpr float InvulnerableSeconds = 1;
    PlayerController::Instance()->SetInvulnerable(InvulnerableSeconds);
    PlayOpenAnimation();
    if (m_DestinationDoor)
        m_DestinationDoor->PlayOpenAnimation();
    m_BlockUntilMoveAway = true;
    PlayerController::Instance()->Teleport(Object().Position());
    PlayerCameraController::Instance().MoveInstantly();
    AudioManager::PlaySoundOneShot(Sound("DoorOpenSound"));
    m_Locked = true;
    CallLater(m_ReusingTime, [this] { m_Locked = false; });
}

void TeleportDoor::PlayOpenAnimation()
{
    if (m_Animator)
        m_Animator->CrossFade("Open", 0.01f);
}
}
