#pragma once

#include "engine/physics/collider_shape.h"
#include "engine/scene/component.h"

class b2Body;
class b2Fixture;
class Body;

enum class ColliderKind : uint8_t {
    Solid,      // stops bodies and rays: ground, cover, vehicles, items, a corpse
    Figure,     // a whole figure, such as a soldier: stops bodies, but rays pass through it and hit the limbs inside
    Trigger,    // stops nothing; components on its object are called when other colliders enter and leave
    Limb,       // a part of a figure; only rays and overlaps find it, and only near the collider of the whole figure
};

/// A shape that collides with others and that rays and overlaps find. It is scaled and mirrored with its object, and moves with the
/// nearest `Body` on its object or a parent object. A collider without a body is static: ground and walls.
class Collider : public Component, PoseListener {
public:
    // Set by the template.
    float m_Friction = 0.4f;
    float m_Bounce = 0;    // 0: doesn't bounce off; 1: bounces off at full speed

    ColliderKind Kind() const { return m_Kind; }
    Vec2 Offset() const { return m_Offset; }
    void SetOffset(Vec2 offset);
    /// Changes the friction, also for what the collider touches already.
    void SetFriction(float friction);

    /// The body that the collider moves with. Empty for static colliders.
    Ref<Body> AttachedBody() const { return m_Body; }
    /// The object of the collider's body, for example the character to which a head belongs. Without a body, the collider's own object.
    SceneObject& BodyObject() const;
    /// Turns collisions between this collider and `other` on or off. If one of them is a trigger, it doesn't notice the other while
    /// collisions are off.
    void SetCollisionWith(Collider& other, bool isEnabled);

    /// The shape in world space. It may be outdated: physics steps, rays and overlaps update it when they need it.
    const ColliderShape& WorldShape() const { return m_Shape; }
    /// Colliders are numbered in the order in which they were first enabled.
    uint32_t Number() const { return m_Number; }

protected:
    Collider(ColliderKind kind, Vec2 offset) : m_Offset(offset), m_Kind(kind) {}
    /// Derived classes call this after their size has changed.
    void HandleShapeChange();

private:
    friend class Body;
    friend class PhysicsWorld;

    virtual ColliderShape MakeShape(const Affine& toWorld) const = 0;
    void OnEnable() override;
    void OnDisable() override;
    void OnPoseChanged() override;
    void OnParentChanged() override { UpdateAttachedBody(); }

    /// Adds the collider to its nearest body and to the physics. Without a body, it is static.
    void JoinBodyAndPhysics();
    /// Attaches the collider to another body if its nearest one has changed.
    void UpdateAttachedBody();
    void LeaveBodyAndPhysics();
    /// Computes the world shape from the object's pose, and updates the search tree and the Box2D fixture.
    void Update();
    void UpdateTreeEntry(const Rect& bounds, Vec2 movement);
    void RemoveFromTree();
    void UpdateFixture();
    void CreateFixture(b2Body& solverBody);
    /// Removes the collider from its search tree and from Box2D, and ends its touches.
    void RemoveFromPhysics();
    /// Whether the collider is active and its `OnEnable` was called.
    bool IsInUse() const { return m_Number != 0 && IsActive(); }
    bool IsInTree() const { return m_TreeEntry >= 0; }
    bool IgnoresCollisionWith(const Collider& other) const;

    static constexpr int NotInList = -1;    // for the indices below

    Vec2 m_Offset;
    ColliderKind m_Kind;
    int m_MovedIndex = NotInList;    // in `PhysicsWorld::m_MovedColliders`
    int m_TreeEntry = -1;            // in the search tree of its kind and layer; -1 if it isn't there
    int m_TreeLayer = 0;
    Ref<Body> m_Body;
    ColliderShape m_Shape;    // in world space

    std::vector<Ref<Collider>> m_IgnoredColliders;    // see `SetCollisionWith`
    b2Fixture* m_Fixture = nullptr;                   // the shape in Box2D
    ColliderShape m_FixtureShape;                     // relative to the body
    int m_FixtureLayer = 0;

    std::vector<Collider*> m_Touching;    // for a trigger: all colliders that touch it; for others: the triggers that they touch
    uint32_t m_Number = 0;                // see `Number`; 0 before it was first enabled
    int m_TouchCheckIndex = NotInList;    // in `PhysicsWorld::m_TouchChecks`
};

class BoxCollider : public Collider {
public:
    explicit BoxCollider(Vec2 size, Vec2 offset = {}, ColliderKind kind = ColliderKind::Solid) : Collider(kind, offset), m_Size(size) {}
    Vec2 Size() const { return m_Size; }
    void SetSize(Vec2 size);

private:
    ColliderShape MakeShape(const Affine& toWorld) const override { return ColliderShape::Box(toWorld, Offset(), m_Size); }
    Vec2 m_Size;
};

class CircleCollider : public Collider {
public:
    explicit CircleCollider(float radius, Vec2 offset = {}, ColliderKind kind = ColliderKind::Solid)
        : Collider(kind, offset), m_Radius(radius)
    {
    }
    float Radius() const { return m_Radius; }
    void SetRadius(float radius);

private:
    ColliderShape MakeShape(const Affine& toWorld) const override { return ColliderShape::Circle(toWorld, Offset(), m_Radius); }
    float m_Radius;
};
