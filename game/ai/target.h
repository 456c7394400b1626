#pragma once

#include "game/characters/base_character_controller.h"

namespace Korvane::AI {
/// Whom a unit has before it, as all kinds of units choose it.
struct Target {
    Ref<SceneObject> Place;         // none: nobody, and nowhere to go
    Ref<Korvane::Health> Health;    // none for the place where a side heads while it has no opponent

    /// The closest opponent who is no higher than that; of two equally close ones the one who came first.
    static Target Closest(const BaseCharacterController& unit, Flight highest);

    /// Not without a target.
    bool IsLeftOf(const BaseCharacterController& unit) const;
    bool CanBeShot() const { return Health && Health->Alive(); }
};

/// No wall stands between two who stand there.
bool HasClearView(Vec2 from, Vec2 to);
}
