#pragma once

#include "engine/physics/physics.h"

#include <box2d/box2d.h>

#include <bit>

/// The implementation of the physics, not for game code.
///
/// Box2D moves the bodies and lets solid colliders and figures collide. Triggers, rays and overlaps don't use Box2D's world. They search
/// trees of bounding boxes, one tree for each kind of collider and each layer. So triggers also notice objects that code has moved,
/// activated or deactivated, and a ray only tests the layers in its mask. Limbs are in no tree: their shapes are only updated when a
/// search finds their figure.
class PhysicsWorld final : b2ContactFilter, b2ContactListener {
public:
    static PhysicsWorld& Get();

    /// Makes the physics steps that are due in this frame.
    void Advance();

    b2World& Solver() { return m_Solver; }
    /// The Box2D body of all colliders without a `Body`.
    b2Body* StaticBody() const { return m_StaticBody; }
    b2DynamicTree& Tree(ColliderKind kind, int layer) { return m_Trees[static_cast<size_t>(kind)][layer]; }
    /// Returns a tree to which a collider is added. Searches skip the trees for which this was never called.
    b2DynamicTree& UseTree(ColliderKind kind, int layer)
    {
        m_UsedLayers[static_cast<size_t>(kind)] |= 1u << layer;
        return Tree(kind, layer);
    }
    /// Calls `visit(Collider&)` for each collider of this kind on these layers whose bounding box overlaps `box`. Bounding boxes are larger
    /// than their colliders, so `visit` must test the exact shape.
    template <class Visit>
    void Each(ColliderKind kind, uint32_t layers, const Rect& box, Visit visit);
    /// Calls `visit(Collider&)` for each collider of this kind on these layers whose bounding box the ray crosses. `visit` must test the
    /// exact shape, and must return the length to which the ray is searched from then on.
    template <class Visit>
    void EachAlong(ColliderKind kind, uint32_t layers, Vec2 from, Vec2 direction, float length, Visit visit);
    /// Updates the shape of each limb of a figure and calls `visit(Collider&)` for it.
    template <class Visit>
    static void EachLimb(const Collider& figure, Visit visit);

    void Add(Body& body) { m_Bodies.push_back(&body); }
    void Remove(Body& body);
    /// Adds a body whose object the game may have moved.
    void AddMovedByGame(Body& body) { m_BodiesMovedByGame.push_back(&body); }
    /// The collider is updated before the next physics step and before the next search for colliders, such as a ray cast.
    void ScheduleUpdate(Collider& collider);
    void CancelUpdate(Collider& collider);
    /// The next physics step finds out whether the collider has begun or stopped touching triggers.
    void ScheduleTouchCheck(Collider& collider);
    void CancelTouchCheck(Collider& collider);
    /// Updates the colliders that have moved. Must be called before each search.
    void UpdateMovedColliders();

    /// Ends all touches of a collider that leaves the physics. The components on both sides are notified at the next `Advance`, or
    /// immediately if the collider is about to be destroyed.
    void EndTouches(Collider& collider);

    static b2Vec2 ToBox2D(Vec2 v) { return {v.x, v.y}; }
    static Vec2 FromBox2D(b2Vec2 v) { return {v.x, v.y}; }
    static b2AABB ToBox2D(const Rect& box);

private:
    /// Two colliders, at least one of them a trigger, have begun or stopped touching.
    struct TouchChange {
        Ref<Collider> A, B;
        bool Begins;
    };
    /// Two solid colliders or figures have begun to touch.
    struct Collision {
        Ref<Collider> A, B;
        Vec2 Point;
    };

    PhysicsWorld();
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
    void BeginContact(b2Contact* contact) override;
    void PreSolve(b2Contact* contact, const b2Manifold*) override;

    /// Moves the bodies in Box2D whose objects the game has moved.
    void ApplyGameMovements();
    /// Moves all objects to where Box2D has moved their bodies.
    void MoveObjectsToBodies();
    void MoveObjectsToDrawnPoses();
    void Step(float seconds);
    /// Whether the collider moved so far in the last step that it may have jumped over a trigger.
    static bool IsFast(const Collider& collider);
    /// The shape with which a collider touches triggers. That of a fast collider covers the whole way since the last step.
    static ColliderShape TouchShapeOf(const Collider& collider);
    static bool IsTouching(const Collider& a, const Collider& b);
    /// Determines which triggers the colliders in `m_TouchChecks` touch.
    void UpdateTouches();
    void EndLostTouches(Collider& collider);
    void BeginNewTouches(Collider& collider);
    // These two notify the components on both sides of a collision or a touch.
    static void Notify(const Collision& collision);
    static void Notify(const TouchChange& change);
    void NotifyTouchChanges();
    void NotifyTouchChangesOf(const Collider& collider);

    /// Calls `visit(b2DynamicTree&)` for the trees of this kind on these layers.
    template <class Visit>
    void EachTree(ColliderKind kind, uint32_t layers, Visit visit)
    {
        const uint32_t usedLayers = layers & m_UsedLayers[static_cast<size_t>(kind)];
        for (uint32_t remaining = usedLayers; remaining != 0; remaining &= remaining - 1)    // removes the lowest bit
            visit(Tree(kind, std::countr_zero(remaining)));
    }

    b2World m_Solver{{0, -9.8f}};
    b2Body* m_StaticBody = nullptr;
    static constexpr size_t TreeKinds = static_cast<size_t>(ColliderKind::Limb);    // the kinds before `Limb` have trees
    b2DynamicTree m_Trees[TreeKinds][Layers::MaxCount];
    uint32_t m_UsedLayers[TreeKinds] = {};    // for each kind, the mask of layers that have had colliders
    double m_PendingSeconds = 0;              // game time that isn't simulated yet

    std::vector<Body*> m_Bodies;                // all bodies in the solver
    std::vector<Body*> m_BodiesMovedByGame;     // the game may have moved their objects
    std::vector<Collider*> m_MovedColliders;    // to be updated before the next search or step; null where `CancelUpdate` removed one
    std::vector<Collider*> m_TouchChecks;       // for the next `UpdateTouches`; null where `CancelTouchCheck` removed one
    std::vector<Collision> m_Collisions;        // those that began in the current step
    std::vector<TouchChange> m_TouchChanges;    // their components aren't notified yet
    bool m_IsNotifying = false;
};

template <class Visit>
void PhysicsWorld::Each(ColliderKind kind, uint32_t layers, const Rect& box, Visit visit)
{
    struct Visitor {
        const b2DynamicTree& Tree;
        Visit& Call;
        bool QueryCallback(int32 proxy)
        {
            Call(*static_cast<Collider*>(Tree.GetUserData(proxy)));
            return true;
        }
    };
    EachTree(kind, layers, [&](b2DynamicTree& tree) {
        Visitor visitor{tree, visit};
        tree.Query(&visitor, ToBox2D(box));
    });
}

template <class Visit>
void PhysicsWorld::EachAlong(ColliderKind kind, uint32_t layers, Vec2 from, Vec2 direction, float length, Visit visit)
{
    struct Visitor {
        const b2DynamicTree& Tree;
        Visit& Call;
        float& Length;
        float RayCastCallback(const b2RayCastInput&, int32 proxy)
        {
            Length = Call(*static_cast<Collider*>(Tree.GetUserData(proxy)));
            constexpr float MinLength = 1e-6f;    // Box2D ends the search at 0, but other colliders may contain the ray's start, too
            return std::max(Length, MinLength);
        }
    };
    EachTree(kind, layers, [&](b2DynamicTree& tree) {
        Visitor visitor{tree, visit, length};
        // Box2D measures rays in multiples of the distance between two points. Here that is 1, so the numbers are lengths.
        tree.RayCast(&visitor, {ToBox2D(from), ToBox2D(from + direction), length});
    });
}

template <class Visit>
void PhysicsWorld::EachLimb(const Collider& figure, Visit visit)
{
    if (!figure.m_Body)
        return;
    for (Collider* collider : figure.m_Body->m_Colliders) {
        // The caller searches certain layers, and has only tested that of the figure. So limbs on other layers are left out.
        if (collider->m_Kind != ColliderKind::Limb || collider->Object().Layer() != figure.Object().Layer())
            continue;
        collider->m_Shape = collider->MakeShape(collider->Object().ToWorld());
        visit(*collider);
    }
}
