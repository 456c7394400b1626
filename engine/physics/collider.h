#pragma once

#include "engine/physics/collider_shape.h"
#include "engine/scene/component.h"

class b2Fixture;
class Body;

enum class ColliderKind : uint8_t {
    Solid,      // stops bodies and rays: ground, cover, items, a corpse
    Hull,       // stops bodies, but rays pass on to the limbs inside: the root shape of a figure
    Trigger,    // stops nothing; its object hears who enters and leaves
    Limb,       // only found by rays and overlaps, through the hull of its body; may follow a bone at no cost
};

/// A shape that things bump into, shots find or zones watch. It belongs to the nearest body on its object or above it,
/// and mirrors and scales with its object. One without a body stands still: ground and walls.
class Collider : public Component, PoseListener {
public:
    // Set by the template; read when the shape is made.
    float m_Friction = 0.4f;
    float m_Bounce = 0;    // 0 to 1

    ColliderKind Kind() const { return m_Kind; }
    Vec2 Offset() const { return m_Offset; }
    void SetOffset(Vec2 offset);
    /// Also for what it touches already.
    void SetFriction(float friction);

    /// None for a thing that stands still.
    Ref<Body> AttachedBody() const { return m_Body; }
    /// Who it is that was hit or came in: the body's object, or its own without a body.
    SceneObject& Owner() const;
    /// Lets these two pass through each other, or meet again. Both directions at once.
    void SetCollision(Collider& other, bool meets);

    /// Where it is in the world, as of the last look-up or step that concerned it.
    const ColliderShape& WorldShape() const { return m_Shape; }
    /// Colliders are numbered in the order in which they came into the scene.
    uint32_t Number() const { return m_Number; }

protected:
    Collider(ColliderKind kind, Vec2 offset) : m_Offset(offset), m_Kind(kind) {}
    void ShapeChanged();

private:
    friend class Body;
    friend class PhysicsWorld;

    virtual ColliderShape MakeShape(const Affine& toWorld) const = 0;
    void OnEnable() override;
    void OnDisable() override;
    void OnPoseChanged() override;
    void OnParentChanged() override;

    void Attach();
    void Detach();
    /// Brings tree and solver up to date with the object's pose.
    void Refresh();
    void RefreshFixture();
    /// Out of tree and solver, and away from all that it touched.
    void Leave();
    bool Passes(const Collider& other) const;

    Vec2 m_Offset;
    ColliderKind m_Kind;
    int m_MovedAt = -1;    // where it waits for a refresh
    int m_Proxy = -1;      // in the tree of its kind and layer
    int m_TreeLayer = 0;
    Ref<Body> m_Body;
    ColliderShape m_Shape;    // in the world

    std::vector<Ref<Collider>> m_Passing;    // what it doesn't collide with
    b2Fixture* m_Fixture = nullptr;
    ColliderShape m_FixtureShape;    // relative to the body
    int m_FixtureLayer = 0;

    std::vector<Collider*> m_Touching;    // pairs with a trigger in them
    uint32_t m_Number = 0;                // in the order of first use
    int m_CheckAt = -1;                   // where it waits for a look at its touches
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
