#include "engine/physics/collider.h"

#include "engine/physics/physics_world.h"

namespace {
// Smaller differences between two shapes, in units, are rounding errors: they don't need a new Box2D fixture.
constexpr float ShapeTolerance = 0.002f;
constexpr float MinBoxThickness = 0.01f;    // units; Box2D can't handle thinner boxes
constexpr float MaxCoordinate = 100000;     // units; the physics ignores colliders farther out, because floats are too coarse there
// How far limbs can reach out of the collider of their whole figure, as a share of that collider's longer side.
constexpr float LimbReach = 0.4f;

// The boxes in the search trees are larger than the colliders, so that small movements don't change the tree.
constexpr float MovementMargin = 0.15f;    // units on each side, in addition to the 0.1 of Box2D
// When a collider moves, its box is also enlarged in the direction of the movement, because the next movement is probably similar. A
// movement longer than this is a teleport: then only the margin is added.
constexpr float MaxPredictedMovement = 1.0f;    // units

uint32_t g_NextNumber = 1;

bool IsAboutEqual(const ColliderShape& a, const ColliderShape& b)
{
    if (a.Count != b.Count || std::abs(a.Radius - b.Radius) > ShapeTolerance)
        return false;
    for (size_t i = 0; i < static_cast<size_t>(a.Count); ++i) {
        const Vec2 difference = a.Points[i] - b.Points[i];
        if (std::abs(difference.x) > ShapeTolerance || std::abs(difference.y) > ShapeTolerance)
            return false;
    }
    return true;
}

/// Whether Box2D can handle a circle or a box of this size.
bool IsLargeEnough(const ColliderShape& shape)
{
    if (shape.IsCircle())
        return shape.Radius > 0;
    const Vec2 width = shape.Points[1] - shape.Points[0];
    const Vec2 height = shape.Points[3] - shape.Points[0];
    const float area = Cross(width, height);
    const float longerSide = std::max(width.Length(), height.Length());
    return area > MinBoxThickness * longerSide;    // the thickness is the area divided by the longer side
}

/// Returns a box that contains a figure and all its limbs.
Rect BoundsWithLimbs(const Rect& figure)
{
    const float reach = LimbReach * std::max(figure.Size().x, figure.Size().y);
    return {figure.Min - Vec2{reach, reach}, figure.Max + Vec2{reach, reach}};
}

/// Whether the physics can handle a collider at this point: not if a coordinate is too large or NaN.
bool IsInRange(Vec2 point) { return std::abs(point.x) <= MaxCoordinate && std::abs(point.y) <= MaxCoordinate; }

/// Converts a shape from world space to that of a body, which is moved and rotated like its object, but never scaled or mirrored.
ColliderShape ToBodySpace(const ColliderShape& shape, const SceneObject& bodyObject)
{
    const Affine& bodyToWorld = bodyObject.ToWorld();
    const Vec2 origin{bodyToWorld.tx, bodyToWorld.ty};
    const Vec2 up = Vec2{bodyToWorld.c, bodyToWorld.d}.Normalized();
    const Vec2 right{up.y, -up.x};
    ColliderShape converted = shape;
    for (size_t i = 0; i < static_cast<size_t>(shape.Count); ++i) {
        const Vec2 offset = shape.Points[i] - origin;
        converted.Points[i] = {Dot(offset, right), Dot(offset, up)};
    }
    return converted;
}
}

void Collider::OnEnable()
{
    const bool isFirstTime = m_Number == 0;
    if (isFirstTime)
        m_Number = g_NextNumber++;       // searches return colliders in the order of their numbers
    if (m_Kind != ColliderKind::Limb)    // the shapes of limbs are only updated when a search needs them
        Object().AddPoseListener(*this);
    JoinBodyAndPhysics();
}

void Collider::OnDisable()
{
    LeaveBodyAndPhysics();
    if (m_Kind != ColliderKind::Limb)
        Object().RemovePoseListener(*this);
}

void Collider::JoinBodyAndPhysics()
{
    m_Body = Object().GetInParents<Body>();
    if (m_Body)
        m_Body->m_Colliders.push_back(this);
    PhysicsWorld::Get().ScheduleUpdate(*this);    // also adds the collider to the physics
}

void Collider::LeaveBodyAndPhysics()
{
    RemoveFromPhysics();
    PhysicsWorld::Get().CancelUpdate(*this);
    if (m_Body)    // not cleared, because the body's object is notified later of the touches that have ended
        std::erase(m_Body->m_Colliders, this);
}

void Collider::OnPoseChanged() { PhysicsWorld::Get().ScheduleUpdate(*this); }

void Collider::UpdateAttachedBody()
{
    if (Object().GetInParents<Body>() == m_Body)
        return;
    LeaveBodyAndPhysics();
    JoinBodyAndPhysics();
}

void Collider::HandleShapeChange()
{
    if (IsInUse())
        PhysicsWorld::Get().ScheduleUpdate(*this);
}

void Collider::SetOffset(Vec2 offset)
{
    m_Offset = offset;
    HandleShapeChange();
}

void BoxCollider::SetSize(Vec2 size)
{
    m_Size = size;
    HandleShapeChange();
}

void CircleCollider::SetRadius(float radius)
{
    m_Radius = radius;
    HandleShapeChange();
}

SceneObject& Collider::BodyObject() const { return m_Body ? m_Body->Object() : Object(); }

/// Turns collisions between this collider and `other` on or off. Both store the setting, because Box2D may ask either of them.
void Collider::SetCollisionWith(Collider& other, bool isEnabled)
{
    const auto setForOne = [isEnabled](Collider& a, Collider& b) {
        // Also removes colliders that don't exist any more.
        std::erase_if(a.m_IgnoredColliders, [&](const Ref<Collider>& ignored) { return !ignored || ignored == &b; });
        if (!isEnabled)
            a.m_IgnoredColliders.emplace_back(b);
        if (a.m_Fixture)
            a.m_Fixture->Refilter();    // Box2D calls `PhysicsWorld::ShouldCollide` again
        if (a.IsInTree())
            PhysicsWorld::Get().ScheduleTouchCheck(a);    // if one of the two is a trigger, the next step begins or ends their touch
    };
    setForOne(*this, other);
    setForOne(other, *this);
}

bool Collider::IgnoresCollisionWith(const Collider& other) const
{
    return std::any_of(m_IgnoredColliders.begin(), m_IgnoredColliders.end(), [&](const auto& ignored) { return ignored == &other; });
}

/// Called after the collider has moved or changed its size, unless it is a limb: updates its shape, its entry in the search tree and its
/// shape in Box2D.
void Collider::Update()
{
    const bool isBodyOutOfPhysics = m_Body && !m_Body->IsInSolver();    // for example because the body is disabled
    if (isBodyOutOfPhysics)                                             // `Body::EnterSolver` updates the collider later
        return;
    const Vec2 oldCorner = m_Shape.Points[0];
    m_Shape = MakeShape(Object().ToWorld());
    // Searches find limbs through the entry of their figure, which must therefore enclose them.
    const Rect bounds = m_Kind == ColliderKind::Figure ? BoundsWithLimbs(m_Shape.Bounds()) : m_Shape.Bounds();
    const bool isInRange = IsInRange(bounds.Min) && IsInRange(bounds.Max);
    if (!isInRange) {
        RemoveFromPhysics();    // until the collider moves back into the range
        return;
    }
    const Vec2 movement = m_Shape.Points[0] - oldCorner;
    UpdateTreeEntry(bounds, movement);
    PhysicsWorld::Get().ScheduleTouchCheck(*this);
    if (m_Kind != ColliderKind::Trigger)
        UpdateFixture();
}

/// Adds the collider to the search tree of its kind and layer, or updates its bounding box there. `movement` is how far it has moved since
/// the last update.
void Collider::UpdateTreeEntry(const Rect& bounds, Vec2 movement)
{
    const bool hasNewLayer = m_TreeLayer != Object().Layer();
    if (IsInTree() && hasNewLayer)    // each layer has a tree of its own
        RemoveFromTree();
    m_TreeLayer = Object().Layer();
    auto& tree = PhysicsWorld::Get().UseTree(m_Kind, m_TreeLayer);
    const b2AABB box = PhysicsWorld::ToBox2D(bounds);
    if (!IsInTree()) {
        m_TreeEntry = tree.CreateProxy(box, this);    // without `MovementMargin`, since many colliders never move
        return;
    }
    const b2AABB& storedBox = tree.GetFatAABB(m_TreeEntry);    // larger than the collider, so that small movements don't change the tree
    if (storedBox.Contains(box))
        return;
    b2AABB newBox = box;
    newBox.lowerBound -= {MovementMargin, MovementMargin};
    newBox.upperBound += {MovementMargin, MovementMargin};
    const bool isTeleport = movement.LengthSquared() > MaxPredictedMovement * MaxPredictedMovement;
    const b2Vec2 expectedMovement = isTeleport ? b2Vec2_zero : PhysicsWorld::ToBox2D(movement);
    tree.MoveProxy(m_TreeEntry, newBox, expectedMovement);    // also makes the stored box larger in the direction of this movement
}

void Collider::RemoveFromTree()
{
    PhysicsWorld::Get().Tree(m_Kind, m_TreeLayer).DestroyProxy(m_TreeEntry);
    m_TreeEntry = -1;
}

/// Gives Box2D the current shape, as a so-called fixture of the body. A fixture can't change its shape, so a new one replaces it.
void Collider::UpdateFixture()
{
    const int layer = Object().Layer();
    const bool hasNewLayer = layer != m_FixtureLayer;
    m_FixtureLayer = layer;
    const ColliderShape shape = m_Body ? ToBodySpace(m_Shape, m_Body->Object()) : m_Shape;
    if (m_Fixture && IsAboutEqual(shape, m_FixtureShape)) {
        if (hasNewLayer)
            m_Fixture->Refilter();    // Box2D asks `PhysicsWorld::ShouldCollide` again
        return;
    }
    b2Body* solverBody = m_Body ? m_Body->m_SolverBody : PhysicsWorld::Get().StaticBody();
    if (m_Fixture) {
        solverBody->DestroyFixture(m_Fixture);
        m_Fixture = nullptr;
    }
    m_FixtureShape = shape;
    CreateFixture(*solverBody);
}

/// Adds the collider's shape to a body in Box2D, as a so-called fixture. Does nothing if the shape is too small for Box2D.
void Collider::CreateFixture(b2Body& solverBody)
{
    if (!IsLargeEnough(m_FixtureShape))
        return;
    b2CircleShape circle;
    b2PolygonShape box;
    b2FixtureDef definition;
    if (m_FixtureShape.IsCircle()) {
        circle.m_p = PhysicsWorld::ToBox2D(m_FixtureShape.Points[0]);
        circle.m_radius = m_FixtureShape.Radius;
        definition.shape = &circle;
    } else {
        b2Vec2 points[4];
        for (size_t i = 0; i < 4; ++i)
            points[i] = PhysicsWorld::ToBox2D(m_FixtureShape.Points[i]);
        box.Set(points, 4);
        definition.shape = &box;
    }
    definition.density = 1;    // the same for all colliders: `Body::ApplyMass` sets the mass of the whole body
    definition.friction = m_Friction;
    definition.restitution = m_Bounce;
    definition.userData.pointer = reinterpret_cast<uintptr_t>(this);
    m_Fixture = solverBody.CreateFixture(&definition);
    if (m_Body)    // null for static colliders, which need no mass
        m_Body->m_IsMassStale = true;
}

void Collider::SetFriction(float friction)
{
    m_Friction = friction;
    if (!m_Fixture)
        return;
    m_Fixture->SetFriction(friction);
    // Contacts that exist already keep the old friction until they are reset.
    for (auto* edge = m_Fixture->GetBody()->GetContactList(); edge; edge = edge->next)
        edge->contact->ResetFriction();
}

/// Removes the collider from its search tree and from Box2D, and ends its touches with triggers.
void Collider::RemoveFromPhysics()
{
    if (!IsInTree())    // a collider that isn't in the tree isn't in Box2D either
        return;
    RemoveFromTree();
    if (m_Fixture) {
        m_Fixture->GetBody()->DestroyFixture(m_Fixture);
        m_Fixture = nullptr;
        // Box2D has computed a new mass from the fixtures that remain. `ApplyMass` sets the right one before the next step.
        if (m_Body)    // null for static colliders, which need no mass
            m_Body->m_IsMassStale = true;
    }
    PhysicsWorld::Get().EndTouches(*this);
}
