#include "engine/physics/body.h"

#include "engine/core/log.h"
#include "engine/physics/physics_world.h"

namespace {
// Static colliders stop bodies at any speed. Above this speed, in units per second, Box2D also checks that the body doesn't pass through
// other moving bodies between two steps.
constexpr float ContinuousCollisionSpeed = 10;

/// Raises an error if a velocity is infinite or NaN, because Box2D would abort the program.
void ThrowIfNotFinite(Vec2 velocity, const SceneObject& object)
{
    if (!IsFinite(velocity))
        throw Error("The velocity of \"" + object.Name() + "\" must be finite");
}
}

void Body::OnCreate()
{
    // Colliders that are already in use join this body now. The others look for their body when they are enabled.
    for (const auto& collider : Object().AllInChildren<Collider>()) {
        if (collider->IsInUse())
            collider->UpdateAttachedBody();
    }
}

void Body::OnEnable()
{
    Object().AddPoseListener(*this);
    const bool isInSolverAlready = IsInSolver();    // if another component's `OnEnable` has just called `SetSimulated`
    if (m_IsSimulated && !isInSolverAlready)
        EnterSolver();
}

void Body::OnDisable()
{
    if (IsInSolver())
        LeaveSolver();
    Object().RemovePoseListener(*this);
    // `LeaveSolver` has stored the velocity for the next `EnterSolver`. But a body that is enabled again begins at rest.
    m_Velocity = {};
    m_AngularVelocity = 0;
    m_Force = {};
    m_Torque = 0;
}

void Body::OnDestroy()
{
    // None remain if the whole object is destroyed, because its colliders are disabled first. If only this component is destroyed, each
    // collider joins the body of a parent object, or becomes static.
    const auto remainingColliders = std::exchange(m_Colliders, {});
    for (Collider* collider : remainingColliders)
        collider->JoinBodyAndPhysics();    // doesn't find this body, which has been removed from its object already
}

/// Creates the body in Box2D, which moves it from now on.
void Body::EnterSolver()
{
    auto& world = PhysicsWorld::Get();
    ReadObjectPose();
    b2BodyDef definition;
    definition.type = m_Settings.IsKinematic ? b2_kinematicBody : b2_dynamicBody;
    definition.position = PhysicsWorld::ToBox2D(m_ObjectPose.Position);
    definition.angle = m_ObjectPose.Angle;
    definition.linearVelocity = PhysicsWorld::ToBox2D(m_Velocity);
    definition.angularVelocity = m_AngularVelocity;
    definition.fixedRotation = m_Settings.IsRotationFixed;
    m_SolverBody = world.Solver().CreateBody(&definition);
    ApplySettings();                    // the gravity scale and the drag aren't in `definition`
    m_PoseBeforeStep = m_ObjectPose;    // the body hasn't moved yet
    world.Add(*this);
    for (Collider* collider : m_Colliders)
        world.ScheduleUpdate(*collider);    // also adds the collider to Box2D
}

/// Removes the body from Box2D, for example while it is disabled. The object stays where it is.
void Body::LeaveSolver()
{
    auto& world = PhysicsWorld::Get();
    world.Remove(*this);
    b2Body* solverBody = m_SolverBody;
    m_SolverBody = nullptr;                // game code that `RemoveFromPhysics` calls must find the body removed already
    const auto colliders = m_Colliders;    // a copy, because that code may also disable colliders
    for (Collider* collider : colliders)
        collider->RemoveFromPhysics();
    // Kept for the next `EnterSolver`.
    m_Velocity = PhysicsWorld::FromBox2D(solverBody->GetLinearVelocity());
    m_AngularVelocity = solverBody->GetAngularVelocity();
    world.Solver().DestroyBody(solverBody);
}

/// Passes the changed settings to Box2D, except for the mass, which `PrepareStep` sets.
void Body::ApplySettings()
{
    if (!IsInSolver())    // `EnterSolver` will apply the settings
        return;
    m_SolverBody->SetType(m_Settings.IsKinematic ? b2_kinematicBody : b2_dynamicBody);
    m_SolverBody->SetFixedRotation(m_Settings.IsRotationFixed);
    m_SolverBody->SetGravityScale(m_Settings.GravityScale);
    m_SolverBody->SetAngularDamping(m_Settings.AngularDrag);
    m_SolverBody->SetAwake(true);
    m_IsMassStale = true;    // `SetType` and `SetFixedRotation` may have replaced the mass in Box2D, so it must be set again
}

void Body::SetKinematic(bool kinematic)
{
    if (m_Settings.IsKinematic == kinematic)
        return;
    m_Settings.IsKinematic = kinematic;
    ApplySettings();
}

void Body::SetFixedRotation(bool fixed)
{
    m_Settings.IsRotationFixed = fixed;
    ApplySettings();
}

void Body::SetMass(float mass)
{
    constexpr float MinMass = 0.001f;
    m_Settings.Mass = std::max(mass, MinMass);
    ApplySettings();
}

void Body::SetGravityScale(float scale)
{
    m_Settings.GravityScale = scale;
    ApplySettings();
}

void Body::SetAngularDrag(float drag)
{
    m_Settings.AngularDrag = drag;
    ApplySettings();
}

/// Adds the body to Box2D or removes it. If the body is disabled now, `OnEnable` adds it later.
void Body::SetSimulated(bool simulated)
{
    if (m_IsSimulated == simulated)
        return;
    m_IsSimulated = simulated;
    if (!simulated && IsInSolver())
        LeaveSolver();
    else if (simulated && IsActive())
        EnterSolver();
}

bool Body::IsAsleep() const { return IsInSolver() && !m_SolverBody->IsAwake(); }

Vec2 Body::Velocity() const { return IsInSolver() ? PhysicsWorld::FromBox2D(m_SolverBody->GetLinearVelocity()) : m_Velocity; }

void Body::SetVelocity(Vec2 velocity)
{
    ThrowIfNotFinite(velocity, Object());
    if (IsInSolver())
        m_SolverBody->SetLinearVelocity(PhysicsWorld::ToBox2D(velocity));
    else
        m_Velocity = velocity;
}

void Body::SetAngularVelocity(float degreesPerSecond)
{
    ThrowIfNotFinite({degreesPerSecond, 0}, Object());
    if (IsInSolver())
        m_SolverBody->SetAngularVelocity(degreesPerSecond * ToRadians);
    else
        m_AngularVelocity = degreesPerSecond * ToRadians;
}

void Body::AddForce(Vec2 force) { m_Force += force; }
void Body::AddTorque(float torque) { m_Torque += torque; }

void Body::AddImpulse(Vec2 impulse)
{
    if (!m_Settings.IsKinematic)
        SetVelocity(Velocity() + impulse / m_Settings.Mass);
}

/// Gives the body in Box2D the mass of the settings, however large its colliders are.
void Body::ApplyMass()
{
    m_IsMassStale = false;
    m_SolverBody->ResetMassData();    // computes the mass and its distribution from the colliders
    b2MassData data;
    m_SolverBody->GetMassData(&data);
    // `I` is the moment of inertia. It belongs to the computed mass, so it changes by the same factor.
    data.I = data.mass > 0 ? data.I * m_Settings.Mass / data.mass : 0;
    data.mass = m_Settings.Mass;
    m_SolverBody->SetMassData(&data);
}

/// Called just before a physics step: applies the mass, and the forces that were added since the last step.
void Body::PrepareStep()
{
    m_PoseBeforeStep = SolverPose();    // the object is drawn at a pose interpolated between this one and the pose after the step
    if (m_IsMassStale)
        ApplyMass();
    if (m_Force != Vec2{} || m_Torque != 0) {
        constexpr bool WakesUp = true;
        m_SolverBody->ApplyForceToCenter(PhysicsWorld::ToBox2D(m_Force), WakesUp);
        m_SolverBody->ApplyTorque(m_Torque, WakesUp);
        m_Force = {};
        m_Torque = 0;
    }
    // For a "bullet", Box2D also checks that it doesn't pass through other moving bodies between two steps.
    if (m_SolverBody->IsAwake())
        m_SolverBody->SetBullet(SolverSpeed() > ContinuousCollisionSpeed);
}

float Body::SolverSpeed() const { return m_SolverBody->IsAwake() ? m_SolverBody->GetLinearVelocity().Length() : 0; }

Body::Pose Body::SolverPose() const { return {PhysicsWorld::FromBox2D(m_SolverBody->GetPosition()), m_SolverBody->GetAngle()}; }

/// Stores the object's pose. If it is infinite or NaN, moves the object back to its pose before the last physics step, and stores that one.
void Body::ReadObjectPose()
{
    // `ApplyGameMovement` compares these two with the object later, to find out whether the game has moved it.
    m_KnownPosition = Object().Position();
    m_KnownRotation = Object().Rotation();
    m_ObjectPose = {m_KnownPosition, m_KnownRotation.Degrees * ToRadians};
    const bool isValid = IsFinite(m_ObjectPose.Position) && std::isfinite(m_ObjectPose.Angle);
    if (isValid)
        return;
    Log::Error("The position or rotation of \"" + Object().Name() + "\" isn't finite; it returns to its previous one");
    MoveObject(m_PoseBeforeStep);    // also replaces the three invalid values above
}

void Body::OnPoseChanged()
{
    if (m_IsMovedByPhysics || m_MayBeMovedByGame || !IsInSolver())
        return;
    m_MayBeMovedByGame = true;
    PhysicsWorld::Get().AddMovedByGame(*this);
}

/// Moves the body in Box2D to the object's pose if the game has moved or rotated the object.
void Body::ApplyGameMovement()
{
    m_MayBeMovedByGame = false;
    const bool isMoved = Object().Position() != m_KnownPosition;
    const bool isRotated = Object().Rotation() != m_KnownRotation;
    if (!isMoved && !isRotated)
        return;
    ReadObjectPose();
    // The object is drawn between `m_PoseBeforeStep` and the body's pose. Both change, or the object would glide to its new place.
    Pose newPose = SolverPose();
    if (isMoved) {
        newPose.Position = m_ObjectPose.Position;
        m_PoseBeforeStep.Position = m_ObjectPose.Position;
    }
    const bool turnsBody = isRotated && !m_Settings.IsRotationFixed;    // with a fixed rotation, only the object turns
    if (turnsBody) {
        newPose.Angle = m_ObjectPose.Angle;
        m_PoseBeforeStep.Angle = m_ObjectPose.Angle;
    }
    if (newPose != SolverPose()) {
        m_SolverBody->SetTransform(PhysicsWorld::ToBox2D(newPose.Position), newPose.Angle);
        m_SolverBody->SetAwake(true);
    }
}

/// Moves the object to a pose that the physics has calculated.
void Body::MoveObject(const Pose& pose)
{
    if (pose == m_ObjectPose)
        return;
    m_IsMovedByPhysics = true;    // saves `ApplyGameMovement` the work of comparing a pose that the game hasn't changed
    if (pose.Position != m_ObjectPose.Position)
        Object().SetPosition(pose.Position);
    if (pose.Angle != m_ObjectPose.Angle)
        Object().SetRotation({pose.Angle * ToDegrees, m_KnownRotation.IsMirrored});
    m_IsMovedByPhysics = false;
    m_ObjectPose = pose;
    // Read back, because the object may round the pose. `ApplyGameMovement` takes any other value for a movement by the game.
    m_KnownPosition = Object().Position();
    m_KnownRotation = Object().Rotation();
}
