#pragma once

#include "game/frame/language_manager.h"
#include "game/scenery/interactable.h"

namespace Korvane::Interaction {
/// A task of a mission that a player completes with the interact button.
class MissionInteraction : public Interactable {
    void OnInteract() override {}    // the mission handles `OnInteracted`
};

/// A place where the players have to plant a bomb.
class PlantBombInteraction : public MissionInteraction {
public:
    std::string InteractMessage() const override { return LanguageManager::Data().game.plantABomb; }
};

class DestroyWeaponCacheInteraction : public MissionInteraction {
public:
    std::string InteractMessage() const override { return LanguageManager::Data().game.DestroyWeaponCache; }
};
}
