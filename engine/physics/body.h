#pragma once

#include "engine/scene/component.h"

class b2Body;
class Collider;

/// Lets its object fall, fly and bump, with all colliders on it and below it.
///
/// In frame callbacks the object stands where it is drawn: between its last two physics steps. Physics callbacks see
/// the body's own place. Setting the object's position or rotation moves both at once.
class Body : public Component, PoseListener {
public:
    /// A kinematic body moves by its velocity or by being placed; nothing pushes it, not even gravity.
    bool IsKinematic() const { return m_Settings.IsKinematic; }
    void SetKinematic(bool kinematic);
    /// Off: it stays where it is put, and its colliders meet, hit and trigger nothing.
    void SetSimulated(bool simulated);
    void SetFixedRotation(bool fixed);

    void SetMass(float mass);
    void SetGravityScale(float scale);
    /// The part of its turning that it loses in a second, roughly.
    void SetAngularDrag(float drag);

    /// It has come to rest, and nothing near it moves.
    bool IsAsleep() const;
    /// Units a second. Kept while it isn't simulated; an object that is switched off comes to rest.
    Vec2 Velocity() const;
    void SetVelocity(Vec2 velocity);
    /// Degrees a second.
    void SetAngularVelocity(float degrees);

    /// Pushes through the next physics step only.
    void AddForce(Vec2 force);
    void AddTorque(float torque);
    /// Changes the speed at once.
    void AddImpulse(Vec2 impulse);

private:
    friend class Collider;
    friend class PhysicsWorld;

    struct Place {
        Vec2 Position;
        float Angle = 0;    // radians
        bool operator==(const Place&) const = default;
    };
    struct Settings {
        float Mass = 1, GravityScale = 1, AngularDrag = 0.05f;
        bool IsKinematic = false, IsRotationFixed = false;
    };

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnPoseChanged() override;

    bool IsOn() const { return m_Solver != nullptr; }
    void EnterSolver();
    void LeaveSolver();
    void ApplySettings();
    void ApplyMass();
    /// Just before a step. Returns its speed.
    float Prepare();

    Place OwnPlace() const;
    void ReadObject();
    /// Moves the solver's body to where the game has put the object.
    void TakeOver();
    void Show(const Place& place);

    Settings m_Settings;
    bool m_IsSimulated = true;
    bool m_IsMassStale = true;
    bool m_HasMoved = false;    // the game may have moved the object
    b2Body* m_Solver = nullptr;
    std::vector<Collider*> m_Colliders;    // those that are switched on

    Vec2 m_Velocity;    // while not simulated
    float m_AngularVelocity = 0;
    Vec2 m_Force;    // for the next step
    float m_Torque = 0;

    Place m_Previous;    // before the last step
    Place m_Asked;       // where `Show` last put the object ...
    Vec2 m_Shown;        // ... and what the object then said
    Turn m_ShownRotation;
};
