#include "engine/physics/physics.h"

#include "engine/physics/physics_world.h"

namespace {
constexpr float LongestRay = 1e5f;    // units; the trees can't follow an endless one

struct Meeting {
    float Distance;
    Collider* Part;

    bool operator<(const Meeting& other) const
    {
        return Distance != other.Distance ? Distance < other.Distance : Part->Number() < other.Part->Number();
    }
};

/// Calls `visit(Meeting)` for all that the ray meets, in no order: of a figure its limbs, not the hull. It answers how far
/// it still wants to see.
template <class Visit>
void CastRay(Vec2 from, Vec2 direction, float length, uint32_t layers, Visit visit)
{
    const Vec2 step = from + direction - from;    // nothing, if it begins too far out for the numbers
    if (!IsFinite(from) || !IsFinite(direction) || !(step.LengthSquared() > 0) || !(length > 0))
        return;
    length = std::min(length, LongestRay);
    auto& world = PhysicsWorld::Get();
    world.Refresh();
    const auto look = [&](Collider& part) {
        if (const auto distance = part.WorldShape().Ray(from, direction, length))
            length = visit(Meeting{*distance, &part});
        return length;
    };
    world.EachAlong(ColliderKind::Solid, layers, from, direction, length, look);
    world.EachAlong(ColliderKind::Hull, layers, from, direction, length, [&](Collider& hull) {
        world.EachLimb(hull, look);
        return length;
    });
}

RayHit ToHit(const Meeting& meeting, Vec2 from, Vec2 direction)
{
    return {from + direction * meeting.Distance, meeting.Distance, *meeting.Part, meeting.Part->Owner()};
}
}

std::optional<RayHit> Physics::Ray(Vec2 from, Vec2 direction, float length, uint32_t layers)
{
    direction = direction.Normalized();
    std::optional<Meeting> nearest;
    CastRay(from, direction, length, layers, [&](const Meeting& meeting) {
        if (!nearest || meeting < *nearest)
            nearest = meeting;
        return nearest->Distance;
    });
    return nearest ? std::optional(ToHit(*nearest, from, direction)) : std::nullopt;
}

std::vector<RayHit> Physics::RayAll(Vec2 from, Vec2 direction, float length, uint32_t layers)
{
    direction = direction.Normalized();
    std::vector<Meeting> meetings;
    CastRay(from, direction, length, layers, [&](const Meeting& meeting) {
        meetings.push_back(meeting);
        return length;
    });
    std::sort(meetings.begin(), meetings.end());
    std::vector<RayHit> hits;
    for (const auto& meeting : meetings)
        hits.push_back(ToHit(meeting, from, direction));
    return hits;
}

std::vector<Ref<Collider>> Physics::Overlap(Vec2 center, float radius, uint32_t layers, Triggers triggers)
{
    if (!IsFinite(center) || !(radius >= 0))
        return {};
    auto& world = PhysicsWorld::Get();
    world.Refresh();
    const ColliderShape circle{{center}, 1, radius};
    std::vector<Collider*> found;
    const auto look = [&](Collider& part) {
        if (circle.Touches(part.WorldShape()))
            found.push_back(&part);
    };
    world.Each(ColliderKind::Solid, layers, circle.Bounds(), look);
    world.Each(ColliderKind::Hull, layers, circle.Bounds(), [&](Collider& hull) { world.EachLimb(hull, look); });
    if (triggers == Triggers::Included)
        world.Each(ColliderKind::Trigger, layers, circle.Bounds(), look);
    std::sort(found.begin(), found.end(), [](const Collider* a, const Collider* b) { return a->Number() < b->Number(); });
    return {found.begin(), found.end()};
}

Vec2 Physics::Gravity() { return PhysicsWorld::From(PhysicsWorld::Get().Solver().GetGravity()); }

void Physics::SetGravity(Vec2 gravity)
{
    auto& solver = PhysicsWorld::Get().Solver();
    if (PhysicsWorld::From(solver.GetGravity()) == gravity)
        return;
    solver.SetGravity(PhysicsWorld::To(gravity));
    for (b2Body* body = solver.GetBodyList(); body; body = body->GetNext())
        body->SetAwake(true);
}

void Physics::Advance() { PhysicsWorld::Get().Advance(); }
