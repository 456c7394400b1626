#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

#include <string_view>
#include <vector>

class SceneObject;

namespace Korvane {
/// Things that are only seen, and only so many at once: the oldest makes room for the next. Another machine may ask for any
/// number of them.
class Crowd {
public:
    explicit Crowd(size_t most) : m_Most(most) {}

    /// One of a pool.
    SceneObject& Add(std::string_view pool, Vec2 position, Turn rotation);

private:
    size_t m_Most;
    std::vector<Ref<SceneObject>> m_Things;    // that are seen, the oldest first
};
}
