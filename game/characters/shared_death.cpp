#include "game/characters/shared_death.h"

#include "engine/physics/collider.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/character_ui.h"

namespace Korvane {
/// Marks a character as dead on this machine, after its owner has announced the death.
void MarkAsDead(BaseCharacterController& character)
{
    character.Health().ForceSetDead();
    if (character.HasControl())
        return;    // the owner's machine did the rest before it announced the death
    character.CharacterUI().Hide();
    character.DisableColliders();
    if (character.m_DeadCollider)
        character.m_DeadCollider->SetEnabled(false);    // only the owner's machine uses the collider of the corpse
}
}
