#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
/// The controls of a battle that the player's options show or hide, such as the buttons and the joystick for movement.
struct HideableControls {
    Ref<SceneObject> MoveLeftButton, MoveRightButton, MovementJoystick, CrouchButton, LeapingButton;
    Ref<SceneObject> FireLeftButton, FireRightButton, SingleFireButton, FireJoystick;
    Ref<SceneObject> StickCrouchKey;    // label of the crouch key on the movement joystick; may be null

    /// Shows the controls that the options select, and hides the others.
    void ApplyOptions() const;
};
}
