// The part of `WeaponBase` that fires: the locks between shots, the search for targets, and the damage. The machine that controls the
// holder does the work up to `ApplyHits`; the master then applies the damage and launches the projectiles.

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/physics/physics.h"
#include "engine/room/network_objects.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/healing.h"
#include "game/characters/hit_detector.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/player_perk.h"
#include "game/equipment/gadget_table.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/player/interactor.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/damage_giver.h"
#include "game/weapons/projectile.h"
#include "game/weapons/remote_shot_check.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"
#include "game/weapons/weapon_mask.h"

#include <algorithm>
#include <map>
#include <set>

namespace Korvane::Weapon {
using namespace GameSettings;
using Kind = WeaponAttachmentType;

namespace {
constexpr float EmptyFireSeconds = 0.5f;            // how long the trigger is locked after it was pulled without ammo; then a reload starts
constexpr float InterruptedReloadSeconds = 0.5f;    // how long the trigger is locked after it has interrupted a reload
constexpr float MissTracerLength = 20;              // units; for a shot that hits nothing
constexpr float ExplosiveAmmoRadius = 7.5f;         // units
constexpr float MaxPenetrationBonus = 10;    // share of the damage; the master lowers higher values from other machines to this limit

/// Names of the object templates, indexed by `ProjectileType`.
constexpr const char* ProjectileNames[] = {"ProjectileGrenade", "ProjectileRocket", "ProjectileFlame", "ProjectileHealingGrenade"};

bool FiresExplosiveAmmo(const WeaponBase& weapon)
{
    return weapon.IsAttached(Kind::AmmoExplosive) || weapon.IsAttached(Kind::AmmoRifleExplosive);
}

/// Returns the center of a melee attack: the position where the hand of a figure of normal size would be. The hand of a giant is too high
/// and too far ahead to hit a target at the giant's feet.
Vec2 MeleeCenter(const BaseCharacterController* holder, Vec2 hand)
{
    if (!holder)
        return hand;
    const Vec2 feet = holder->Object().Position();
    return feet + (hand - feet) / holder->Object().Scale().y;
}

/// Returns where the ray of a shot starts. Normally, that is the muzzle. But if a target stands beside the soldier's barrel, a ray from the
/// muzzle would miss it. So the ray then starts just in front of this target.
Vec2 RayStart(const BaseCharacterController* holder, Vec2 muzzle, Vec2 direction, uint32_t mask)
{
    const bool isSoldier = dynamic_cast<const HumanoidBaseController*>(holder) != nullptr;
    if (!isSoldier)
        return muzzle;
    const Vec2 forward = direction.Normalized();
    const Vec2 barrel = forward * std::abs(muzzle.x - holder->Object().Position().x);    // from the middle of the body to the muzzle
    const Vec2 barrelStart = muzzle - barrel;
    static const uint32_t characterLayers = Layers::Mask({"Player", "Ally", "Enemy"});
    const uint32_t holderLayer = 1u << holder->Object().Layer();
    const auto targetBesideBarrel = Physics::Ray(barrelStart, direction, barrel.Length(), mask & characterLayers & ~holderLayer);
    if (!targetBesideBarrel)
        return muzzle;
    constexpr float gap = 0.01f;    // units between the start of the ray and the target
    return targetBesideBarrel->Point - forward * gap;
}

/// `direction` can have any length.
Vec2 TracerEndWithoutHit(Vec2 muzzle, Vec2 direction) { return muzzle + direction.Normalized() * MissTracerLength; }

/// Whether a healing ray passes through this object without an effect. It always passes through its shooter. If it can penetrate, it passes
/// through everything but soldiers.
bool IsPassedByHealing(const SceneObject& object, const BaseCharacterController* shooter, bool canPenetrate)
{
    const bool isShooter = shooter && &object == &shooter->Object();
    const bool isSoldier = object.Get<HumanoidBaseController>() != nullptr;
    return isShooter || (canPenetrate && !isSoldier);
}

/// Whether the target is a player with the `Shield` perk.
bool CarriesShield(const SceneObject& target)
{
    const auto player = target.Get<PlayerController>();
    return player && PlayerPerk::Of(player->OwnerNumber()).perkType == PerkType::Shield;
}

/// Whether a shot that hits this object can't go through it, however strong it is.
bool StopsShots(const SceneObject& object, bool heals)
{
    const bool isObstacle = object.Layer() == Layers::Index("Obstacle");
    return isObstacle || (!heals && CarriesShield(object));
}

/// Pumps the weapon on all machines, but plays only the sound of it.
void BroadcastPumpSound(WeaponBase& weapon)
{
    constexpr bool movesParts = false, ejectsCasings = true, stopsOnReload = true;    // casings only fly if the parts move
    weapon.Send("PlayPump", To::All, movesParts, ejectsCasings, stopsOnReload);
}
}

/// The values of one shot, and the damage that its pellets do to each target.
struct WeaponBase::Shot {
    struct Target {
        Ref<Health> Victim;
        float Damage;
    };

    bool IsCritical = false;
    float Damage = 0;    // of each pellet
    float Spread = 0;
    float Range = 0;
    int PenetrationCount = 0;
    float LossPerPassedTarget = 0;    // share of the damage
    float BonusOnRemainder = 0;       // share of the damage that remains behind a target
    int Pellets = 1;

    std::vector<Target> Targets;            // in the order of their first hits
    std::vector<Vec2> BloodPositions;       // one for each target that bleeds
    std::optional<Vec2> LastHitPosition;    // of the current pellet

    /// Adds the damage of one hit to that of its target. Returns whether this is the first hit on the target.
    bool AddDamage(const Ref<Health>& victim, float damage)
    {
        const auto known = std::ranges::find(Targets, victim, &Target::Victim);
        if (known == Targets.end()) {
            Targets.push_back({victim, damage});
            return true;
        }
        known->Damage += damage;
        return false;
    }
};

/// Called in each frame, with the seconds since the previous one. Returns true in the frame in which the lock ends. Until then, the weapon
/// can't fire.
bool WeaponBase::FireLock::Advance(float seconds)
{
    SecondsTooLate = 0;
    if (!IsActive)
        return false;
    ElapsedSeconds += seconds;
    if (ElapsedSeconds < Duration)
        return false;
    IsActive = false;
    SecondsTooLate = ElapsedSeconds - Duration;    // the lock after the next shot is shorter by this time
    return true;
}

void WeaponBase::ResetFireLock()
{
    m_FireLock.IsActive = false;
    m_SwapFireLock.IsActive = false;
}

void WeaponBase::EndShotLocks()
{
    m_FireLock.IsActive = false;
    m_BurstFireLock.IsActive = false;
    m_BurstFired = 0;
}

/// Locks the trigger of a weapon that was just drawn. If its last shot was only a moment ago, the time between two shots begins again, so
/// that swapping the weapons doesn't make it fire faster.
void WeaponBase::PreventInstantFire(float seconds)
{
    m_FireLock.Start(seconds);
    const bool hasJustFired = m_SwapFireLock.IsActive;    // this lock lasts until the next shot would be due
    if (!hasJustFired)
        return;
    const float secondsBetweenShots = GetFireRate();
    m_SwapFireLock.Start(secondsBetweenShots);
    if (m_WeaponFireType == WeaponFireType::PumpAction)
        BroadcastPumpSound(*this);    // the weapon is pumped between two shots
}

/// Fires a shot if the weapon is ready. Called in each frame in which the trigger is held, on the machine that controls the holder.
void WeaponBase::Fire()
{
    m_TryingFire = true;    // keeps the effects of continuous fire going, such as a flame
    if (m_SwapFireLock.IsActive || m_FireLock.IsActive || m_BurstFireLock.IsActive)
        return;
    if (m_Reloading && m_WeaponReloadType == WeaponReloadType::Magazine)
        return;
    // A reload round by round can be interrupted once a round is loaded.
    if (m_Reloading && m_CurrentAmmoInClip > 0) {
        StopReload();
        m_FireLock.Start(InterruptedReloadSeconds);
        return;
    }
    if (m_ConsumeAmmo && m_CurrentAmmoInClip <= 0) {
        EmptyFire();
        return;
    }
    if (m_ShakeCameraNearBy)
        PlayerCameraController::Instance().GunShake(Object().Position(), m_ShakeDistance, m_ShakeAmount);

    Shot shot = PrepareShot();
    if (FiresExplosiveAmmo(*this))
        FireExplosive(shot);
    else
        FirePellets(shot);
    ApplyHits(shot);

    if (m_ConsumeAmmo) {
        --m_CurrentAmmoInClip;
        SyncAmmo();
    }
    Send("PlayFireVFX", To::All);    // after `SyncAmmo`, because the last round of a magazine has effects of its own
    LockAfterShot();
    m_OnFire.Raise(*this);
}

/// Returns the values of the next shot, with all bonuses.
WeaponBase::Shot WeaponBase::PrepareShot()
{
    Shot shot;
    shot.IsCritical = RollCritical();    // the master then doubles the damage
    shot.Damage = GetDamage();
    shot.PenetrationCount = GetPenetrationCount();
    shot.Spread = GetAccuracy();    // the accuracy is given as a spread: lower is better
    shot.Range = GetRange();
    shot.LossPerPassedTarget = GetPenetrationDamageFallOff();
    shot.BonusOnRemainder = GetPenetrationDamageBonus();
    shot.Pellets = RollPelletCount();
    AddHeatDamage(shot);
    if (IsAttached(Kind::AmmoSlug))
        ReplacePelletsBySlug(shot);
    return shot;
}

/// Adds the damage of the `HeatDamage` privilege. It grows with each shot, until the weapon is reloaded or put away.
void WeaponBase::AddHeatDamage(Shot& shot)
{
    const float bonusPerShot = Kit().PrivilegeBonus(PerkStat::HeatDamage);
    if (bonusPerShot <= 0)
        return;
    const int maxCount = static_cast<int>(std::lround(Kit().PrivilegeBonus(PerkStat::MaxHeatDamage) / bonusPerShot));
    m_OverheatCount = std::min(m_OverheatCount + 1, maxCount);
    shot.Damage += shot.Damage * static_cast<float>(m_OverheatCount) * bonusPerShot;
}

/// Replaces all pellets by a single projectile with their whole damage.
void WeaponBase::ReplacePelletsBySlug(Shot& shot) const
{
    shot.Damage *= static_cast<float>(shot.Pellets);
    shot.Damage += shot.Damage * GetAttachmentChange(WeaponStat::SlugDamage);
    shot.Pellets = 1;
}

void WeaponBase::EmptyFire()
{
    m_Effects->PlayHandling(m_EmptyFireSound);
    m_FireLock.Start(EmptyFireSeconds);
    CallLater(EmptyFireSeconds, [this] { Reload(); });
    m_OnEmptyFire.Raise(*this);
}

/// Decides at random whether the next shot is critical. Only players have bonuses for this, so other shots never are.
bool WeaponBase::RollCritical() const
{
    const auto& kit = Kit();
    int chance = static_cast<int>(kit.Bonus(Skill::CriticalHit)) + kit.GearBonusPoints(GearStat::CriticalHit);
    chance += kit.LevelOf(CharacterUpgradeType::CriticalHit) * CharacterUpgradeCriticalHitFactor;
    constexpr int baseChance = 1;    // percent; only for players who have one of these bonuses
    return chance >= 1 && Random::Percent(baseChance + chance);
}

/// Locks the trigger until the next shot is due.
void WeaponBase::LockAfterShot()
{
    // A lock ends a little too late, because it only ends with a frame. The next lock is shorter by this time, so that a low frame rate
    // doesn't slow the weapon down.
    const float secondsTooLate = std::max(m_FireLock.SecondsTooLate, m_BurstFireLock.SecondsTooLate);    // 0 for a lock that ended earlier
    const int firedInBurst = m_BurstFired + 1;
    const bool continuesBurst = m_WeaponFireType == WeaponFireType::Burst && firedInBurst < m_BurstFireCount;
    if (continuesBurst) {
        const float secondsBetweenBurstShots = m_BurstFireRate;
        m_BurstFireLock.Start(secondsBetweenBurstShots, secondsTooLate);    // `AdvanceLocks` fires the next shot when this lock ends
        m_BurstFired = firedInBurst;
        return;
    }
    const float secondsBetweenShots = GetFireRate();
    m_FireLock.Start(secondsBetweenShots, secondsTooLate);
    // Drawing the weapon again gives `m_FireLock` a new time, which may end before the next shot is due. This second lock doesn't end
    // earlier then, so that players can't fire faster by swapping weapons.
    m_SwapFireLock.Start(secondsBetweenShots, secondsTooLate);
    m_BurstFired = 0;
}

/// Lets the time between two shots pass, and fires the next shot of a burst when it is due.
void WeaponBase::AdvanceLocks()
{
    m_FireLock.Advance(Time::Delta());
    m_SwapFireLock.Advance(Time::Delta());    // prevents that players fire faster by swapping weapons
    const bool isNextBurstShotDue = m_BurstFireLock.Advance(Time::Delta());
    if (isNextBurstShotDue)
        Fire();
}

/// Returns the position of the muzzle, and the direction of a shot that deviates from the barrel's at random. The length of the direction
/// means nothing.
std::pair<Vec2, Vec2> WeaponBase::AimAtRandom(float spread) const
{
    const auto& shootPoint = ShootPoint();
    const Vec2 ahead = shootPoint.Right();
    return {shootPoint.Position(), {ahead.x + Random::Float(-spread, spread), ahead.y + Random::Float(-spread, spread)}};
}

/// Fires each pellet in a random direction: as a projectile, as a melee attack or as a ray. Adds the damage to the targets of `shot`.
void WeaponBase::FirePellets(Shot& shot)
{
    for (int pellet = 0; pellet < shot.Pellets; ++pellet) {
        shot.LastHitPosition.reset();
        const auto [muzzle, direction] = AimAtRandom(shot.Spread);
        if (m_WeaponHitDetectionType == WeaponHitDetectionType::Projectile) {
            LaunchProjectile(shot, muzzle, direction);    // adds nothing to `shot`: the projectile does its damage when it hits
        } else if (m_WeaponType == WeaponType::Melee) {
            // A melee attack hits everything within its range, like an explosion.
            const Vec2 center = MeleeCenter(OwnerController(), muzzle);
            for (const auto& target : HitDetector::GetExplosionTargets(center, shot.Range, ShootingMask(), HitDetector::Order::Any))
                shot.AddDamage(target, shot.Damage);
        } else {
            FireRay(shot, muzzle, direction);
            m_Effects->CreateBulletTracer(muzzle, shot.LastHitPosition.value_or(TracerEndWithoutHit(muzzle, direction)));
        }
    }
}

/// Adds the targets of one pellet to the shot: the nearest one, and those behind it if the pellet can go through it.
void WeaponBase::FireRay(Shot& shot, Vec2 muzzle, Vec2 direction)
{
    const Vec2 start = RayStart(OwnerController(), muzzle, direction, ShootingMask());
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    // A healing ray hits the shooter's own side, and must pass through the shooter.
    const bool canPassTargets = shot.PenetrationCount > 0 || heals;
    if (canPassTargets)
        FirePenetratingRay(shot, start, direction);
    else if (const auto nearestHit = Physics::Ray(start, direction, shot.Range, ShootingMask()))
        TryAddHit(shot, *nearestHit, shot.Damage, direction);
}

/// Adds all targets of a ray to the shot, from the nearest one to the one that stops the ray.
void WeaponBase::FirePenetratingRay(Shot& shot, Vec2 start, Vec2 direction)
{
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    const bool canPenetrate = shot.PenetrationCount > 0;
    const int maxTargets = 1 + shot.PenetrationCount;
    std::vector<Ref<SceneObject>> hitObjects;
    float damage = shot.Damage;    // falls with each target
    for (const auto& hit : Physics::RayAll(start, direction, shot.Range, ShootingMask())) {
        if (static_cast<int>(hitObjects.size()) >= maxTargets)
            return;
        const bool isKnown = std::ranges::find(hitObjects, hit.Object) != hitObjects.end();    // the ray has hit another part of the object
        const bool isIgnored = heals && IsPassedByHealing(*hit.Object, OwnerController(), canPenetrate);
        if (isKnown || isIgnored)
            continue;
        hitObjects.push_back(hit.Object);
        const bool hasHitTarget = TryAddHit(shot, hit, damage, direction);    // false for the ground and for walls
        if (!hasHitTarget || StopsShots(*hit.Object, heals))
            return;
        // The damage falls with each target. `damage` has already fallen for the earlier ones, so only this one counts here.
        damage = DamageGiver::GetDamageAfterPenetration({.Damage = damage,
                                                         .MinDamage = shot.Damage * DamageGiver::MinDamageShare,
                                                         .PassedTargets = 1,
                                                         .LossPerPassedTarget = shot.LossPerPassedTarget,
                                                         .BonusOnRemainder = shot.BonusOnRemainder});
    }
}

/// Adds the damage of a ray to the shot, if the ray has hit a target. Returns whether it has.
bool WeaponBase::TryAddHit(Shot& shot, const RayHit& hit, float damage, Vec2 direction)
{
    const auto health = hit.Object->Get<Health>();
    if (!health) {
        shot.LastHitPosition = hit.Point;    // the ground or a wall
        return false;
    }
    const auto* shooter = OwnerController();
    const bool isTarget = shooter && &shooter->Health() != health.Get();    // nobody can hit himself
    if (!isTarget)
        return false;
    const bool isFirstHit = shot.AddDamage(health, damage);
    if (isFirstHit && health->m_BloodType == BloodType::Blood)
        shot.BloodPositions.push_back(hit.Point);
    const auto humanoid = hit.Object->Get<HumanoidBaseController>();
    const bool canTearOffLimb = humanoid && m_WeaponType != WeaponType::HealingWeapon;
    if (canTearOffLimb)
        humanoid->OnBodyHit().Raise(*humanoid, *hit.Part, direction);    // records the limb, which is torn off if the target dies
    shot.LastHitPosition = hit.Point;
    return true;
}

/// Fires all pellets as a single explosive round, which explodes where it hits.
void WeaponBase::FireExplosive(Shot& shot)
{
    const auto [muzzle, direction] = AimAtRandom(shot.Spread);
    const Vec2 start = RayStart(OwnerController(), muzzle, direction, ShootingMask());    // at the muzzle, or at a target beside the barrel
    const auto hit = Physics::Ray(start, direction, shot.Range, ShootingMask());
    m_Effects->CreateBulletTracer(muzzle, hit ? hit->Point : TracerEndWithoutHit(muzzle, direction));
    if (!hit)
        return;
    Send("CreateExplosiveAmmoExplosion", To::All, hit->Point);
    const float fullDamage = static_cast<float>(shot.Pellets) * shot.Damage;
    const int maxTargets = std::max(shot.PenetrationCount, 1);    // as many as a bullet of this weapon could go through
    int damagedTargets = 0;
    for (const auto& target :
         HitDetector::GetExplosionTargets(hit->Point, ExplosiveAmmoRadius, ShootingMask(), HitDetector::Order::NearestFirst)) {
        if (damagedTargets >= maxTargets)
            return;
        const float distance = Distance(target->Object().Position(), hit->Point);
        const float damageShareAtDistance = DamageGiver::GetExplosiveDamageDistanceFallOff(ExplosiveAmmoRadius, distance);
        const float damage = DamageGiver::GetDamageAfterPenetration({.Damage = fullDamage * damageShareAtDistance,
                                                                     .MinDamage = fullDamage * DamageGiver::MinDamageShare,
                                                                     .PassedTargets = damagedTargets,
                                                                     .LossPerPassedTarget = shot.LossPerPassedTarget,
                                                                     .BonusOnRemainder = shot.BonusOnRemainder});
        shot.AddDamage(target, damage);
        ++damagedTargets;
    }
}

/// Works out the final damage to each target of the shot, and sends all of it to the master, which applies it.
void WeaponBase::ApplyHits(const Shot& shot)
{
    ValueList hits;    // the view id and the damage of each target
    int targetCount = 0;
    Vec2 lastTargetPosition;
    for (const auto& target : shot.Targets) {
        if (!target.Victim)
            continue;
        auto& health = *target.Victim;
        const float distance = Distance(Object().Position(), health.Object().Position());
        const bool ignoresDistantShots = health.m_IgnoreDistance > 0;
        if (ignoresDistantShots && distance >= health.m_IgnoreDistance)
            continue;
        const float damage = DamageToTarget(health, target.Damage, distance);
        ApplyEffectsBesidesDamage(health, damage);    // without `m_DamageMultiplier`: it doesn't count for the player's best damage
        hits.push_back(health.ViewId());
        hits.push_back(damage * m_DamageMultiplier);
        ++targetCount;
        lastTargetPosition = health.Object().Position();
    }
    if (targetCount == 0)
        return;
    ValueList message{shot.IsCritical, targetCount};
    message.insert(message.end(), hits.begin(), hits.end());
    Send("ProcessDamage", To::Master, message);
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    if (!shot.BloodPositions.empty())
        Send(heals ? "CreateHealImpacts" : "CreateBloods", To::All, shot.BloodPositions);
    m_OnHitOnce.Raise(*this, lastTargetPosition);    // once for the whole shot, unlike `m_OnHit`
}

/// On the shooter's machine: does everything that a hit causes besides its damage: records and hints for the local player, fire, and
/// stumbling.
void WeaponBase::ApplyEffectsBesidesDamage(Health& target, float damage)
{
    if (IsOwnedByLocalPlayer() && target.m_HealthType == HealthType::Organic)
        InGameManager::UpdateBestDamage(*this, damage);
    if (IsOwnedByLocalPlayer() && target.m_HealthType == HealthType::Vehicle)
        DisplayNotices::Instance().ShowHint(LanguageManager::Data().game.bulletsScratchVehicles);
    m_OnHit.Raise(*this, damage);
    const bool hasFlameAmmo = IsAttached(Kind::AmmoFlame);
    if (hasFlameAmmo) {
        const auto team = IsOwnerAlly() ? UnitTeam::Ally : UnitTeam::Enemy;
        DamageGiver::GiveBurningDamage(GetOwnerViewID(), ViewId(), target, GetBurningDamage(), IsOwnedByLocalPlayer(), team);
    }
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    if (!heals)
        DamageGiver::TryStumble(target, GetStoppingPower());
}

namespace {
/// Returns the list that is the only argument of a remote call. Returns an empty list if the sender has sent anything else.
const ValueList& OnlyArgument(const ValueList& arguments)
{
    static const ValueList emptyList;
    const auto* list = arguments.size() == 1 ? arguments[0].GetIf<ValueList>() : nullptr;
    return list ? *list : emptyList;
}

/// Whether the first value of the message says that the shot is critical.
bool IsCritical(const ValueList& message)
{
    const auto* criticalFlag = message.empty() ? nullptr : message[0].GetIf<bool>();
    return criticalFlag && *criticalFlag;
}

/// Calls `apply` for each target in a message, with its health and the damage. Skips repeated targets and those that no longer exist. The
/// message contains whether the shot is critical, the number of targets, and then the view id and the damage of each.
template <class Apply>
void ForEachTarget(const ValueList& message, Apply apply)
{
    constexpr size_t headerSize = 2;
    const auto* count = message.size() >= headerSize ? message[1].GetIf<int32_t>() : nullptr;
    const bool hasTargets = count && *count >= 1;
    const bool isComplete = hasTargets && message.size() == headerSize + 2 * static_cast<size_t>(*count);
    if (!isComplete) {
        Log::Warning(std::string("Invalid Process Damage Detected. DataLength is ") + (hasTargets ? "wrong." : "zero."));
        return;
    }
    std::set<int32_t> knownIds;
    for (size_t i = headerSize; i < message.size(); i += 2) {
        const auto* id = message[i].GetIf<int32_t>();
        const auto* damage = message[i + 1].GetIf<float>();
        const bool isNewTarget = id && knownIds.insert(*id).second;
        const auto identity = isNewTarget ? NetworkIdentity::Find(*id) : nullptr;
        if (!identity || !damage || !std::isfinite(*damage))
            continue;
        if (const auto health = identity->Get<Health>())
            apply(*health, *damage);
        else
            Log::Error("Target does not have health.\nTarget Name: " + identity->Object().Name());
    }
}
}

/// On the master: applies the hits of a shot that any machine has fired.
void WeaponBase::ProcessDamage(const ValueList& arguments)
{
    const ValueList& hits = OnlyArgument(arguments);
    const RemoteShotCheck shotCheck(*this, Caller());
    if (!shotCheck.TryAccept(RemoteShotCheck::Report::Hit))
        return;
    if (m_WeaponType == WeaponType::HealingWeapon) {
        ProcessHeal(hits);
        return;
    }
    const bool isCritical = IsCritical(hits);
    const float criticalFactor = isCritical ? 2.0f : 1.0f;    // the damage in the message doesn't include it
    const Vec2 muzzle = ShootPoint().Position();
    KillReport report;
    int passedTargets = 0;
    ForEachTarget(hits, [&](Health& health, float damage) {
        const bool isHit = !health.Dead() && shotCheck.CanHit(health);
        if (isHit) {
            const float allowedDamage = shotCheck.LimitAmount(damage);
            health.TakeDamage({.AttackerViewID = GetOwnerViewID(),
                               .SourceWeaponViewID = ViewId(),
                               .Damage = criticalFactor * allowedDamage,
                               .DamageType = GetDamageType(),
                               .SpecialDamageType = isCritical ? SpecialDamageType::Critical : SpecialDamageType::Generic,
                               .DamageGiverDistance = Distance(health.Object().Position(), muzzle),
                               .PiercedTargets = passedTargets});    // players take less damage from shots that have pierced others
            report.AddIfDead(health);
        }
        ++passedTargets;    // also counts a target that has died since the shot
    });
    if (IsOwnerAlly())    // the match doesn't count kills by enemies
        report.Raise(GetOwnerViewID(), ViewId(), m_WeaponType);
}

/// On the master: heals the targets of a healing weapon. The message contains hit points in place of damage.
void WeaponBase::ProcessHeal(const ValueList& message)
{
    const RemoteShotCheck shotCheck(*this, Caller());
    const auto healer = NetworkIdentity::Find(GetOwnerViewID());
    const bool isPlayer = healer && healer->Get<PlayerController>();
    const float maxOverHealShare = isPlayer ? PrivilegeBonusOf(healer->Owner(), PerkStat::OverHeal) : 0;
    ForEachTarget(message, [&](Health& health, float hitPoints) {
        if (!shotCheck.CanHit(health))
            return;
        const float allowedHitPoints = shotCheck.LimitAmount(hitPoints);
        HealAndRepair(health, GetOwnerViewID(), allowedHitPoints, HealthHealType::HealingWeapon, maxOverHealShare);
    });
}

/// Requests a projectile from the master. Its values are worked out here, because only the shooter's machine knows all bonuses.
/// The bonuses of `AddHeatDamage` and `ReplacePelletsBySlug` don't count for projectiles.
void WeaponBase::LaunchProjectile(const Shot& shot, Vec2 from, Vec2 direction)
{
    const auto special = shot.IsCritical ? SpecialDamageType::Critical : SpecialDamageType::Generic;
    Send("LaunchProjectileInternal", To::Master, from, direction, GetDamage() * m_DamageMultiplier, GetStoppingPower(), GetRange(),
         GetPenetrationCount(), GetPenetrationDamageFallOff(), GetPenetrationDamageBonus(), special, GetBurningDamage());
}

/// On the master: creates and launches a projectile that any machine has requested.
void WeaponBase::LaunchProjectileInternal(Vec2 from, Vec2 direction, float damage, int stoppingPower, float range, int penetrationCount,
                                          float fallOff, float bonus, SpecialDamageType special, float burningDamage)
{
    const RemoteShotCheck shotCheck(*this, Caller());
    Quota* projectileQuota = shotCheck.ProjectileQuota();    // null for requests of this machine
    if (projectileQuota) {
        const bool isPossible = IsInReach(Caller(), from) && !projectileQuota->IsFull();
        if (!isPossible || !shotCheck.TryAccept(RemoteShotCheck::Report::Launch))
            return;
    }
    ProjectileData data;
    data.AttackerViewID = GetOwnerViewID();
    data.SourceWeapon = *this;
    data.OwnerTeam = IsOwnerAlly() ? UnitTeam::Ally : UnitTeam::Enemy;
    data.OwnedByPlayer = IsOwnedByLocalPlayer();
    data.Damage = shotCheck.LimitAmount(damage);
    data.DamageType = IsAttached(Kind::AmmoFlame) ? DamageType::Flame : m_DamageType;
    data.SpecialDamageType = special;
    data.StoppingPower = stoppingPower;
    data.Range = range;
    data.PenetrationCount = penetrationCount;
    data.PenetrationDamageFallOff = std::clamp(fallOff, -1.0f, 1.0f);
    data.PenetrationDamageBonus = std::clamp(bonus, -1.0f, MaxPenetrationBonus);
    data.HitMask = ShootingMask();
    data.ExplosionRadius = GetExplosionRadius();
    data.BurningDamage = std::clamp(burningDamage, 0.0f, DamageGiver::MaxBurningDamage);
    if (m_WeaponType == WeaponType::FlameWeapon)
        data.FlameRadius = FlameProjectile::WeaponFlameRadius;

    const auto nameIndex = static_cast<size_t>(m_ProjectileType);
    if (nameIndex >= std::size(ProjectileNames))
        throw Error("Invalid ProjectileType: " + EnumName(m_ProjectileType));
    const Turn rotation{direction.x < 0 ? 180.0f : 0};
    auto& object = NetworkObjects::Create(ProjectileNames[nameIndex], from, rotation);
    if (projectileQuota)
        projectileQuota->Add(object.Get<NetworkIdentity>()->Id());
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    object.SetLayer(heals ? WeaponMask::GetHealingProjectileLayerByTeam(data.OwnerTeam)
                          : WeaponMask::GetProjectileLayerByTeam(data.OwnerTeam));
    // A healing projectile collides with allies, but must not hit its shooter.
    auto* shooter = OwnerController();
    if (heals && shooter) {
        for (const auto& collider : shooter->Colliders())
            collider->SetCollisionWith(*object.Get<Collider>(), false);
    }
    object.Get<Projectile>()->Launch(data, direction.Normalized() * m_ProjectileLaunchPower);
}

/// On the shooter's machine: the master reports that a projectile of this weapon has hit. The shooter may have dropped the weapon since.
/// `countsForRecord`: whether the damage can be the player's best.
void WeaponBase::HandleProjectileHit(Vec2 targetPosition, float damage, bool countsForRecord)
{
    if (countsForRecord)
        InGameManager::UpdateBestDamage(*this, RemoteShotCheck(*this, Caller()).LimitAmount(damage));
    m_OnHitOnce.Raise(*this, targetPosition);    // several times a shot if the projectile hits several targets
}

/// Runs on all machines: shows a shot and plays its sound.
void WeaponBase::HandleShot()
{
    const bool isSilenced = m_IntegratedSuppressor || IsAttached(Kind::Silencer);
    if (!isSilenced)
        AlertGuards();
    m_Effects->ShowShot();
}

/// Lets the guards hear a shot. Only the master controls guards, so other machines do nothing.
void WeaponBase::AlertGuards() const
{
    if (IsMaster() && Owner())
        InGameEnvironmentManager::Instance().OnGunShotResonated().Raise(*Owner());
}

/// Runs on all machines: shows the explosion of a round of explosive ammo.
void WeaponBase::CreateExplosiveAmmoExplosion(Vec2 position)
{
    // Another machine could report any explosion, also one that this weapon can't have caused.
    const RemoteShotCheck shotCheck(*this, Caller());
    if (!FiresExplosiveAmmo(*this) || !shotCheck.IsInRange(position) || !shotCheck.TryAccept(RemoteShotCheck::Report::Explosion))
        return;
    AlertGuards();
    VFXGenerator::Instance().CreateExplosion(position);
}
}
