#pragma once

#include "game/frame/language_manager.h"
#include "game/scenery/interactable.h"

namespace Korvane::Interaction {
/// Where a bomb does most harm. The mission listens for who uses it.
class PlantBombInteraction : public Interactable {
public:
    std::string InteractMessage() const override { return LanguageManager::Data().game.plantABomb; }

private:
    void OnInteract() override {}
};
}
