#pragma once

#include "engine/physics/physics.h"

#include <box2d/box2d.h>

#include <bit>

/// The inside of the physics. Box2D moves the solid bodies. What is only looked for (triggers, limbs, and all that rays
/// and overlaps find) lives in trees of shapes, one for each kind of collider and each layer: so triggers see copies that
/// are moved by hand, jumps and switching by one rule, and a shot at the player passes by the crowd that fires it. Limbs
/// are in no tree: who comes near a hull looks where they are by now, and all others cost nothing.
class PhysicsWorld final : b2ContactFilter, b2ContactListener {
public:
    static PhysicsWorld& Get();

    void Advance();

    b2World& Solver() { return m_Solver; }
    /// Carries the shapes of all colliders without a body.
    b2Body* Ground() const { return m_Ground; }
    b2DynamicTree& Tree(ColliderKind kind, int layer) { return m_Trees[static_cast<size_t>(kind)][layer]; }
    void HasSeen(ColliderKind kind, int layer) { m_SeenLayers[static_cast<size_t>(kind)] |= 1u << layer; }
    /// Calls `visit(Collider&)` for each of a kind on these layers whose box may overlap this one.
    template <class Visit>
    void Each(ColliderKind kind, uint32_t layers, const Rect& box, Visit visit);
    /// Calls `visit(Collider&)` for each of a kind on these layers whose box the ray may cross. It answers how long the ray
    /// still is.
    template <class Visit>
    void EachAlong(ColliderKind kind, uint32_t layers, Vec2 from, Vec2 direction, float length, Visit visit);
    /// Calls `visit(Collider&)` for each limb inside a hull, after bringing it to where its bone is.
    template <class Visit>
    static void EachLimb(const Collider& hull, Visit visit);

    void Add(Body& body) { m_Bodies.push_back(&body); }
    void Remove(Body& body);
    void HasMoved(Body& body) { m_MovedBodies.push_back(&body); }
    void HasMoved(Collider& collider);
    void CheckTouches(Collider& collider);
    void Forget(Collider& collider);
    /// Before a look-up: brings the colliders to where their objects are.
    void Refresh();

    /// The collider touches nothing any more; those concerned hear of it in the next physics phase, or now if it is
    /// about to be destroyed.
    void EndTouches(Collider& collider);

    static b2Vec2 To(Vec2 v) { return {v.x, v.y}; }
    static Vec2 From(b2Vec2 v) { return {v.x, v.y}; }
    static b2AABB To(const Rect& box);

private:
    struct Touch {
        Ref<Collider> A, B;
        bool Begins;
    };
    struct Bump {
        Ref<Collider> A, B;
        Vec2 Point;
    };

    PhysicsWorld();
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
    void BeginContact(b2Contact* contact) override;
    void PreSolve(b2Contact* contact, const b2Manifold*) override;

    void TakeOverMoves();
    void Step(float seconds);
    void FindTouches();
    void Tell(const Bump& bump);
    void Tell(const Touch& touch);
    void TellTouches();

    /// Calls `use(b2DynamicTree&)` for each tree of a kind that anything was ever in.
    template <class Use>
    void EachTree(ColliderKind kind, uint32_t layers, Use use)
    {
        for (uint32_t left = layers & m_SeenLayers[static_cast<size_t>(kind)]; left != 0; left &= left - 1)
            use(Tree(kind, std::countr_zero(left)));
    }

    b2World m_Solver{{0, -9.8f}};
    b2Body* m_Ground = nullptr;
    static constexpr size_t TreeKinds = static_cast<size_t>(ColliderKind::Limb);
    b2DynamicTree m_Trees[TreeKinds][Layers::MaxCount];
    uint32_t m_SeenLayers[TreeKinds] = {};    // of each kind
    double m_Waiting = 0;                     // game seconds that no step has covered yet

    std::vector<Body*> m_Bodies;         // those in the solver
    std::vector<Body*> m_MovedBodies;    // by the game
    std::vector<Collider*> m_Moved;      // they wait for a refresh; null where one has left
    std::vector<Collider*> m_ToCheck;
    std::vector<Bump> m_Bumps;
    std::vector<Touch> m_Touches;
    bool m_IsTelling = false;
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
        tree.Query(&visitor, To(box));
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
            constexpr float nothing = 1e-6f;    // a plain 0 would end the search before all who stand here are asked
            return std::max(Length, nothing);
        }
    };
    EachTree(kind, layers, [&](b2DynamicTree& tree) {
        Visitor visitor{tree, visit, length};
        // The ray's unit is its direction, so that parts of it are lengths.
        tree.RayCast(&visitor, {To(from), To(from + direction), length});
    });
}

template <class Visit>
void PhysicsWorld::EachLimb(const Collider& hull, Visit visit)
{
    if (!hull.m_Body)
        return;
    for (Collider* part : hull.m_Body->m_Colliders) {
        if (part->m_Kind != ColliderKind::Limb || part->Object().Layer() != hull.Object().Layer())
            continue;
        part->m_Shape = part->MakeShape(part->Object().ToWorld());
        visit(*part);
    }
}
