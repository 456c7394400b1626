#pragma once

#include "engine/scene/scene_object.h"

#include <optional>

namespace Korvane {
/// Where the nearest of several objects or components is that still are in the scene; none without any.
std::optional<Vec3> NearestPlace(Vec3 from, const auto& things)
{
    std::optional<Vec3> nearest;
    const auto consider = [&](const SceneObject& object) {
        const float distance = Distance(from.xy(), object.Position().xy());
        if (object.IsActive() && (!nearest || distance < Distance(from.xy(), nearest->xy())))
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
