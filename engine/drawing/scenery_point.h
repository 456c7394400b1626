#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

#include <optional>

class SceneObject;

/// A point on the scenery close behind the figures, for marks such as blood. A mark at `Position` that becomes a child of `Object`
/// stays at the same point of the scenery when the camera moves.
struct SceneryPoint {
    Ref<SceneObject> Object;
    Vec2 Position;

    /// Returns the point that the camera sees behind a position in the world. Returns nothing unless the scenery is opaque there
    /// and at four points around it, at the distance `radius`.
    static std::optional<SceneryPoint> FindBehind(Vec2 position, float radius);
};
