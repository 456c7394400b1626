#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

#include <string_view>
#include <vector>

class SceneObject;

namespace Korvane {
/// Limits how many effects are visible at the same time, because other machines may request any number of them. At the limit, the oldest
/// effect returns to its pool when a new one is added.
class EffectLimiter {
public:
    explicit EffectLimiter(size_t maxObjects) : m_MaxObjects(maxObjects) {}

    /// Takes an effect from the pool group named `pool` and shows it.
    SceneObject& Add(std::string_view pool, Vec2 position, Turn rotation);

private:
    size_t m_MaxObjects;
    std::vector<Ref<SceneObject>> m_Objects;    // the visible ones, oldest first
};
}
