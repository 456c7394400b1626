#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

#include <optional>

class SceneObject;

/// Near scenery that a mark can stick to. What hangs on the object stays at its place when the camera moves.
struct Wall {
    Ref<SceneObject> Object;
    Vec2 Place;

    /// What the camera sees behind a place in the world, if it is solid there and as far around it.
    static std::optional<Wall> Behind(Vec2 place, float radius);
};
