#pragma once

#include "game/battle/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/scenery/interactable.h"

namespace Korvane::Interaction {
/// A door that leads somewhere else in the level.
class Transition : public Interactable {
public:
    // Set by the level.
    Ref<SceneObject> m_Destination;
    bool m_IsEntrance = false;    // leads from outside in

    std::string InteractMessage() const override { return LanguageManager::Data().Interaction.Move; }

private:
    void OnInteract() override
    {
        PlayerController::Instance()->Teleport(m_Destination->Position());
        PlayerCameraController::Instance()->MoveInstantly();
        AudioManager::PlaySoundOneShot(Sound("DoorOpenSound"));
    }
};
}
