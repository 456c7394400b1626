#pragma once

#include "game/characters/base_character_controller.h"

namespace Korvane::AI {
/// What an AI unit moves towards and shoots at: an opponent, or the default target point of its team if there is no opponent.
struct Target {
    Ref<SceneObject> Object;        // null: the unit has no target at all
    Ref<Korvane::Health> Health;    // null for a default target point

    /// Returns the opponent that is closest to the unit, or the default target point if there is none. Opponents that fly higher than
    /// `maxFlight` are ignored.
    static Target Closest(const BaseCharacterController& unit, FlightLevel maxFlight);

    /// Whether the target is to the left of the unit. False without a target.
    bool IsLeftOf(const BaseCharacterController& unit) const;
    /// Whether the target is an opponent, and not the default target point of the team.
    bool IsOpponent() const { return Health != nullptr; }
    /// Whether the target is a living opponent.
    bool CanBeShot() const { return Health && Health->Alive(); }
};

/// Whether there is no wall between two characters who stand at these positions.
bool HasClearView(Vec2 from, Vec2 to);
}
