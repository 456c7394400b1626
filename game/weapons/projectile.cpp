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
constexpr float ExplosionSeconds = 2;                          // until its effect is free again
constexpr float SmallShell = 3;                                // units that the largest one reaches: those come in bursts
constexpr float DropGravity = 10, DropGravityOnTheMoon = 5;    // beyond the range
}

void Projectile::OnCreate()
{
    Receive("SyncLaunch", &Projectile::SyncLaunch, From::Master);
    Receive("ExplodeVFX", &Projectile::ExplodeVFX, From::Master);
}

void Projectile::OnEnable()
{
    m_Destroyed = false;
    m_StrongestTold = -1;
    m_MovedDistance = 0;
    m_LastPosition = Object().Position();
    m_PictureVelocity = {};
    const auto body = Get<Body>();
    body->SetSimulated(IsMaster());
    body->SetGravityScale(m_HasGravity ? 1 : 0);
    CancelCall(m_SelfDestructionCall);    // of an earlier flight
    if (IsMaster() && m_SelfDestructionTime > 0)
        m_SelfDestructionCall = CallLater(m_SelfDestructionTime, [this] { DestroyProjectile(); });
}

void Projectile::Launch(const ProjectileData& data, Vec2 velocity)
{
    m_Data = data;
    if (const auto flame = Get<CircleCollider>())
        flame->SetRadius(data.FlameRadius);
    Get<Body>()->SetVelocity(velocity);
    Send("SyncLaunch", To::Others, velocity, data.Range);
}

void Projectile::SyncLaunch(Vec2 velocity, float range)
{
    m_PictureVelocity = velocity;
    m_Data.Range = range;
    FaceAhead(velocity);
}

void Projectile::FlyPicture()
{
    m_PictureVelocity += Physics::Gravity() * (GravityScale() * Time::Delta());
    const Vec2 step = m_PictureVelocity * Time::Delta();
    m_MovedDistance += step.Length();
    Object().SetPosition(Object().Position() + step);
    FaceAhead(m_PictureVelocity);
}

/// Beyond its range it drops.
float Projectile::GravityScale() const
{
    if (!m_HasGravity || m_MovedDistance <= m_Data.Range)
        return m_HasGravity ? 1 : 0;
    return InGameEnvironmentManager::IsMoon() ? DropGravityOnTheMoon : DropGravity;
}

void Projectile::FaceAhead(Vec2 velocity) { Object().SetRotation(Turn::Towards(velocity)); }

void Projectile::OnFrame()
{
    if (!IsMaster())
        return FlyPicture();
    if (m_Destroyed)
        return;
    FaceAhead(Get<Body>()->Velocity());
    Fly();
}

void Projectile::OnPhysicsStep()
{
    if (!IsMaster() || m_Destroyed)
        return;
    const Vec2 position = Object().Position();
    m_MovedDistance += Distance(std::exchange(m_LastPosition, position), position);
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
    Burst();
    NetworkObjects::Destroy(Object());
}

bool Projectile::Strike(Health& target, float damage, Weapon::DamageType type, float distance, KillReport& report)
{
    if (target.Dead())
        return false;
    target.TakeDamage({.AttackerViewID = m_Data.AttackerViewID,
                       .SourceWeaponViewID = SourceWeaponViewID(),
                       .Damage = damage,
                       .DamageType = type,
                       .SpecialDamageType = m_Data.SpecialDamageType,
                       .DamageGiverDistance = distance});
    TellShooterOfHit(target, damage);
    report.AddIfDead(target);
    if (target.Dead())
        return true;
    if (m_Data.DamageType == DamageType::Flame)
        DamageGiver::GiveBurningDamage(m_Data.AttackerViewID, SourceWeaponViewID(), target, m_Data.BurningDamage, m_Data.OwnedByPlayer,
                                       m_Data.OwnerTeam);
    DamageGiver::TryStumble(target, m_Data.StoppingPower);
    return true;
}

/// A friend's machine hears of the first one, and of a stronger one: his flames hurt dozens a second in a crowd.
void Projectile::TellShooterOfHit(const Health& target, float damage)
{
    const auto shooter = NetworkIdentity::Find(m_Data.AttackerViewID);
    if (!shooter || !m_Data.SourceWeapon)
        return;
    const bool counts = target.m_HealthType == HealthType::Organic && InGameManager::Instance().IsPlayer(m_Data.AttackerViewID);
    const float strength = counts ? damage : 0;
    if (!shooter->IsMine() && strength <= m_StrongestTold)
        return;
    m_StrongestTold = strength;
    m_Data.SourceWeapon->SendTo(shooter->Owner(), "HearOfHit", target.Object().Position(), damage, counts);
}

void Projectile::Explode(Vec2 center)
{
    ExplodeVFX(center, m_Data.ExplosionRadius);
    Send("ExplodeVFX", To::Others, center, m_Data.ExplosionRadius);
}

void Projectile::ExplodeVFX(Vec2 position, float radius)
{
    PlayerCameraController::Instance().SmallExplosionShake(position);
    AudioManager::PlayDistanceSound(position, PickSound(radius > SmallShell ? m_ExplosionSounds : "SmallExplosionSounds"));
    auto& pool = InGamePoolManager::Instance();
    pool.Return(pool.Get(m_ExplosionTemplateName, position), ExplosionSeconds);
}

void ExplosiveProjectile::Burst()
{
    const Vec2 center = Object().Position();
    const bool isCritical = m_Data.SpecialDamageType == SpecialDamageType::Critical;
    KillReport report;
    int hits = 0;
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_Data.ExplosionRadius, m_Data.HitMask, true)) {
        if (hits >= m_Data.PenetrationCount)
            break;
        const float distance = Distance(target->Object().Position(), center);
        float damage = m_Data.Damage * DamageGiver::GetExplosiveDamageDistanceFallOff(m_Data.ExplosionRadius, distance);
        damage = DamageGiver::GetDamageBehind(hits, damage, m_Data.Damage, m_Data.PenetrationDamageFallOff, m_Data.PenetrationDamageBonus);
        if (target->m_HealthType == HealthType::Vehicle)
            damage *= ExplosiveVehicleDamageMultiplier;
        else if (target->m_HealthType == HealthType::Obstacle)
            damage *= ExplosiveObstacleDamageMultiplier;
        if (isCritical)
            damage *= 2;
        if (Strike(*target, damage, DamageType::Explosive, distance, report))
            ++hits;
    }
    if (m_Data.OwnerTeam == UnitTeam::Ally)
        report.Raise(m_Data.AttackerViewID, SourceWeaponViewID(),
                     m_Data.SourceWeapon ? m_Data.SourceWeapon->m_WeaponType : WeaponType::Uncategorized);
    Explode(center);
}

void LaunchWithoutWeapon(std::string_view templateName, const SceneObject& from, const Blast& blast, Vec2 velocity)
{
    ProjectileData data;
    data.AttackerViewID = blast.AttackerViewID;
    data.Damage = blast.Damage;
    data.DamageType = blast.DamageType;
    data.Range = 100;
    data.PenetrationCount = 20;
    data.PenetrationDamageFallOff = 0;
    data.HitMask = blast.HitMask;
    data.ExplosionRadius = blast.Radius;
    auto& object = NetworkObjects::Create(templateName, from.Position(), from.Rotation());
    object.SetLayer(WeaponMask::GetProjectileLayerByTeam(data.OwnerTeam));
    object.Get<Projectile>()->Launch(data, velocity);
}

void HealingProjectile::Burst()
{
    const Vec2 center = Object().Position();
    const auto shooter = NetworkIdentity::Find(m_Data.AttackerViewID);
    const float overHeal = shooter ? PrivilegeOf(shooter->Owner(), PerkStat::OverHeal) : 0;
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_Data.ExplosionRadius, m_Data.HitMask, true))
        HealAndRepair(*target, m_Data.AttackerViewID, m_Data.Damage, HealthHealType::HealingWeapon, overHeal);
    if (const auto character = shooter ? shooter->Get<BaseCharacterController>() : nullptr) {
        for (const auto& collider : character->Colliders())
            collider->SetCollision(*Get<Collider>(), true);
    }
    Explode(center);
}

void FlameProjectile::Fly()
{
    if (m_MovedDistance >= m_Data.Range)
        DestroyProjectile();
}

void FlameProjectile::OnTriggerEnter(Collider& other)
{
    const auto target = Health::GetHealthFromCollider(other);
    if (!IsMaster() || Destroyed() || !target || target->Dead() || std::find(m_Touched.begin(), m_Touched.end(), target) != m_Touched.end())
        return;
    const auto before = static_cast<int>(m_Touched.size());
    m_Touched.push_back(target);
    const float whole = m_Data.SpecialDamageType == SpecialDamageType::Critical ? m_Data.Damage * 2 : m_Data.Damage;
    const float damage = DamageGiver::GetDamageBehind(before, whole, m_Data.Damage, m_Data.PenetrationDamageFallOff,
                                                      before >= 2 ? m_Data.PenetrationDamageBonus : 0);
    KillReport report;
    Strike(*target, damage, m_Data.DamageType, 0, report);
    if (m_Data.OwnerTeam == UnitTeam::Ally)
        report.Raise(m_Data.AttackerViewID, SourceWeaponViewID(), WeaponType::FlameWeapon);
    if (static_cast<int>(m_Touched.size()) >= m_Data.PenetrationCount || DamageGiver::StopsFlames(*target))
        DestroyProjectile();
}
}
