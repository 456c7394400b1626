#pragma once

#include "engine/scene/scene_object.h"

#include <optional>

namespace Korvane {
/// Where the nearest of several objects or components is that still are in the scene; none without any.
std::optional<Vec2> NearestPlace(Vec2 from, const auto& things)
{
    std::optional<Vec2> nearest;
    const auto consider = [&](const SceneObject& object) {
        const float distance = Distance(from, object.Position());
        if (object.IsActive() && (!nearest || distance < Distance(from, *nearest)))
            nearest = object.Position();
    };
    for (const auto& thing : things) {
        if constexpr (requires { thing->Object(); }) {
            if (thing)
                consider(thing->Object());
        } else if (thing) {
            consider(*thing);
        }
    }
    return nearest;
}
}
