#include "game/characters/hit_detector.h"

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

#include <algorithm>

namespace Korvane {
/// Returns every living target whose collider touches the circle, each once.
std::vector<Ref<Health>> HitDetector::GetExplosionTargets(Vec2 position, float radius, uint32_t layers, Order order)
{
    std::vector<Ref<Health>> targets;
    for (const auto& collider : Physics::Overlap(position, radius, layers)) {
        const auto health = Health::GetHealthFromCollider(*collider);
        if (!health || health->Dead())
            continue;
        // A target may have several colliders.
        const bool isKnown = std::find(targets.begin(), targets.end(), health) != targets.end();
        if (!isKnown)
            targets.push_back(health);
    }
    if (order == Order::NearestFirst) {
        const auto distance = [&](const Ref<Health>& target) { return Distance(target->Object().Position(), position); };
        std::stable_sort(targets.begin(), targets.end(), [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
    }
    return targets;
}
}
