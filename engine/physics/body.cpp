#include "engine/physics/body.h"

#include "engine/core/log.h"
#include "engine/physics/physics_world.h"

#include <limits>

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
    // Colliders that were enabled before this body was added are static, or belong to the body of a parent object. They look for their
    // body again.
    for (const auto& collider : Object().AllInChildren<Collider>()) {
        if (collider->WasEnabledBefore() && collider->IsActive())
            collider->OnParentChanged();
    }
}

void Body::OnEnable()
{
    Object().AddPoseListener(*this);
    if (m_IsSimulated)
        EnterSolver();
}

void Body::OnDisable()
{
    if (IsInSolver())
        LeaveSolver();
    Object().RemovePoseListener(*this);
    // `LeaveSolver` has stored the velocity, so that the body can go on with it. But a disabled body loses its velocity, and also the
    // forces that haven't acted yet.
    m_Velocity = {};
    m_AngularVelocity = 0;
    m_Force = {};
    m_Torque = 0;
}

void Body::OnDestroy()
{
    // If only this component is destroyed, and not its object, the colliders stay. Each of them joins the body of a parent object, or
    // becomes static.
    const auto colliders = std::exchange(m_Colliders, {});
    for (Collider* collider : colliders) {
        collider->m_Body = nullptr;
        collider->AttachToBody();
    }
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
    ApplySettings();
    m_IsMassStale = true;
    m_PreviousPose = m_ObjectPose;    // the body hasn't moved yet
    world.Add(*this);
    for (Collider* collider : m_Colliders)
        world.AddMoved(*collider);    // adds the collider to Box2D before the next step or search
}

/// Removes the body from Box2D, for example while it is disabled. The object stays where it is.
void Body::LeaveSolver()
{
    auto& world = PhysicsWorld::Get();
    world.Remove(*this);
    // `RemoveFromPhysics` may call game code. If that casts a ray, moved colliders are first updated in Box2D. `m_SolverBody` is null by
    // then, so that this doesn't add the removed ones again. If the code disables colliders, `m_Colliders` changes: the loop uses a copy.
    b2Body* solverBody = m_SolverBody;
    m_SolverBody = nullptr;
    const auto colliders = m_Colliders;
    for (Collider* collider : colliders)
        collider->RemoveFromPhysics();
    // `EnterSolver` gives the body this velocity again.
    m_Velocity = PhysicsWorld::FromBox2D(solverBody->GetLinearVelocity());
    m_AngularVelocity = solverBody->GetAngularVelocity();
    world.Solver().DestroyBody(solverBody);
}

/// Passes the changed settings to Box2D, except for the mass, which `PrepareStep` sets.
void Body::ApplySettings()
{
    if (!IsInSolver())    // `EnterSolver` will apply them
        return;
    m_SolverBody->SetType(m_Settings.IsKinematic ? b2_kinematicBody : b2_dynamicBody);
    m_SolverBody->SetFixedRotation(m_Settings.IsRotationFixed);
    m_SolverBody->SetGravityScale(m_Settings.GravityScale);
    m_SolverBody->SetAngularDamping(m_Settings.AngularDrag);
    m_SolverBody->SetAwake(true);
    m_IsMassStale = true;    // Box2D replaces the mass when the type or the fixed rotation changes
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
    else if (simulated && IsActive() && !IsInSolver())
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
    m_PreviousPose = SolverPose();    // between this pose and the next one, the object is drawn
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

/// Stores the object's position and rotation in `m_ObjectPose`. If one of them is infinite or NaN, the object returns to its pose before
/// the last physics step.
void Body::ReadObjectPose()
{
    m_LastReadPosition = Object().Position();
    m_LastReadRotation = Object().Rotation();
    if (!IsFinite(m_LastReadPosition) || !std::isfinite(m_LastReadRotation.Degrees)) {
        Log::Error("The position or rotation of \"" + Object().Name() + "\" isn't finite; it returns to its previous one");
        constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
        m_ObjectPose = {{NaN, NaN}, NaN};    // differs from every pose, so that `MoveObject` sets all values
        MoveObject(m_PreviousPose);
        return;
    }
    m_ObjectPose = {m_LastReadPosition, m_LastReadRotation.Degrees * ToRadians};
}

void Body::OnPoseChanged()
{
    if (m_MayHaveMoved || !IsInSolver())
        return;
    m_MayHaveMoved = true;
    PhysicsWorld::Get().AddMoved(*this);
}

/// Called when the game may have moved the object: moves the body in Box2D to the same place.
void Body::FollowObject()
{
    m_MayHaveMoved = false;
    const bool isMoved = Object().Position() != m_LastReadPosition;
    const bool isRotated = Object().Rotation() != m_LastReadRotation;
    if (!isMoved && !isRotated)
        return;
    // Only what the game has changed is copied. The rest of the object's pose is interpolated, so it is older than the solver's.
    // `m_PreviousPose` changes, too: otherwise the object would be drawn on its way from the old place.
    Pose pose = SolverPose();
    ReadObjectPose();
    if (isMoved) {
        pose.Position = m_ObjectPose.Position;
        m_PreviousPose.Position = m_ObjectPose.Position;
    }
    if (isRotated && !m_Settings.IsRotationFixed) {
        pose.Angle = m_ObjectPose.Angle;
        m_PreviousPose.Angle = m_ObjectPose.Angle;
    }
    if (pose == SolverPose())    // for example if only the rotation has changed, and the body's rotation is fixed
        return;
    m_SolverBody->SetTransform(PhysicsWorld::ToBox2D(pose.Position), pose.Angle);
    m_SolverBody->SetAwake(true);
}

/// Moves the object to `pose`, which Box2D has calculated or which lies between two physics steps. `FollowObject` doesn't take this for a
/// movement by the game.
void Body::MoveObject(const Pose& pose)
{
    if (pose == m_ObjectPose)
        return;
    const bool gameMayHaveMoved = m_MayHaveMoved;
    m_MayHaveMoved = true;    // so that `OnPoseChanged` ignores this movement, which doesn't come from the game
    if (pose.Position != m_ObjectPose.Position)
        Object().SetPosition(pose.Position);
    if (pose.Angle != m_ObjectPose.Angle)
        Object().SetRotation({pose.Angle * ToDegrees, m_LastReadRotation.IsMirrored});
    m_MayHaveMoved = gameMayHaveMoved;
    m_ObjectPose = pose;
    m_LastReadPosition = Object().Position();
    m_LastReadRotation = Object().Rotation();
}
