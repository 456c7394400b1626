#pragma once

#include "game/characters/health.h"

#include <vector>

namespace Korvane {
namespace HitDetector {
/// Returns every living target whose collider touches the circle, each once. `nearestFirst`: sorted by distance, otherwise in any order.
std::vector<Ref<Health>> GetExplosionTargets(Vec2 position, float radius, uint32_t layers, bool nearestFirst);
}
}
