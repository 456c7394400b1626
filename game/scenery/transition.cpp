#include "game/scenery/transition.h"

#include "engine/core/enum_name.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane::Interaction {
std::string Transition::InteractMessage() const
{
    const auto& texts = LanguageManager::Data();
    switch (m_TransitionType) {
    case TransitionType::Unknown:
    case TransitionType::InDoor: return texts.Interaction.Move;
    case TransitionType::Entrance: return texts.Interaction.GetIn;
    case TransitionType::Exit: return texts.game.Exit;
    case TransitionType::StairUp: return texts.Interaction.GoUp;
    case TransitionType::StairDown: return texts.Interaction.GoDown;
    case TransitionType::Rooftop: return texts.Interaction.ToTheRoof;
    }
    throw Error("Invalid TransitionType: " + EnumName(m_TransitionType));
}

void Transition::OnInteract()
{
    PlayerController::Instance()->Teleport(m_Destination->Position());
    PlayerCameraController::Instance().MoveInstantly();
    if (!m_IsSilent)
        AudioManager::PlaySoundOneShot(Sound("DoorOpenSound"));
}
}
