#include "engine/physics/body.h"

#include "engine/core/log.h"
#include "engine/physics/physics_world.h"

#include <limits>

namespace {
// Fixed things stop a body at any speed. From this one on it also can't skip what falls and rolls, however thin.
constexpr float FastSpeed = 10;    // units a second

/// Box2D ends the program over a number that is none, so such a push ends here.
void Check(const SceneObject& object, Vec2 push)
{
    if (!IsFinite(push))
        throw Error("\"" + object.Name() + "\" can't be pushed by a number that is none");
}
}

void Body::OnCreate()
{
    // Colliders that came to life before their body stood still until now.
    for (const auto& collider : Object().AllInChildren<Collider>()) {
        if (collider->m_Number != 0 && collider->IsActive())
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
    if (IsOn())
        LeaveSolver();
    Object().RemovePoseListener(*this);
    m_Velocity = {};
    m_AngularVelocity = 0;
    m_Force = {};
    m_Torque = 0;
}

void Body::OnDestroy()
{
    for (Collider* collider : std::exchange(m_Colliders, {})) {    // where the body goes alone
        collider->m_Body = nullptr;
        collider->Attach();
    }
}

void Body::EnterSolver()
{
    auto& world = PhysicsWorld::Get();
    ReadObject();
    b2BodyDef definition;
    definition.type = m_Settings.IsKinematic ? b2_kinematicBody : b2_dynamicBody;
    definition.position = PhysicsWorld::To(m_Asked.Position);
    definition.angle = m_Asked.Angle;
    definition.linearVelocity = PhysicsWorld::To(m_Velocity);
    definition.angularVelocity = m_AngularVelocity;
    definition.fixedRotation = m_Settings.IsRotationFixed;
    m_Solver = world.Solver().CreateBody(&definition);
    ApplySettings();
    m_IsMassStale = true;
    m_Previous = m_Asked;
    world.Add(*this);
    for (Collider* collider : m_Colliders)
        world.HasMoved(*collider);
}

void Body::LeaveSolver()
{
    auto& world = PhysicsWorld::Get();
    world.Remove(*this);
    // Who hears of it may look around, which brings no collider back to a body that is off, or switch colliders off.
    b2Body* solver = std::exchange(m_Solver, nullptr);
    for (Collider* collider : std::vector(m_Colliders))
        collider->Leave();
    m_Velocity = PhysicsWorld::From(solver->GetLinearVelocity());
    m_AngularVelocity = solver->GetAngularVelocity();
    world.Solver().DestroyBody(solver);
}

void Body::ApplySettings()
{
    if (!IsOn())
        return;
    m_Solver->SetType(m_Settings.IsKinematic ? b2_kinematicBody : b2_dynamicBody);
    m_Solver->SetFixedRotation(m_Settings.IsRotationFixed);
    m_Solver->SetGravityScale(m_Settings.GravityScale);
    m_Solver->SetAngularDamping(m_Settings.AngularDrag);
    m_Solver->SetAwake(true);
    m_IsMassStale = true;
}

void Body::SetKinematic(bool kinematic)
{
    if (std::exchange(m_Settings.IsKinematic, kinematic) != kinematic)
        ApplySettings();
}

void Body::SetFixedRotation(bool fixed)
{
    m_Settings.IsRotationFixed = fixed;
    ApplySettings();
}

void Body::SetMass(float mass)
{
    m_Settings.Mass = std::max(mass, 0.001f);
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

void Body::SetSimulated(bool simulated)
{
    if (m_IsSimulated == simulated)
        return;
    m_IsSimulated = simulated;
    if (!simulated && IsOn())
        LeaveSolver();
    else if (simulated && IsActive() && !IsOn())
        EnterSolver();
}

bool Body::IsAsleep() const { return IsOn() && !m_Solver->IsAwake(); }

Vec2 Body::Velocity() const { return IsOn() ? PhysicsWorld::From(m_Solver->GetLinearVelocity()) : m_Velocity; }

void Body::SetVelocity(Vec2 velocity)
{
    Check(Object(), velocity);
    if (IsOn())
        m_Solver->SetLinearVelocity(PhysicsWorld::To(velocity));
    else
        m_Velocity = velocity;
}

void Body::SetAngularVelocity(float degrees)
{
    Check(Object(), {degrees, 0});
    if (IsOn())
        m_Solver->SetAngularVelocity(degrees * ToRadians);
    else
        m_AngularVelocity = degrees * ToRadians;
}

void Body::AddForce(Vec2 force) { m_Force += force; }
void Body::AddTorque(float torque) { m_Torque += torque; }

void Body::AddImpulse(Vec2 impulse)
{
    if (!m_Settings.IsKinematic)
        SetVelocity(Velocity() + impulse / m_Settings.Mass);
}

void Body::ApplyMass()
{
    m_IsMassStale = false;
    m_Solver->ResetMassData();
    b2MassData data;
    m_Solver->GetMassData(&data);
    data.I = data.mass > 0 ? data.I * m_Settings.Mass / data.mass : 0;
    data.mass = m_Settings.Mass;
    m_Solver->SetMassData(&data);
}

float Body::Prepare()
{
    m_Previous = OwnPlace();
    if (m_IsMassStale)
        ApplyMass();
    if (m_Force != Vec2{} || m_Torque != 0) {
        m_Solver->ApplyForceToCenter(PhysicsWorld::To(std::exchange(m_Force, {})), true);
        m_Solver->ApplyTorque(std::exchange(m_Torque, 0.0f), true);
    }
    if (!m_Solver->IsAwake())
        return 0;
    const float speed = m_Solver->GetLinearVelocity().Length();
    m_Solver->SetBullet(speed > FastSpeed);
    return speed;
}

Body::Place Body::OwnPlace() const { return {PhysicsWorld::From(m_Solver->GetPosition()), m_Solver->GetAngle()}; }

void Body::ReadObject()
{
    m_Shown = Object().Position();
    m_ShownRotation = Object().Rotation();
    if (!IsFinite(m_Shown) || !std::isfinite(m_ShownRotation.Degrees)) {
        Log::Error("\"" + Object().Name() + "\" was put at a place that is none; it goes back to where it was");
        constexpr float None = std::numeric_limits<float>::quiet_NaN();
        m_Asked = {{None, None}, None};
        return Show(m_Previous);
    }
    m_Asked = {m_Shown, m_ShownRotation.Degrees * ToRadians};
}

void Body::OnPoseChanged()
{
    if (m_HasMoved || !IsOn())
        return;
    m_HasMoved = true;
    PhysicsWorld::Get().HasMoved(*this);
}

void Body::TakeOver()
{
    m_HasMoved = false;
    const bool isMoved = Object().Position() != m_Shown;
    const bool isTurned = Object().Rotation() != m_ShownRotation;
    if (!isMoved && !isTurned)
        return;
    // What the game left alone keeps the body's own value: the object only shows one between two steps.
    Place own = OwnPlace();
    ReadObject();
    if (isMoved)
        own.Position = m_Previous.Position = m_Asked.Position;
    if (isTurned && !m_Settings.IsRotationFixed)
        own.Angle = m_Previous.Angle = m_Asked.Angle;
    if (own == OwnPlace())
        return;
    m_Solver->SetTransform(PhysicsWorld::To(own.Position), own.Angle);
    m_Solver->SetAwake(true);
}

void Body::Show(const Place& place)
{
    if (place == m_Asked)
        return;
    const bool hadMoved = std::exchange(m_HasMoved, true);    // this move isn't the game's
    if (place.Position != m_Asked.Position)
        Object().SetPosition(place.Position);
    if (place.Angle != m_Asked.Angle)
        Object().SetRotation({place.Angle * ToDegrees, m_ShownRotation.IsMirrored});
    m_HasMoved = hadMoved;
    m_Asked = place;
    m_Shown = Object().Position();
    m_ShownRotation = Object().Rotation();
}
