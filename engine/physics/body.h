#pragma once

#include "engine/scene/component.h"

class b2Body;
class Collider;

/// Moves its object physically: by gravity, forces and collisions. The colliders on the object and its children move with the body.
///
/// In physics callbacks, the object has the body's exact pose. In frame callbacks, it has the pose that is drawn, which lies between the
/// last two physics steps. Code may set the object's position or rotation at any time; the body follows.
class Body : public Component, PoseListener {
public:
    /// A kinematic body moves by its velocity or when its position is set. Gravity, forces and collisions don't move it.
    bool IsKinematic() const { return m_Settings.IsKinematic; }
    void SetKinematic(bool kinematic);
    /// A body that isn't simulated only moves when its position is set. Its colliders collide with nothing, and rays don't find them.
    void SetSimulated(bool simulated);
    void SetFixedRotation(bool fixed);

    void SetMass(float mass);
    void SetGravityScale(float scale);
    /// Roughly the share of its angular velocity that the body loses in each second.
    void SetAngularDrag(float drag);

    /// Whether the body has come to rest. The physics skips it until something touches or moves it.
    bool IsAsleep() const;
    /// In units per second. The body keeps its velocity while it isn't simulated, and loses it when it is disabled.
    Vec2 Velocity() const;
    void SetVelocity(Vec2 velocity);
    /// In degrees per second, counterclockwise.
    void SetAngularVelocity(float degreesPerSecond);

    // Forces and torques act during the next physics step only.
    void AddForce(Vec2 force);
    void AddTorque(float torque);
    /// Immediately adds `impulse`, divided by the mass, to the velocity. Does nothing to kinematic bodies.
    void AddImpulse(Vec2 impulse);

private:
    friend class Collider;
    friend class PhysicsWorld;

    struct Pose {
        Vec2 Position;
        float Angle = 0;    // radians
        bool operator==(const Pose&) const = default;
    };
    struct Settings {
        float Mass = 1;
        float GravityScale = 1;
        float AngularDrag = 0.05f;
        bool IsKinematic = false;
        bool IsRotationFixed = false;
    };

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnPoseChanged() override;

    bool IsInSolver() const { return m_SolverBody != nullptr; }
    void EnterSolver();
    void LeaveSolver();
    void ApplySettings();
    void ApplyMass();
    /// Called just before a physics step: applies mass and forces.
    void PrepareStep();
    /// The speed in units per second; 0 if the body is asleep. Only for bodies in the solver.
    float SolverSpeed() const;

    Pose SolverPose() const;
    Vec2 MovementInStep() const { return SolverPose().Position - m_PoseBeforeStep.Position; }
    /// Stores the object's pose. If it isn't finite, moves the object back to its previous pose, and stores that one.
    void ReadObjectPose();
    /// Moves the solver's body to the object's pose if the game has changed that.
    void ApplyGameMovement();
    /// Moves the object to a pose that the physics has calculated.
    void MoveObject(const Pose& pose);

    Settings m_Settings;
    bool m_IsSimulated = true;
    bool m_IsMassStale = true;
    bool m_MayBeMovedByGame = false;       // the game may have moved the object since the last `ApplyGameMovement`
    bool m_IsMovedByPhysics = false;       // `MoveObject` is running
    b2Body* m_SolverBody = nullptr;        // the body in Box2D; null while the body is disabled or not simulated
    std::vector<Collider*> m_Colliders;    // only those that are enabled

    // The velocity while the body isn't in the solver.
    Vec2 m_Velocity;
    float m_AngularVelocity = 0;    // radians per second

    // The sums of the forces and torques for the next physics step.
    Vec2 m_Force;
    float m_Torque = 0;

    Pose m_PoseBeforeStep;    // in the solver, before the last physics step
    Pose m_ObjectPose;        // the pose that the body last gave to the object or read from it
    // What the object returned right after `m_ObjectPose` was set. It may round the pose, so this isn't always the same. If the object
    // returns something else now, the game has moved it.
    Vec2 m_KnownPosition;
    Turn m_KnownRotation;
};
