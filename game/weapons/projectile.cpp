#include "game/weapons/projectile.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/room/network_objects.h"
#include "engine/sound/sound_set.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/healing.h"
#include "game/characters/hit_detector.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_kit.h"
#include "game/weapons/damage_giver.h"
#include "game/weapons/weapon_mask.h"

#include <algorithm>

namespace Korvane::Weapon {
using namespace GameSettings;

namespace {
constexpr float ExplosionSeconds = 2;           // how long the effect is shown
constexpr float MaxSmallExplosionRadius = 3;    // units; up to this radius, explosions have sounds of their own
constexpr float GravityBeyondRange = 10;        // times the normal gravity
constexpr float MoonGravityBeyondRange = 5;
}

void Projectile::OnCreate()
{
    Receive("SyncLaunch", &Projectile::SyncLaunch, From::Master);
    Receive("ExplodeVFX", &Projectile::ExplodeVFX, From::Master);
}

/// Resets a projectile that comes from its pool. The physics move it only on the master.
void Projectile::OnEnable()
{
    m_Destroyed = false;
    m_MaxReportedDamage = NothingReported;
    m_MovedDistance = 0;
    m_LastPosition = Object().Position();
    m_VelocityWithoutPhysics = {};
    const auto body = Get<Body>();
    body->SetSimulated(IsMaster());
    body->SetGravityScale(m_HasGravity ? 1 : 0);
    CancelCall(m_SelfDestructionCall);    // may still be pending from an earlier flight
    if (IsMaster() && m_SelfDestructionTime > 0)
        m_SelfDestructionCall = CallLater(m_SelfDestructionTime, [this] { DestroyProjectile(); });
}

void Projectile::Launch(const ProjectileData& data, Vec2 velocity)
{
    m_Data = data;
    if (const auto flame = Get<CircleCollider>())    // only flames have a round collider
        flame->SetRadius(data.FlameRadius);
    Get<Body>()->SetVelocity(velocity);
    Send("SyncLaunch", To::Others, velocity, data.Range);
}

void Projectile::SyncLaunch(Vec2 velocity, float range)
{
    m_VelocityWithoutPhysics = velocity;
    m_Data.Range = range;
    RotateTowards(velocity);
}

/// On other machines than the master: moves the projectile by one frame.
void Projectile::MoveWithoutPhysics()
{
    m_VelocityWithoutPhysics += Physics::Gravity() * (GravityScale() * Time::Delta());
    const Vec2 step = m_VelocityWithoutPhysics * Time::Delta();
    m_MovedDistance += step.Length();
    Object().SetPosition(Object().Position() + step);
    RotateTowards(m_VelocityWithoutPhysics);
}

/// Returns the factor of the gravity. It is much higher beyond the range of the projectile, so that it soon hits the ground.
float Projectile::GravityScale() const
{
    if (!m_HasGravity)
        return 0;
    if (m_MovedDistance <= m_Data.Range)
        return 1;
    return InGameEnvironmentManager::IsMoon() ? MoonGravityBeyondRange : GravityBeyondRange;
}

void Projectile::RotateTowards(Vec2 velocity) { Object().SetRotation(Turn::Towards(velocity)); }

/// On the master, the physics move the projectile. The other machines only show it, and calculate its way by themselves.
void Projectile::OnFrame()
{
    if (!IsMaster()) {
        MoveWithoutPhysics();
        return;
    }
    if (m_Destroyed)
        return;
    RotateTowards(Get<Body>()->Velocity());
    OnFlightFrame();    // for subclasses
}

/// On the master: measures how far the projectile has flown, and lets it fall faster once it is beyond its range.
void Projectile::OnPhysicsStep()
{
    if (!IsMaster() || m_Destroyed)
        return;
    const Vec2 position = Object().Position();
    m_MovedDistance += Distance(m_LastPosition, position);
    m_LastPosition = position;
    Get<Body>()->SetGravityScale(GravityScale());
}

void Projectile::OnCollisionEnter(const Contact&)
{
    if (IsMaster())
        DestroyProjectile();
}

void Projectile::DestroyProjectile()
{
    if (m_Destroyed)
        return;
    m_Destroyed = true;
    OnFlightEnd();
    NetworkObjects::Destroy(Object());
}

/// Damages a living target. If it survives, flames set it on fire, and it may stumble. If it dies, it is added to `report`. Returns false
/// if the target was dead already.
bool Projectile::TryHit(Health& target, float damage, Weapon::DamageType type, float distance, KillReport& report)
{
    if (target.Dead())
        return false;
    target.TakeDamage({.AttackerViewID = m_Data.AttackerViewID,
                       .SourceWeaponViewID = SourceWeaponViewID(),
                       .Damage = damage,
                       .DamageType = type,
                       .SpecialDamageType = m_Data.SpecialDamageType,
                       .DamageGiverDistance = distance});
    ReportHitToShooter(target, damage);
    report.AddIfDead(target);
    if (target.Dead())
        return true;
    const bool setsOnFire = m_Data.DamageType == DamageType::Flame;    // `type` may be `Explosive`, even for flame ammo
    if (setsOnFire)
        DamageGiver::GiveBurningDamage(m_Data.AttackerViewID, SourceWeaponViewID(), target, m_Data.BurningDamage, m_Data.OwnedByPlayer,
                                       m_Data.OwnerTeam);
    DamageGiver::TryStumble(target, m_Data.StoppingPower);
    return true;
}

/// Reports a hit to the machine of the shooter, which plays a sound and updates the player's record of damage.
void Projectile::ReportHitToShooter(const Health& target, float damage)
{
    const auto shooter = NetworkIdentity::Find(m_Data.AttackerViewID);
    if (!shooter || !m_Data.SourceWeapon)
        return;
    const bool countsForRecord = target.m_HealthType == HealthType::Organic && InGameManager::Instance().IsPlayer(m_Data.AttackerViewID);
    const float damageForRecord = countsForRecord ? damage : 0;
    // Flames can hit dozens of targets in a second. So another machine only gets the first hit, and those that may be a new record.
    const bool isFirstHit = m_MaxReportedDamage == NothingReported;
    const bool isWorthSending = isFirstHit || damageForRecord > m_MaxReportedDamage;
    if (!shooter->IsMine() && !isWorthSending)
        return;
    m_MaxReportedDamage = std::max(m_MaxReportedDamage, damageForRecord);
    m_Data.SourceWeapon->SendTo(shooter->Owner(), "HearOfHit", target.Object().Position(), damage, countsForRecord);
}

void Projectile::ShowExplosion(Vec2 center)
{
    ExplodeVFX(center, m_Data.ExplosionRadius);
    Send("ExplodeVFX", To::Others, center, m_Data.ExplosionRadius);
}

void Projectile::ExplodeVFX(Vec2 position, float radius)
{
    PlayerCameraController::Instance().SmallExplosionShake(position);
    AudioManager::PlayDistanceSound(position, PickSound(radius > MaxSmallExplosionRadius ? m_ExplosionSounds : "SmallExplosionSounds"));
    auto& pool = InGamePoolManager::Instance();
    pool.Return(pool.Get(m_ExplosionTemplateName, position), ExplosionSeconds);
}

/// Returns the damage of the explosion to this target. `passedTargets`: the number of nearer targets that it has hit before.
float ExplosiveProjectile::DamageTo(const Health& target, float distance, int passedTargets) const
{
    const float damageShareAtDistance = DamageGiver::GetExplosiveDamageDistanceFallOff(m_Data.ExplosionRadius, distance);
    float damage = DamageGiver::GetDamageAfterPenetration({.Damage = m_Data.Damage * damageShareAtDistance,
                                                           .MinDamage = m_Data.Damage * DamageGiver::MinDamageShare,
                                                           .PassedTargets = passedTargets,
                                                           .LossPerPassedTarget = m_Data.PenetrationDamageFallOff,
                                                           .BonusOnRemainder = m_Data.PenetrationDamageBonus});
    if (target.m_HealthType == HealthType::Vehicle)
        damage *= ExplosiveVehicleDamageMultiplier;
    else if (target.m_HealthType == HealthType::Obstacle)
        damage *= ExplosiveObstacleDamageMultiplier;
    const bool isCritical = m_Data.SpecialDamageType == SpecialDamageType::Critical;
    return isCritical ? damage * 2 : damage;
}

/// Explodes: damages the nearest targets, up to the maximum number.
void ExplosiveProjectile::OnFlightEnd()
{
    const Vec2 center = Object().Position();
    KillReport report;
    const int maxTargets = m_Data.PenetrationCount;
    int hitCount = 0;
    for (const auto& target :
         HitDetector::GetExplosionTargets(center, m_Data.ExplosionRadius, m_Data.HitMask, HitDetector::Order::NearestFirst)) {
        if (hitCount >= maxTargets)
            break;
        const float distance = Distance(target->Object().Position(), center);
        const float damage = DamageTo(*target, distance, hitCount);
        if (TryHit(*target, damage, DamageType::Explosive, distance, report))
            ++hitCount;
    }
    const auto weaponType = m_Data.SourceWeapon ? m_Data.SourceWeapon->m_WeaponType : WeaponType::Uncategorized;
    if (m_Data.OwnerTeam == UnitTeam::Ally)    // the match doesn't count kills by enemies
        report.Raise(m_Data.AttackerViewID, SourceWeaponViewID(), weaponType);
    ShowExplosion(center);
}

/// Launches an explosive projectile of the players' side that no weapon has fired, such as a bomblet. `blast`: its explosion.
void LaunchWithoutWeapon(std::string_view templateName, const SceneObject& from, const Blast& blast, Vec2 velocity)
{
    ProjectileData data;
    data.AttackerViewID = blast.AttackerViewID;
    data.OwnerTeam = UnitTeam::Ally;
    data.Damage = blast.Damage;
    data.DamageType = blast.DamageType;
    data.Range = 100;                     // units
    data.PenetrationCount = 20;           // maximum number of targets
    data.PenetrationDamageFallOff = 0;    // the last target takes as much damage as the first
    data.HitMask = blast.HitMask;
    data.ExplosionRadius = blast.Radius;
    auto& object = NetworkObjects::Create(templateName, from.Position(), from.Rotation());
    object.SetLayer(WeaponMask::GetProjectileLayerByTeam(data.OwnerTeam));
    object.Get<Projectile>()->Launch(data, velocity);
}

/// Heals all soldiers of the shooter's side in the radius and repairs their armor. Distant ones get as many points as near ones.
void HealingProjectile::OnFlightEnd()
{
    const Vec2 center = Object().Position();
    const auto shooter = NetworkIdentity::Find(m_Data.AttackerViewID);
    const float maxOverHealShare = shooter ? PrivilegeBonusOf(shooter->Owner(), PerkStat::OverHeal) : 0;
    const float hitPoints = m_Data.Damage;
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_Data.ExplosionRadius, m_Data.HitMask, HitDetector::Order::Any))
        HealAndRepair(*target, m_Data.AttackerViewID, hitPoints, HealthHealType::HealingWeapon, maxOverHealShare);
    // The projectile was launched so that it doesn't collide with its shooter. It returns to its pool now, and somebody else may fire it
    // next. So it must be able to collide with this shooter again.
    if (const auto character = shooter ? shooter->Get<BaseCharacterController>() : nullptr)
        EnableCollisionWith(*character);
    ShowExplosion(center);
}

void HealingProjectile::EnableCollisionWith(BaseCharacterController& shooter)
{
    for (const auto& collider : shooter.Colliders())
        collider->SetCollisionWith(*Get<Collider>(), true);
}

void FlameProjectile::OnFlightFrame()
{
    if (m_MovedDistance >= m_Data.Range)
        DestroyProjectile();
}

/// Returns the damage to the next target. It falls with each target that the flame has hit before. From the third target on, the bonus of
/// the shooter's perk and attachments raises the damage that remains.
float FlameProjectile::DamageToNextTarget() const
{
    constexpr int targetsWithoutBonus = 2;
    const auto passedTargets = static_cast<int>(m_HitTargets.size());
    const bool isCritical = m_Data.SpecialDamageType == SpecialDamageType::Critical;
    const float minDamage = m_Data.Damage * DamageGiver::MinDamageShare;    // a critical hit doesn't raise it
    return DamageGiver::GetDamageAfterPenetration(
        {.Damage = isCritical ? m_Data.Damage * 2 : m_Data.Damage,
         .MinDamage = minDamage,
         .PassedTargets = passedTargets,
         .LossPerPassedTarget = m_Data.PenetrationDamageFallOff,
         .BonusOnRemainder = passedTargets >= targetsWithoutBonus ? m_Data.PenetrationDamageBonus : 0});
}

/// Damages each target that the flame flies through, once. The flame ends at a heat shield or after the maximum number of targets.
void FlameProjectile::OnTriggerEnter(Collider& other)
{
    if (!IsMaster() || Destroyed())
        return;
    const auto target = Health::GetHealthFromCollider(other);
    if (!target || target->Dead())
        return;
    const bool wasHitBefore = std::ranges::find(m_HitTargets, target) != m_HitTargets.end();
    if (wasHitBefore)
        return;
    const float damage = DamageToNextTarget();
    m_HitTargets.push_back(target);    // after `DamageToNextTarget`, which counts the earlier targets in this list
    constexpr float noDistance = 0;    // the flame touches the target
    KillReport report;
    TryHit(*target, damage, m_Data.DamageType, noDistance, report);
    if (m_Data.OwnerTeam == UnitTeam::Ally)    // the match doesn't count kills by enemies
        report.Raise(m_Data.AttackerViewID, SourceWeaponViewID(), WeaponType::FlameWeapon);
    const int maxTargets = m_Data.PenetrationCount;
    const bool hasMaxTargets = static_cast<int>(m_HitTargets.size()) >= maxTargets;
    if (hasMaxTargets || DamageGiver::HasHeatShield(*target))
        DestroyProjectile();
}
}
