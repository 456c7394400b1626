#include "engine/physics/collider.h"

#include "engine/physics/physics_world.h"

namespace {
// A fixture is made anew only when its shape has changed by more than the noise of a far-off position.
constexpr float ShapeTolerance = 0.002f;    // units
constexpr float ThinnestBox = 0.01f;        // Box2D can't hold a thinner one
constexpr float Room = 0.15f;               // units, beside Box2D's own 0.1
constexpr float FarthestPlace = 100000;     // units; beyond it, sizes are lost in the noise of the numbers
constexpr float LimbReach = 0.4f;           // out of a hull, as a share of its length
constexpr float FarthestGuess = 1.0f;       // units; a longer way was a jump, and says nothing of the next one

uint32_t g_NextNumber = 1;

bool IsSame(const ColliderShape& a, const ColliderShape& b)
{
    if (a.Count != b.Count || std::abs(a.Radius - b.Radius) > ShapeTolerance)
        return false;
    for (size_t i = 0; i < static_cast<size_t>(a.Count); ++i) {
        const Vec2 apart = a.Points[i] - b.Points[i];
        if (std::abs(apart.x) > ShapeTolerance || std::abs(apart.y) > ShapeTolerance)
            return false;
    }
    return true;
}

/// Around all that a figure may stretch out of its hull.
Rect WithLimbs(const Rect& hull)
{
    const float reach = LimbReach * std::max(hull.Size().x, hull.Size().y);
    return {hull.Min - Vec2{reach, reach}, hull.Max + Vec2{reach, reach}};
}

bool IsPlace(Vec2 v) { return std::abs(v.x) <= FarthestPlace && std::abs(v.y) <= FarthestPlace; }

/// The shape as the object's body sees it: turned with it, but not scaled.
ColliderShape RelativeTo(const SceneObject& object, const ColliderShape& shape)
{
    const Affine& map = object.ToWorld();
    const Vec2 up = Vec2{map.c, map.d}.Normalized();
    const Vec2 right{up.y, -up.x};
    ColliderShape relative = shape;
    for (size_t i = 0; i < static_cast<size_t>(shape.Count); ++i) {
        const Vec2 from = shape.Points[i] - Vec2{map.tx, map.ty};
        relative.Points[i] = {Dot(from, right), Dot(from, up)};
    }
    return relative;
}
}

void Collider::OnEnable()
{
    if (m_Number == 0)
        m_Number = g_NextNumber++;
    if (m_Kind != ColliderKind::Limb)
        Object().AddPoseListener(*this);
    Attach();
}

void Collider::OnDisable()
{
    Detach();
    if (m_Kind != ColliderKind::Limb)
        Object().RemovePoseListener(*this);
}

void Collider::Attach()
{
    m_Body = Object().GetInParents<Body>();
    if (m_Body)
        m_Body->m_Colliders.push_back(this);
    PhysicsWorld::Get().HasMoved(*this);
}

void Collider::Detach()
{
    Leave();
    PhysicsWorld::Get().Forget(*this);
    if (m_Body)
        std::erase(m_Body->m_Colliders, this);
}

void Collider::OnPoseChanged() { PhysicsWorld::Get().HasMoved(*this); }

void Collider::OnParentChanged()
{
    if (Object().GetInParents<Body>() == m_Body)
        return;
    Detach();
    Attach();
}

void Collider::ShapeChanged()
{
    if (m_Number != 0 && IsActive())
        PhysicsWorld::Get().HasMoved(*this);
}

void Collider::SetOffset(Vec2 offset)
{
    m_Offset = offset;
    ShapeChanged();
}

void BoxCollider::SetSize(Vec2 size)
{
    m_Size = size;
    ShapeChanged();
}

void CircleCollider::SetRadius(float radius)
{
    m_Radius = radius;
    ShapeChanged();
}

SceneObject& Collider::Owner() const { return m_Body ? m_Body->Object() : Object(); }

void Collider::SetCollision(Collider& other, bool meets)
{
    const auto set = [meets](Collider& a, Collider& b) {
        std::erase_if(a.m_Passing, [&](const Ref<Collider>& passed) { return !passed || passed == &b; });
        if (!meets)
            a.m_Passing.emplace_back(b);
        if (a.m_Fixture)
            a.m_Fixture->Refilter();
        if (a.m_Proxy >= 0)
            PhysicsWorld::Get().CheckTouches(a);
    };
    set(*this, other);
    set(other, *this);
}

bool Collider::Passes(const Collider& other) const
{
    return std::any_of(m_Passing.begin(), m_Passing.end(), [&](const auto& passed) { return passed == &other; });
}

void Collider::Refresh()
{
    if (m_Body && !m_Body->IsOn())
        return;    // it comes back with its body
    auto& world = PhysicsWorld::Get();
    const Vec2 before = m_Shape.Points[0];
    m_Shape = MakeShape(Object().ToWorld());
    const Rect bounds = m_Kind == ColliderKind::Hull ? WithLimbs(m_Shape.Bounds()) : m_Shape.Bounds();
    if (!IsPlace(bounds.Min) || !IsPlace(bounds.Max))
        return Leave();    // its object has no place
    if (m_Proxy >= 0 && m_TreeLayer != Object().Layer())
        world.Tree(m_Kind, m_TreeLayer).DestroyProxy(std::exchange(m_Proxy, -1));
    m_TreeLayer = Object().Layer();
    auto& tree = world.Tree(m_Kind, m_TreeLayer);
    world.HasSeen(m_Kind, m_TreeLayer);
    b2AABB box = PhysicsWorld::To(bounds);
    if (m_Proxy < 0) {
        m_Proxy = tree.CreateProxy(box, this);
    } else if (!tree.GetFatAABB(m_Proxy).Contains(box)) {
        // The new box is roomy, most of all where the shape is heading, so that it serves for many frames.
        const Vec2 movement = m_Shape.Points[0] - before;
        const bool isJump = movement.LengthSquared() > FarthestGuess * FarthestGuess;
        box.lowerBound -= {Room, Room};
        box.upperBound += {Room, Room};
        tree.MoveProxy(m_Proxy, box, isJump ? b2Vec2_zero : PhysicsWorld::To(movement));
    }
    world.CheckTouches(*this);
    if (m_Kind != ColliderKind::Trigger)
        RefreshFixture();
}

void Collider::RefreshFixture()
{
    const ColliderShape shape = m_Body ? RelativeTo(m_Body->Object(), m_Shape) : m_Shape;
    if (m_Fixture && IsSame(shape, m_FixtureShape)) {
        if (m_FixtureLayer != Object().Layer())
            m_Fixture->Refilter();
        m_FixtureLayer = Object().Layer();
        return;
    }
    b2Body* carrier = m_Body ? m_Body->m_Solver : PhysicsWorld::Get().Ground();
    if (m_Fixture)
        carrier->DestroyFixture(std::exchange(m_Fixture, nullptr));
    m_FixtureShape = shape;
    m_FixtureLayer = Object().Layer();

    b2CircleShape circle;
    b2PolygonShape box;
    b2FixtureDef definition;
    if (shape.Count == 1) {
        if (shape.Radius <= 0)
            return;
        circle.m_p = PhysicsWorld::To(shape.Points[0]);
        circle.m_radius = shape.Radius;
        definition.shape = &circle;
    } else {
        const Vec2 width = shape.Points[1] - shape.Points[0], height = shape.Points[3] - shape.Points[0];
        if (!(Cross(width, height) > ThinnestBox * std::max(width.Length(), height.Length())))
            return;    // a point isn't thicker than nothing, either
        b2Vec2 points[4];
        for (size_t i = 0; i < 4; ++i)
            points[i] = PhysicsWorld::To(shape.Points[i]);
        box.Set(points, 4);
        definition.shape = &box;
    }
    definition.density = 1;
    definition.friction = m_Friction;
    definition.restitution = m_Bounce;
    definition.userData.pointer = reinterpret_cast<uintptr_t>(this);
    m_Fixture = carrier->CreateFixture(&definition);
    if (m_Body)
        m_Body->m_IsMassStale = true;
}

void Collider::SetFriction(float friction)
{
    m_Friction = friction;
    if (!m_Fixture)
        return;
    m_Fixture->SetFriction(friction);
    for (auto* touch = m_Fixture->GetBody()->GetContactList(); touch; touch = touch->next)
        touch->contact->ResetFriction();
}

void Collider::Leave()
{
    if (m_Proxy < 0)
        return;
    auto& world = PhysicsWorld::Get();
    world.Tree(m_Kind, m_TreeLayer).DestroyProxy(std::exchange(m_Proxy, -1));
    if (m_Fixture) {
        const auto fixture = std::exchange(m_Fixture, nullptr);
        fixture->GetBody()->DestroyFixture(fixture);
        if (m_Body)
            m_Body->m_IsMassStale = true;
    }
    world.EndTouches(*this);
}
