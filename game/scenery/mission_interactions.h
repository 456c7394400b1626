#pragma once

#include "game/frame/language_manager.h"
#include "game/scenery/interactable.h"

namespace Korvane::Interaction {
/// What a mission wants done. It listens for who does it.
class MissionInteraction : public Interactable {
    void OnInteract() override {}
};

/// Where a bomb does most harm.
class PlantBombInteraction : public MissionInteraction {
public:
    std::string InteractMessage() const override { return LanguageManager::Data().game.plantABomb; }
};

class DestroyWeaponCacheInteraction : public MissionInteraction {
public:
    std::string InteractMessage() const override { return LanguageManager::Data().game.DestroyWeaponCache; }
};
}
