#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
/// The controls of a battle that depend on the player's options: two buttons or a stick.
struct ArrangedControls {
    Ref<SceneObject> MoveLeftButton, MoveRightButton, MovementJoystick, CrouchButton, LeapingButton;
    Ref<SceneObject> FireLeftButton, FireRightButton, SingleFireButton, FireJoystick;
    Ref<SceneObject> StickCrouchKey;    // on the stick, where keys are shown

    /// Shows those that the options call for.
    void Arrange() const;
};
}
