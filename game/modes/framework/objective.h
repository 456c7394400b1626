#pragma once

#include "engine/scene/scene_object.h"

#include <optional>

namespace Korvane {
/// Returns the position of the active object nearest to `from`, or null if there is none. `candidates` contains references to objects or
/// components; null references are skipped.
std::optional<Vec2> FindNearestPosition(Vec2 from, const auto& candidates)
{
    std::optional<Vec2> nearest;
    const auto consider = [&](const SceneObject& object) {
        const bool isNearer = !nearest || Distance(from, object.Position()) < Distance(from, *nearest);
        if (object.IsActive() && isNearer)
            nearest = object.Position();
    };
    for (const auto& candidate : candidates) {
        if (!candidate)
            continue;
        if constexpr (requires { candidate->Object(); })
            consider(candidate->Object());
        else
            consider(*candidate);
    }
    return nearest;
}
}
