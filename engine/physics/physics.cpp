#include "engine/physics/physics.h"

#include "engine/physics/physics_world.h"

namespace {
constexpr float MaxRayLength = 1e5f;    // units; Box2D's search trees can't handle infinite rays

/// A collider that a ray crosses.
struct Crossing {
    float Distance;
    Collider* Part;

    /// Sorts by distance. With equal distances, the collider that was enabled first comes first.
    bool operator<(const Crossing& other) const
    {
        return Distance != other.Distance ? Distance < other.Distance : Part->Number() < other.Part->Number();
    }
};

/// Whether a ray with these values can hit anything.
bool IsValidRay(Vec2 from, Vec2 direction, float length)
{
    if (!IsFinite(from) || !IsFinite(direction) || !(length > 0))
        return false;
    // Far from the origin, floats are so coarse that adding `direction` may change nothing.
    return from + direction != from;
}

/// Calls `visit(Crossing)` for each solid collider and each limb that the ray crosses, in no particular order. `visit` returns the length
/// to which the ray is searched from then on.
template <class Visit>
void CastRay(Vec2 from, Vec2 direction, float length, uint32_t layers, Visit visit)
{
    if (!IsValidRay(from, direction, length))
        return;
    auto& world = PhysicsWorld::Get();
    world.UpdateMovedColliders();
    float searchedLength = std::min(length, MaxRayLength);
    // Like `visit`, the tests return the length to which the search goes on.
    const auto testPart = [&](Collider& part) {
        const auto distance = part.WorldShape().Ray(from, direction, searchedLength);
        if (distance)
            searchedLength = visit(Crossing{*distance, &part});
        return searchedLength;
    };
    // Rays don't hit the collider of a whole figure, but the limbs inside it.
    const auto testLimbs = [&](Collider& figure) {
        world.EachLimb(figure, testPart);
        return searchedLength;
    };
    world.EachAlong(ColliderKind::Solid, layers, from, direction, searchedLength, testPart);
    world.EachAlong(ColliderKind::Figure, layers, from, direction, searchedLength, testLimbs);
}

RayHit ToHit(const Crossing& crossing, Vec2 from, Vec2 direction)
{
    return {from + direction * crossing.Distance, crossing.Distance, *crossing.Part, crossing.Part->BodyObject()};
}
}

std::optional<RayHit> Physics::Ray(Vec2 from, Vec2 direction, float length, uint32_t layers)
{
    direction = direction.Normalized();
    std::optional<Crossing> nearest;
    CastRay(from, direction, length, layers, [&](const Crossing& crossing) {
        if (!nearest || crossing < *nearest)
            nearest = crossing;
        return nearest->Distance;    // the search goes on only to this distance
    });
    return nearest ? std::optional(ToHit(*nearest, from, direction)) : std::nullopt;
}

std::vector<RayHit> Physics::RayAll(Vec2 from, Vec2 direction, float length, uint32_t layers)
{
    direction = direction.Normalized();
    std::vector<Crossing> crossings;
    CastRay(from, direction, length, layers, [&](const Crossing& crossing) {
        crossings.push_back(crossing);
        return length;    // the search goes on to the end of the ray
    });
    std::sort(crossings.begin(), crossings.end());
    std::vector<RayHit> hits;
    for (const auto& crossing : crossings)
        hits.push_back(ToHit(crossing, from, direction));
    return hits;
}

/// Returns the colliders on these layers that a circle touches: solid ones, limbs and, if asked for, triggers.
std::vector<Ref<Collider>> Physics::Overlap(Vec2 center, float radius, uint32_t layers, Triggers triggers)
{
    const bool isValid = IsFinite(center) && radius >= 0;    // also false if the radius is NaN
    if (!isValid)
        return {};
    auto& world = PhysicsWorld::Get();
    world.UpdateMovedColliders();
    const ColliderShape circle{.Points = {center}, .Count = 1, .Radius = radius};
    std::vector<Collider*> found;
    const auto test = [&](Collider& part) {
        if (circle.Touches(part.WorldShape()))
            found.push_back(&part);
    };
    world.Each(ColliderKind::Solid, layers, circle.Bounds(), test);
    // Not the collider of a whole figure is tested, but the limbs inside it.
    world.Each(ColliderKind::Figure, layers, circle.Bounds(), [&](Collider& figure) { world.EachLimb(figure, test); });
    if (triggers == Triggers::Included)
        world.Each(ColliderKind::Trigger, layers, circle.Bounds(), test);
    // Sorted by number, because the order in the search trees depends on earlier movements.
    std::sort(found.begin(), found.end(), [](const Collider* a, const Collider* b) { return a->Number() < b->Number(); });
    return {found.begin(), found.end()};
}

Vec2 Physics::Gravity() { return PhysicsWorld::FromBox2D(PhysicsWorld::Get().Solver().GetGravity()); }

void Physics::SetGravity(Vec2 gravity)
{
    auto& solver = PhysicsWorld::Get().Solver();
    if (PhysicsWorld::FromBox2D(solver.GetGravity()) == gravity)
        return;
    solver.SetGravity(PhysicsWorld::ToBox2D(gravity));
    // Wakes the bodies that are at rest, because they may have to fall now.
    for (b2Body* body = solver.GetBodyList(); body; body = body->GetNext())
        body->SetAwake(true);
}

void Physics::Advance() { PhysicsWorld::Get().Advance(); }
