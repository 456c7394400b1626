#pragma once

namespace Korvane {
class BaseCharacterController;

/// Marks the character as dead on this machine, after its owner has announced the death. On machines that don't own the character, also
/// hides its `CharacterUI` and disables its colliders, so that shots pass through the corpse.
void MarkAsDead(BaseCharacterController& character);
}
