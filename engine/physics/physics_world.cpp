#include "engine/physics/physics_world.h"

#include "engine/scene/world.h"

namespace {
// Box2D moves a body 2 units a step at most. A step in which something would fly farther is solved in two halves.
constexpr float LongestMove = 1.9f;    // units; it may still grow faster
constexpr int VelocityIterations = 6, PositionIterations = 2;

// What moved farther in a step is also taken to touch what lay on its way.
constexpr float LongWay = 0.2f;    // units

// Ground and walls are built of pieces. A figure that touches one along less than this only grazes the seam between
// two, and would stumble on it or hang there.
constexpr float Seam = 0.04f;    // units
}

PhysicsWorld& PhysicsWorld::Get()
{
    static PhysicsWorld world;
    return world;
}

PhysicsWorld::PhysicsWorld()
{
    m_Solver.SetContactFilter(this);
    m_Solver.SetContactListener(this);
    m_Solver.SetAutoClearForces(false);    // they push through all parts of a step
    const b2BodyDef still;
    m_Ground = m_Solver.CreateBody(&still);
}

b2AABB PhysicsWorld::To(const Rect& box)
{
    b2AABB result;
    result.lowerBound = To(box.Min);
    result.upperBound = To(box.Max);
    return result;
}

void PhysicsWorld::Remove(Body& body)
{
    std::erase(m_Bodies, &body);
    if (std::exchange(body.m_HasMoved, false))
        std::erase(m_MovedBodies, &body);
}

void PhysicsWorld::HasMoved(Collider& collider)
{
    if (collider.m_MovedAt >= 0 || collider.m_Kind == ColliderKind::Limb)
        return;
    collider.m_MovedAt = static_cast<int>(m_Moved.size());
    m_Moved.push_back(&collider);
}

void PhysicsWorld::CheckTouches(Collider& collider)
{
    if (collider.m_CheckAt >= 0)
        return;
    collider.m_CheckAt = static_cast<int>(m_ToCheck.size());
    m_ToCheck.push_back(&collider);
}

void PhysicsWorld::Forget(Collider& collider)
{
    if (collider.m_MovedAt >= 0)
        m_Moved[static_cast<size_t>(std::exchange(collider.m_MovedAt, -1))] = nullptr;
}

void PhysicsWorld::Refresh()
{
    for (Collider* collider : m_Moved) {
        if (!collider)
            continue;
        collider->m_MovedAt = -1;
        collider->Refresh();
    }
    m_Moved.clear();
}

void PhysicsWorld::Advance()
{
    m_Waiting += Time::Delta();
    TakeOverMoves();
    if (m_Waiting >= Time::PhysicsStep()) {
        for (Body* body : m_Bodies)
            body->Show(body->OwnPlace());
    }
    while (m_Waiting >= Time::PhysicsStep()) {
        const float seconds = Time::PhysicsStep();
        m_Waiting -= seconds;
        Time::EnterPhysicsStep();
        World::Get().StartPending();
        World::Get().PhysicsStepCallbacks();
        Step(seconds);
        Time::LeavePhysicsStep();
    }
    TellTouches();    // also of what was switched off while no step was due
    TakeOverMoves();

    const float part = static_cast<float>(m_Waiting) / Time::PhysicsStep();
    for (Body* body : m_Bodies) {
        const auto own = body->OwnPlace();
        const auto& previous = body->m_Previous;
        body->Show(own == previous ? own : Body::Place{Lerp(previous.Position, own.Position, part), Lerp(previous.Angle, own.Angle, part)});
    }
}

void PhysicsWorld::TakeOverMoves()
{
    for (Body* body : m_MovedBodies)
        body->TakeOver();
    m_MovedBodies.clear();
}

void PhysicsWorld::Step(float seconds)
{
    TakeOverMoves();
    Refresh();
    float fastest = 0;
    for (Body* body : m_Bodies)
        fastest = std::max(fastest, body->Prepare());
    const int parts = fastest * seconds > LongestMove ? 2 : 1;
    for (int i = 0; i < parts; ++i)
        m_Solver.Step(seconds / static_cast<float>(parts), VelocityIterations, PositionIterations);
    m_Solver.ClearForces();
    for (Body* body : m_Bodies)
        body->Show(body->OwnPlace());

    Refresh();
    FindTouches();
    for (const auto& bump : std::exchange(m_Bumps, {}))
        Tell(bump);
    TellTouches();
}

bool PhysicsWorld::ShouldCollide(b2Fixture* a, b2Fixture* b)
{
    const auto& first = *reinterpret_cast<Collider*>(a->GetUserData().pointer);
    const auto& second = *reinterpret_cast<Collider*>(b->GetUserData().pointer);
    return Layers::Meet(first.Object().Layer(), second.Object().Layer()) && !first.Passes(second);
}

void PhysicsWorld::BeginContact(b2Contact* contact)
{
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    m_Bumps.push_back({reinterpret_cast<Collider*>(contact->GetFixtureA()->GetUserData().pointer),
                       reinterpret_cast<Collider*>(contact->GetFixtureB()->GetUserData().pointer), From(manifold.points[0])});
}

void PhysicsWorld::PreSolve(b2Contact* contact, const b2Manifold*)
{
    const auto isHull = [](b2Fixture* fixture) {
        return reinterpret_cast<Collider*>(fixture->GetUserData().pointer)->m_Kind == ColliderKind::Hull;
    };
    if (contact->GetManifold()->pointCount < 2 || isHull(contact->GetFixtureA()) == isHull(contact->GetFixtureB()))
        return;
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    if (b2DistanceSquared(manifold.points[0], manifold.points[1]) < Seam * Seam)
        contact->SetEnabled(false);
}

void PhysicsWorld::FindTouches()
{
    const auto way = [](const Collider& collider) {
        if (!collider.m_Body)
            return collider.m_Shape;
        const Vec2 movement = collider.m_Body->OwnPlace().Position - collider.m_Body->m_Previous.Position;
        const bool isLong = movement.LengthSquared() > LongWay * LongWay;
        return isLong ? collider.m_Shape.SweptBy(movement) : collider.m_Shape;
    };
    const auto touch = [&](const Collider& a, const Collider& b) {
        return a.m_Body != b.m_Body && Layers::Meet(a.Object().Layer(), b.Object().Layer()) && !a.Passes(b) && way(a).Touches(way(b));
    };

    std::vector<Collider*> onLongWays;
    for (Collider* collider : m_ToCheck) {
        if (!collider)
            continue;
        collider->m_CheckAt = -1;
        auto& touching = collider->m_Touching;
        for (size_t i = 0; i < touching.size();) {
            Collider& other = *touching[i];
            if (touch(*collider, other)) {
                ++i;
                continue;
            }
            touching.erase(touching.begin() + static_cast<ptrdiff_t>(i));
            std::erase(other.m_Touching, collider);
            m_Touches.push_back({*collider, other, false});
        }
        const ColliderShape shape = way(*collider);
        const auto look = [&](Collider& other) {
            if (std::find(touching.begin(), touching.end(), &other) != touching.end() || !touch(*collider, other))
                return;
            touching.push_back(&other);
            other.m_Touching.push_back(collider);
            m_Touches.push_back({*collider, other, true});
        };
        const Rect box = shape.Bounds();
        const uint32_t layers = Layers::MetBy(collider->Object().Layer());
        Each(ColliderKind::Trigger, layers, box, look);
        if (collider->m_Kind == ColliderKind::Trigger) {
            Each(ColliderKind::Solid, layers, box, look);
            Each(ColliderKind::Hull, layers, box, look);
        }
        if (shape.Count != collider->m_Shape.Count)
            onLongWays.push_back(collider);    // it may have passed by: look again after the next step
    }
    m_ToCheck.clear();
    for (Collider* collider : onLongWays)
        CheckTouches(*collider);
}

void PhysicsWorld::EndTouches(Collider& collider)
{
    if (collider.m_CheckAt >= 0)    // it may leave in the midst of a step
        m_ToCheck[static_cast<size_t>(std::exchange(collider.m_CheckAt, -1))] = nullptr;
    for (Collider* other : std::exchange(collider.m_Touching, {})) {
        std::erase(other->m_Touching, &collider);
        m_Touches.push_back({collider, *other, false});
    }
    if (!collider.IsDoomed() || m_IsTelling)
        return;
    std::vector<Touch> last;
    std::erase_if(m_Touches, [&](const Touch& touch) {
        const bool isIts = touch.A == &collider || touch.B == &collider;
        if (isIts)
            last.push_back(touch);
        return isIts;
    });
    for (const auto& touch : last)
        Tell(touch);
}

void PhysicsWorld::TellTouches()
{
    m_IsTelling = true;
    while (!m_Touches.empty()) {    // a callback may end further touches: those concerned hear of it in order
        for (const auto& touch : std::exchange(m_Touches, {}))
            Tell(touch);
    }
    m_IsTelling = false;
}

void PhysicsWorld::Tell(const Touch& touch)
{
    // Both sides hear of it: the collider's own object, and that of its body.
    const auto tell = [&](const Ref<Collider>& hears, const Ref<Collider>& other) {
        const auto call = touch.Begins ? &World::TellTriggerEnter : &World::TellTriggerExit;
        if (!hears || !other)
            return;
        SceneObject& object = hears->Object();
        SceneObject& owner = hears->Owner();
        (World::Get().*call)(object, *other);
        if (&owner != &object)
            (World::Get().*call)(owner, *other);
    };
    tell(touch.A, touch.B);
    tell(touch.B, touch.A);
}

void PhysicsWorld::Tell(const Bump& bump)
{
    const auto tell = [&](const Ref<Collider>& hears, const Ref<Collider>& other) {
        // What an earlier callback switched off has bumped into nothing.
        if (!hears || !other || hears->m_Proxy < 0 || other->m_Proxy < 0)
            return;
        const Contact contact{*other, bump.Point};
        SceneObject& object = hears->Object();
        SceneObject& owner = hears->Owner();
        World::Get().TellCollisionEnter(object, contact);
        if (&owner != &object)
            World::Get().TellCollisionEnter(owner, contact);
    };
    tell(bump.A, bump.B);
    tell(bump.B, bump.A);
}
