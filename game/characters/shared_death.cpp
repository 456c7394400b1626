#include "game/characters/shared_death.h"

#include "engine/physics/collider.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/character_ui.h"

namespace Korvane {
/// Marks a character as dead on this machine, after its owner has announced the death.
void ApplyDeath(BaseCharacterController& character)
{
    character.Health().ForceSetDead();
    if (character.HasControl())
        return;    // `HandleDead` has done the rest on the owner's machine
    character.CharacterUI().Hide();
    character.DisableColliders();
    if (character.m_DeadCollider)    // `DisableColliders` has switched it on, but only the owner's machine uses it
        character.m_DeadCollider->SetEnabled(false);
}
}
