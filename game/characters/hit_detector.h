#pragma once

#include "game/characters/health.h"

#include <vector>

namespace Korvane {
namespace HitDetector {
enum class Order { Any, NearestFirst };
/// Returns every living target whose collider touches the circle, each once.
std::vector<Ref<Health>> GetExplosionTargets(Vec2 position, float radius, uint32_t layers, Order order);
}
}
