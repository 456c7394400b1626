#pragma once

#include "game/characters/health.h"

#include <vector>

namespace Korvane {
namespace HitDetector {
/// Everything alive that reaches into a circle, each once; nearest first if asked for.
std::vector<Ref<Health>> GetExplosionTargets(Vec2 position, float radius, uint32_t layers, bool orderDistance);
}
}
