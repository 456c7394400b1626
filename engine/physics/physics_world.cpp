#include "engine/physics/physics_world.h"

#include "engine/scene/world.h"

namespace {
// Box2D moves bodies at most 2 units in one call, and slows down faster ones. If a body would move farther than this, in units, the physics
// step is divided into two halves. The limit is less than 2 because bodies may get faster during the step.
constexpr float MaxMovementPerSolve = 1.9f;
constexpr int VelocityIterations = 6;
constexpr int PositionIterations = 2;

// A collider that moves farther than this in one step, in units, touches all triggers on its way. After a shorter movement, it
// touches only the triggers at its new position.
constexpr float MinSweptMovement = 0.2f;

// Ground and walls consist of several boxes. A figure that slides over the gap between two of them can touch a box's corner along a very
// short line, and would get stuck there. Such contacts are ignored if the line is shorter than this, in units.
constexpr float MinContactLength = 0.04f;

Collider* ColliderOf(b2Fixture* fixture) { return reinterpret_cast<Collider*>(fixture->GetUserData().pointer); }

/// Calls `notify(SceneObject&)` for the collider's own object and for that of its body.
template <class Notify>
void NotifyObjectAndBody(const Collider& collider, Notify notify)
{
    SceneObject& object = collider.Object();
    SceneObject& bodyObject = collider.BodyObject();
    notify(object);
    if (&bodyObject != &object)
        notify(bodyObject);
}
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
    m_Solver.SetAutoClearForces(false);    // `PhysicsWorld::Step` clears them, because they must act in both of its half steps
    const b2BodyDef staticBody;
    m_StaticBody = m_Solver.CreateBody(&staticBody);
}

b2AABB PhysicsWorld::ToBox2D(const Rect& box)
{
    b2AABB result;
    result.lowerBound = ToBox2D(box.Min);
    result.upperBound = ToBox2D(box.Max);
    return result;
}

void PhysicsWorld::Remove(Body& body)
{
    std::erase(m_Bodies, &body);
    if (body.m_MayBeMovedByGame) {
        body.m_MayBeMovedByGame = false;
        std::erase(m_BodiesMovedByGame, &body);
    }
}

void PhysicsWorld::ScheduleUpdate(Collider& collider)
{
    if (collider.m_MovedIndex != Collider::NotInList || collider.m_Kind == ColliderKind::Limb)
        return;
    collider.m_MovedIndex = static_cast<int>(m_MovedColliders.size());
    m_MovedColliders.push_back(&collider);
}

void PhysicsWorld::ScheduleTouchCheck(Collider& collider)
{
    if (collider.m_TouchCheckIndex != Collider::NotInList)
        return;
    collider.m_TouchCheckIndex = static_cast<int>(m_TouchChecks.size());
    m_TouchChecks.push_back(&collider);
}

void PhysicsWorld::CancelTouchCheck(Collider& collider)
{
    if (collider.m_TouchCheckIndex == Collider::NotInList)
        return;
    m_TouchChecks[static_cast<size_t>(collider.m_TouchCheckIndex)] = nullptr;
    collider.m_TouchCheckIndex = Collider::NotInList;
}

void PhysicsWorld::CancelUpdate(Collider& collider)
{
    if (collider.m_MovedIndex == Collider::NotInList)
        return;
    m_MovedColliders[static_cast<size_t>(collider.m_MovedIndex)] = nullptr;
    collider.m_MovedIndex = Collider::NotInList;
}

/// Updates the shapes of the colliders that have moved since the last call, and their entries in the search trees and in Box2D.
void PhysicsWorld::UpdateMovedColliders()
{
    for (Collider* collider : m_MovedColliders) {
        if (!collider)    // an entry that `CancelUpdate` has cleared, for example because the collider was disabled
            continue;
        collider->m_MovedIndex = Collider::NotInList;
        collider->Update();
    }
    m_MovedColliders.clear();
}

/// Makes the physics steps that are due in this frame.
void PhysicsWorld::Advance()
{
    m_PendingSeconds += Time::Delta();
    ApplyGameMovements();
    if (m_PendingSeconds >= Time::PhysicsStep())
        MoveObjectsToBodies();    // physics callbacks see the exact poses, not those that were drawn
    while (m_PendingSeconds >= Time::PhysicsStep()) {
        const float seconds = Time::PhysicsStep();
        m_PendingSeconds -= seconds;
        Time::EnterPhysicsStep();       // `Time::Delta` now returns the length of a step
        World::Get().StartPending();    // `OnStart` comes before the first `OnPhysicsStep`
        World::Get().CallOnPhysicsStep();
        Step(seconds);
        Time::LeavePhysicsStep();
    }
    NotifyTouchChanges();    // of colliders that were disabled since the last `Step`, which reports all other changes itself
    ApplyGameMovements();    // again, because callbacks may have moved objects
    MoveObjectsToDrawnPoses();
}

/// Moves the objects to poses between the last two steps, so that movements look smooth.
void PhysicsWorld::MoveObjectsToDrawnPoses()
{
    // The time since the last step, as a share of a step: 0 gives the pose before that step, 1 the pose after it.
    const float stepShare = static_cast<float>(m_PendingSeconds) / Time::PhysicsStep();
    for (Body* body : m_Bodies) {
        const auto pose = body->SolverPose();
        const auto& previous = body->m_PoseBeforeStep;
        body->MoveObject({Lerp(previous.Position, pose.Position, stepShare), Lerp(previous.Angle, pose.Angle, stepShare)});
    }
}

void PhysicsWorld::ApplyGameMovements()
{
    for (Body* body : m_BodiesMovedByGame)
        body->ApplyGameMovement();
    m_BodiesMovedByGame.clear();
}

void PhysicsWorld::MoveObjectsToBodies()
{
    for (Body* body : m_Bodies)
        body->MoveObject(body->SolverPose());
}

/// Makes one physics step: Box2D moves the bodies, the objects follow them, and components are notified of new collisions and touches.
void PhysicsWorld::Step(float seconds)
{
    ApplyGameMovements();    // `OnPhysicsStep` may have moved objects
    UpdateMovedColliders();
    float maxSpeed = 0;
    for (Body* body : m_Bodies) {
        body->PrepareStep();
        maxSpeed = std::max(maxSpeed, body->SolverSpeed());
    }
    // Box2D slows a body down that would move too far in one call. Two half steps let bodies be twice as fast; faster ones are slowed down.
    const bool needsHalfSteps = maxSpeed * seconds > MaxMovementPerSolve;
    const int solveCount = needsHalfSteps ? 2 : 1;
    for (int i = 0; i < solveCount; ++i)
        m_Solver.Step(seconds / static_cast<float>(solveCount), VelocityIterations, PositionIterations);
    m_Solver.ClearForces();    // only now, because the forces must act in both half steps
    MoveObjectsToBodies();

    UpdateMovedColliders();    // again, because the colliders have moved with the objects
    UpdateTouches();
    const auto collisions = std::exchange(m_Collisions, {});    // `BeginContact` has added them during the step
    for (const auto& collision : collisions)
        Notify(collision);
    NotifyTouchChanges();
}

/// Box2D asks this before it lets two colliders collide.
bool PhysicsWorld::ShouldCollide(b2Fixture* a, b2Fixture* b)
{
    const Collider& first = *ColliderOf(a);
    const Collider& second = *ColliderOf(b);
    return Layers::CanCollide(first.Object().Layer(), second.Object().Layer()) && !first.IgnoresCollisionWith(second);
}

/// Box2D calls this when two colliders begin to touch.
void PhysicsWorld::BeginContact(b2Contact* contact)
{
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    m_Collisions.push_back({ColliderOf(contact->GetFixtureA()), ColliderOf(contact->GetFixtureB()), FromBox2D(manifold.points[0])});
}

/// Box2D calls this in each step for colliders that touch. If a figure touches the ground or a wall only along a very short line,
/// ignores the contact: the figure would get stuck where it slides over the gap between two boxes.
void PhysicsWorld::PreSolve(b2Contact* contact, const b2Manifold*)
{
    // Contacts at a single point are kept, because a circle or a tilted box stands on one.
    if (contact->GetManifold()->pointCount < 2)
        return;
    const bool isFigureA = ColliderOf(contact->GetFixtureA())->m_Kind == ColliderKind::Figure;
    const bool isFigureB = ColliderOf(contact->GetFixtureB())->m_Kind == ColliderKind::Figure;
    const bool isFigureOnScenery = isFigureA != isFigureB;
    if (!isFigureOnScenery)
        return;
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    if (b2DistanceSquared(manifold.points[0], manifold.points[1]) < MinContactLength * MinContactLength)
        contact->SetEnabled(false);
}

bool PhysicsWorld::IsFast(const Collider& collider)
{
    return collider.m_Body && collider.m_Body->MovementInStep().LengthSquared() > MinSweptMovement * MinSweptMovement;
}

ColliderShape PhysicsWorld::TouchShapeOf(const Collider& collider)
{
    return IsFast(collider) ? collider.m_Shape.SweptBy(collider.m_Body->MovementInStep()) : collider.m_Shape;
}

bool PhysicsWorld::IsTouching(const Collider& a, const Collider& b)
{
    // Two colliders of the same body never touch, and neither do two colliders without a body.
    const bool canTouch = a.m_Body != b.m_Body && Layers::CanCollide(a.Object().Layer(), b.Object().Layer()) && !a.IgnoresCollisionWith(b);
    return canTouch && TouchShapeOf(a).Touches(TouchShapeOf(b));
}

/// Finds out which colliders have begun or stopped touching triggers. `NotifyTouchChanges` notifies their components later.
void PhysicsWorld::UpdateTouches()
{
    std::vector<Collider*> fastColliders;
    for (Collider* collider : m_TouchChecks) {
        if (!collider)    // an entry that `CancelTouchCheck` has cleared, for example because the collider was disabled
            continue;
        collider->m_TouchCheckIndex = Collider::NotInList;
        EndLostTouches(*collider);
        BeginNewTouches(*collider);
        if (IsFast(*collider))
            fastColliders.push_back(collider);
    }
    m_TouchChecks.clear();
    // A fast collider touches all triggers on its way. It is checked again in the next step, even if it doesn't move any more, so that
    // these touches end.
    for (Collider* collider : fastColliders)
        ScheduleTouchCheck(*collider);
}

/// Ends the touches between `collider` and other colliders that don't touch it any more.
void PhysicsWorld::EndLostTouches(Collider& collider)
{
    auto& touching = collider.m_Touching;
    for (size_t i = 0; i < touching.size();) {
        Collider& other = *touching[i];
        if (IsTouching(collider, other)) {
            ++i;
            continue;
        }
        touching.erase(touching.begin() + static_cast<ptrdiff_t>(i));
        std::erase(other.m_Touching, &collider);
        m_TouchChanges.push_back({.A = collider, .B = other, .Begins = false});
    }
}

/// Finds the colliders that `collider` has begun to touch. Looks only for pairs with a trigger, because Box2D reports all others.
void PhysicsWorld::BeginNewTouches(Collider& collider)
{
    auto& touching = collider.m_Touching;
    const auto beginTouchIfNew = [&](Collider& other) {
        const bool isKnown = std::find(touching.begin(), touching.end(), &other) != touching.end();
        if (isKnown || !IsTouching(collider, other))
            return;
        touching.push_back(&other);
        other.m_Touching.push_back(&collider);
        m_TouchChanges.push_back({.A = collider, .B = other, .Begins = true});
    };
    const uint32_t layers = Layers::CollisionMask(collider.Object().Layer());
    const Rect bounds = TouchShapeOf(collider).Bounds();
    Each(ColliderKind::Trigger, layers, bounds, beginTouchIfNew);
    if (collider.m_Kind == ColliderKind::Trigger) {
        Each(ColliderKind::Solid, layers, bounds, beginTouchIfNew);
        Each(ColliderKind::Figure, layers, bounds, beginTouchIfNew);    // whole figures: their limbs touch nothing
    }
}

/// Ends all touches of a collider that leaves the physics, for example because it is disabled.
void PhysicsWorld::EndTouches(Collider& collider)
{
    CancelTouchCheck(collider);
    const auto touched = std::exchange(collider.m_Touching, {});
    for (Collider* other : touched) {
        std::erase(other->m_Touching, &collider);
        m_TouchChanges.push_back({.A = collider, .B = *other, .Begins = false});
    }
    // Components are usually notified at the next `Advance`. A collider that is being destroyed won't exist then.
    if (collider.IsDestroyPending())
        NotifyTouchChangesOf(collider);
}

/// Immediately notifies the components on both sides of each touch change of `collider`. Other touch changes stay in the list.
void PhysicsWorld::NotifyTouchChangesOf(const Collider& collider)
{
    if (m_IsNotifying)    // `NotifyTouchChanges` is running, and will also report these changes
        return;
    const auto isOwn = [&](const TouchChange& change) { return change.A == &collider || change.B == &collider; };
    std::vector<TouchChange> ownChanges;
    std::ranges::copy_if(m_TouchChanges, std::back_inserter(ownChanges), isOwn);
    std::erase_if(m_TouchChanges, isOwn);
    for (const auto& change : ownChanges)
        Notify(change);
}

/// Notifies the components on both sides of all touches that have begun or ended.
void PhysicsWorld::NotifyTouchChanges()
{
    m_IsNotifying = true;
    while (!m_TouchChanges.empty()) {    // callbacks may add further changes, which are reported after the present ones
        const auto changes = std::exchange(m_TouchChanges, {});
        for (const auto& change : changes)
            Notify(change);
    }
    m_IsNotifying = false;
}

void PhysicsWorld::Notify(const TouchChange& change)
{
    const auto notifySide = [&](const Ref<Collider>& collider, const Ref<Collider>& other) {
        if (!collider || !other)    // one of them was destroyed, for example by an earlier callback
            return;
        NotifyObjectAndBody(*collider, [&](SceneObject& object) {
            if (change.Begins)
                World::Get().NotifyTriggerEnter(object, *other);
            else
                World::Get().NotifyTriggerExit(object, *other);
        });
    };
    notifySide(change.A, change.B);
    notifySide(change.B, change.A);
}

void PhysicsWorld::Notify(const Collision& collision)
{
    const auto notifySide = [&](const Ref<Collider>& collider, const Ref<Collider>& other) {
        // An earlier callback may have destroyed or disabled one of them.
        if (!collider || !other || !collider->IsInTree() || !other->IsInTree())
            return;
        const Contact contact{*other, collision.Point};
        NotifyObjectAndBody(*collider, [&](SceneObject& object) { World::Get().NotifyCollisionEnter(object, contact); });
    };
    notifySide(collision.A, collision.B);
    notifySide(collision.B, collision.A);
}
