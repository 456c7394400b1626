// From the trigger to the damage: the locks between shots, the rays, who is hurt how much, and what the master makes of it.

#include "engine/core/random.h"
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
#include "game/weapons/friends_shot.h"
#include "game/weapons/projectile.h"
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
constexpr float EmptyClickSeconds = 0.5f;    // until the next click, and until a reload begins by itself
constexpr float InterruptedReloadSeconds = 0.5f;
constexpr float TracerLength = 20;              // units, where nothing was hit
constexpr float ExplosiveRoundRadius = 7.5f;    // units
constexpr float MostPenetrationBonus = 10;      // shares that a friend's machine may say of his projectiles

constexpr const char* ProjectileNames[] = {"ProjectileGrenade", "ProjectileRocket", "ProjectileFlame", "ProjectileHealingGrenade"};

bool FiresExplosives(const WeaponBase& weapon)
{
    return weapon.IsAttached(Kind::AmmoExplosive) || weapon.IsAttached(Kind::AmmoRifleExplosive);
}

/// Where a blow lands. With arms as long as himself a giant would miss whoever stands at his feet.
Vec2 Reach(const BaseCharacterController* owner, Vec2 hand)
{
    if (!owner)
        return hand;
    const Vec2 feet = owner->Object().Position();
    return feet + (hand - feet) / owner->Object().Scale().y;
}

/// Where a shot's ray begins: at the muzzle. Whoever stands so close that a soldier's barrel reaches past him would never be met, so
/// for him it begins just before his body.
Vec2 StartOfShot(const BaseCharacterController* owner, Vec2 muzzle, Vec2 direction, uint32_t mask)
{
    if (!dynamic_cast<const HumanoidBaseController*>(owner))
        return muzzle;
    const Vec2 barrel = direction.Normalized() * std::abs(muzzle.x - owner->Object().Position().x);
    static const uint32_t people = Layers::Mask({"Player", "Ally", "Enemy"});
    const uint32_t others = mask & people & ~(1u << owner->Object().Layer());
    const auto met = Physics::Ray(muzzle - barrel, direction, barrel.Length(), others);
    constexpr float gap = 0.01f;    // units
    return met ? met->Point - direction.Normalized() * gap : muzzle;
}
}

/// The damage that one pull of the trigger adds up to, by target, in the order of the first hits.
struct WeaponBase::Shot {
    struct Target {
        Ref<Health> Whom;
        float Damage;
    };

    bool IsCritical = false;
    float Damage = 0, Spread = 0, Range = 0, FallOff = 0, Bonus = 0;
    int Penetration = 0, Pellets = 1;
    std::vector<Target> Targets;
    std::vector<Vec2> Blood;        // where those who bleed were first hit
    std::optional<Vec2> LastHit;    // of the current ray

    /// Returns whether the target is new.
    bool Add(const Ref<Health>& whom, float damage)
    {
        const auto known = std::find_if(Targets.begin(), Targets.end(), [&](const Target& target) { return target.Whom == whom; });
        if (known == Targets.end()) {
            Targets.push_back({whom, damage});
            return true;
        }
        known->Damage += damage;
        return false;
    }
};

bool WeaponBase::Lock::Advance(float seconds)
{
    if (!IsSet) {
        Time = End;
        return false;
    }
    Time += seconds;
    if (Time < End)
        return false;
    IsSet = false;
    return true;
}

void WeaponBase::ResetFireLock() { m_FireLock.IsSet = m_SwapFireLock.IsSet = false; }

void WeaponBase::EndShotPause()
{
    m_FireLock.IsSet = m_BurstFireLock.IsSet = false;
    m_BurstFired = 0;
}

void WeaponBase::PreventInstantFire(float seconds)
{
    m_FireLock.Set(seconds);
    if (!m_SwapFireLock.IsSet)
        return;
    m_SwapFireLock.Set(GetFireRate());
    if (m_WeaponFireType == WeaponFireType::PumpAction)
        Send("PlayPump", To::All, false, true, true);
}

void WeaponBase::Fire()
{
    m_TryingFire = true;
    if (m_SwapFireLock.IsSet || m_FireLock.IsSet || m_BurstFireLock.IsSet)
        return;
    if (m_Reloading && m_WeaponReloadType == WeaponReloadType::Magazine)
        return;
    if (m_Reloading && m_CurrentAmmoInClip > 0) {    // a round is in: stop loading, and shoot with the next pull
        StopReload();
        m_FireLock.Set(InterruptedReloadSeconds);
        return;
    }
    if (m_ConsumeAmmo && m_CurrentAmmoInClip <= 0)
        return EmptyFire();
    if (m_ShakeCameraNearBy)
        PlayerCameraController::Instance().GunShake(Object().Position(), m_ShakeDistance, m_ShakeAmount);

    Shot shot;
    shot.IsCritical = RollCritical();
    shot.Damage = GetDamage();
    shot.Penetration = GetPenetrationCount();
    shot.Spread = GetAccuracy();
    shot.Range = GetRange();
    shot.FallOff = GetPenetrationDamageFallOff();
    shot.Bonus = GetPenetrationDamageBonus();
    shot.Pellets = RollPellets();
    if (const float step = Kit().OfPrivilege(PerkStat::HeatDamage); step > 0) {
        m_OverheatCount = std::min(m_OverheatCount + 1, static_cast<int>(std::lround(Kit().OfPrivilege(PerkStat::MostHeat) / step)));
        shot.Damage += shot.Damage * static_cast<float>(m_OverheatCount) * step;
    }
    if (IsAttached(Kind::AmmoSlug)) {    // all pellets in one
        shot.Damage *= static_cast<float>(std::exchange(shot.Pellets, 1));
        shot.Damage += shot.Damage * GetGadgetChange(WeaponStat::ShotDamage);
    }
    if (FiresExplosives(*this))
        FireExplosive(shot);
    else
        FirePellets(shot);
    Resolve(shot);

    if (m_ConsumeAmmo) {
        --m_CurrentAmmoInClip;
        SyncAmmo();
    }
    Send("PlayFireVFX", To::All);
    LockAfterShot();
    m_OnFire.Raise(*this);
}

void WeaponBase::EmptyFire()
{
    m_Effects->PlayHandling(m_EmptyFireSound);
    m_FireLock.Set(EmptyClickSeconds);
    CallLater(EmptyClickSeconds, [this] { Reload(); });
    m_OnEmptyFire.Raise(*this);
}

/// One roll for the whole shot, and only for the player at this machine.
bool WeaponBase::RollCritical() const
{
    const auto& kit = Kit();
    int chance = static_cast<int>(kit.Of(Skill::CriticalHit)) + kit.GearPoints(GearStat::CriticalHit);
    chance += kit.LevelOf(CharacterUpgradeType::CriticalHit) * CharacterUpgradeCriticalHitFactor;
    return chance >= 1 && Random::Int(0, 100) <= chance;    // of 0 to 99: a chance of 5 comes true 6 times in a hundred
}

/// What the frame made a shot wait too long counts for the next one: so a held trigger fires as fast on every screen.
void WeaponBase::LockAfterShot()
{
    const float late = std::max(m_FireLock.Excess(), m_BurstFireLock.Excess());
    if (m_WeaponFireType == WeaponFireType::Burst && m_BurstFired < m_BurstFireCount - 1) {
        m_BurstFireLock.Set(m_BurstFireRate, late);    // its end fires the next shot
        ++m_BurstFired;
        return;
    }
    const float rate = GetFireRate();
    m_FireLock.Set(rate, late);
    m_SwapFireLock.Set(rate, late);
    m_BurstFired = 0;
    m_BurstFireLock.IsSet = false;
}

/// Where a ray begins and where it goes, a little beside the barrel's line.
std::pair<Vec2, Vec2> WeaponBase::Aim(float spread) const
{
    const auto& from = ShootPoint();
    const Vec2 way = from.Right();
    return {from.Position(), {way.x + Random::Float(-spread, spread), way.y + Random::Float(-spread, spread)}};
}

void WeaponBase::FirePellets(Shot& shot)
{
    for (int pellet = 0; pellet < shot.Pellets; ++pellet) {
        shot.LastHit.reset();
        const auto [from, direction] = Aim(shot.Spread);
        if (m_WeaponHitDetectionType == WeaponHitDetectionType::Projectile) {
            LaunchProjectile(shot, from, direction);
        } else if (m_WeaponType == WeaponType::Melee) {
            for (const auto& target : HitDetector::GetExplosionTargets(Reach(OwnerController(), from), shot.Range, ShootingMask(), false))
                shot.Add(target, shot.Damage);
        } else {
            FireRay(shot, from, direction);
            m_Effects->CreateBulletTracer(from, shot.LastHit.value_or(from + direction.Normalized() * TracerLength));
        }
    }
}

void WeaponBase::FireRay(Shot& shot, Vec2 from, Vec2 direction)
{
    from = StartOfShot(OwnerController(), from, direction, ShootingMask());
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    if (shot.Penetration <= 0 && !heals) {
        if (const auto hit = Physics::Ray(from, direction, shot.Range, ShootingMask()))
            CheckHit(shot, *hit, shot.Damage, direction);
        return;
    }
    float damage = shot.Damage;
    std::vector<Ref<SceneObject>> passed;
    for (const auto& hit : Physics::RayAll(from, direction, shot.Range, ShootingMask())) {
        if (static_cast<int>(passed.size()) > std::max(shot.Penetration, 0))
            return;
        const bool isOwn = heals && OwnerController() && hit.Object == &OwnerController()->Object();    // a friend may stand in him
        if (isOwn || std::find(passed.begin(), passed.end(), hit.Object) != passed.end())
            continue;
        const auto character = hit.Object->Get<BaseCharacterController>();
        const bool isHumanoid = character && character->As<HumanoidBaseController>();
        if (heals && !isHumanoid && shot.Penetration > 0)
            continue;    // only soldiers are healed
        passed.push_back(hit.Object);
        if (!CheckHit(shot, hit, damage, direction))
            return;
        damage = DamageGiver::GetDamageBehind(1, damage, shot.Damage, shot.FallOff, shot.Bonus);
        const bool hasShield =
            character && character->As<PlayerController>() && PlayerPerk::Of(character->OwnerNumber()).perkType == PerkType::Shield;
        if (hit.Object->Layer() == Layers::Index("Obstacle") || (hasShield && !heals))
            return;
    }
}

/// Returns whether the shot has hurt somebody, and may go on behind him.
bool WeaponBase::CheckHit(Shot& shot, const RayHit& hit, float damage, Vec2 direction)
{
    const auto health = hit.Object->Get<Health>();
    if (!health) {
        shot.LastHit = hit.Point;    // a wall
        return false;
    }
    const auto* owner = OwnerController();
    if (!owner || &owner->Health() == health.Get())
        return false;
    if (shot.Add(health, damage) && health->m_BloodType == BloodType::Blood)
        shot.Blood.push_back(hit.Point);
    const auto humanoid = hit.Object->Get<HumanoidBaseController>();
    if (humanoid && m_WeaponType != WeaponType::HealingWeapon)    // what heals takes off no limb
        humanoid->OnBodyHit().Raise(*humanoid, *hit.Part, direction);
    shot.LastHit = hit.Point;
    return true;
}

void WeaponBase::FireExplosive(Shot& shot)
{
    const auto [from, direction] = Aim(shot.Spread);
    const Vec2 start = StartOfShot(OwnerController(), from, direction, ShootingMask());
    const auto hit = Physics::Ray(start, direction, shot.Range, ShootingMask());
    m_Effects->CreateBulletTracer(from, hit ? hit->Point : from + direction.Normalized() * TracerLength);
    if (!hit)
        return;
    Send("CreateExplosiveAmmoExplosion", To::All, hit->Point);
    const float total = static_cast<float>(shot.Pellets) * shot.Damage;
    const int most = std::max(shot.Penetration, 1);    // a blast hurts somebody, whatever the barrel
    int count = 0;
    for (const auto& target : HitDetector::GetExplosionTargets(hit->Point, ExplosiveRoundRadius, ShootingMask(), true)) {
        if (count >= most)
            return;
        const float distance = Distance(target->Object().Position(), hit->Point);
        const float damage = total * DamageGiver::GetExplosiveDamageDistanceFallOff(ExplosiveRoundRadius, distance);
        shot.Add(target, DamageGiver::GetDamageBehind(count, damage, total, shot.FallOff, shot.Bonus));
        ++count;
    }
}

/// Tells the master whom the shot has hurt, and everybody where blood flows.
void WeaponBase::Resolve(Shot& shot)
{
    ValueList message{shot.IsCritical, 0};
    int count = 0;
    Vec2 place;
    for (const auto& target : shot.Targets) {
        if (!target.Whom)
            continue;
        auto& health = *target.Whom;
        const float distance = Distance(Object().Position(), health.Object().Position());
        if (health.m_IgnoreDistance > 0 && distance >= health.m_IgnoreDistance)
            continue;
        const float damage = DamageTo(health, target.Damage, distance);
        if (IsOwnedByLocalPlayer() && health.m_HealthType == HealthType::Organic)
            InGameManager::UpdateBestDamage(*this, damage);
        if (IsOwnedByLocalPlayer() && health.m_HealthType == HealthType::Vehicle)
            DisplayNotices::Instance().ShowHint(LanguageManager::Data().game.bulletsScratchVehicles);
        m_OnHit.Raise(*this, damage);
        if (IsAttached(Kind::AmmoFlame))
            DamageGiver::GiveBurningDamage(GetOwnerViewID(), ViewId(), health, GetBurningDamage(), IsOwnedByLocalPlayer(),
                                           IsOwnerAlly() ? UnitTeam::Ally : UnitTeam::Enemy);
        if (m_WeaponType != WeaponType::HealingWeapon)
            DamageGiver::TryStumble(health, GetStoppingPower());
        message.push_back(health.ViewId());
        message.push_back(damage * m_DamageMultiplier);
        ++count;
        place = health.Object().Position();
    }
    if (count == 0)
        return;
    message[1] = count;
    Send("ProcessDamage", To::Master, message);
    if (!shot.Blood.empty())
        Send(m_WeaponType == WeaponType::HealingWeapon ? "CreateHealImpacts" : "CreateBloods", To::All, shot.Blood);
    m_OnHitOnce.Raise(*this, place);
}

namespace {
/// The targets of a hit message with what each takes, as far as they still exist. No shot hurts the same one twice.
template <class Use>
void ForEachTarget(const ValueList& message, Use use)
{
    const auto* count = message.size() > 1 ? message[1].If<int32_t>() : nullptr;
    if (!count || *count < 1 || message.size() != 2 + 2 * static_cast<size_t>(*count)) {
        Log::Warning("Invalid Process Damage Detected. DataLength is zero.");
        return;
    }
    std::set<int32_t> named;
    for (size_t i = 2; i < message.size(); i += 2) {
        const auto* id = message[i].If<int32_t>();
        const auto* amount = message[i + 1].If<float>();
        const auto identity = id && named.insert(*id).second ? NetworkIdentity::Find(*id) : nullptr;
        if (!identity || !amount || !std::isfinite(*amount))
            continue;
        if (const auto health = identity->Get<Health>())
            use(*health, *amount);
        else
            Log::Error("Target does not have health.\nTarget Name: " + identity->Object().Name());
    }
}

}

void WeaponBase::ProcessDamage(const ValueList& message)
{
    // Sent as one list, it arrives as the only argument.
    const auto* inner = message.size() == 1 ? message[0].If<ValueList>() : nullptr;
    const ValueList& hits = inner ? *inner : message;
    const FriendsShot said(*this, Caller());
    if (!said.TakeTime(FriendsShot::News::Hit))
        return;
    if (m_WeaponType == WeaponType::HealingWeapon)
        return ProcessHeal(hits);
    const bool isCritical = !hits.empty() && hits[0].If<bool>() && hits[0].As<bool>();
    const Vec2 from = ShootPoint().Position();
    KillReport report;
    int passed = 0;
    ForEachTarget(hits, [&](Health& health, float damage) {
        const int before = passed++;
        if (health.Dead() || !said.CanHit(health))
            return;
        damage = said.Believed(damage);
        health.TakeDamage({.AttackerViewID = GetOwnerViewID(),
                           .SourceWeaponViewID = ViewId(),
                           .Damage = isCritical ? 2 * damage : damage,
                           .DamageType = GetDamageType(),
                           .SpecialDamageType = isCritical ? SpecialDamageType::Critical : SpecialDamageType::Generic,
                           .DamageGiverDistance = Distance(health.Object().Position(), from),
                           .Passed = before});
        report.AddIfDead(health);
    });
    if (IsOwnerAlly())
        report.Raise(GetOwnerViewID(), ViewId(), m_WeaponType);
}

void WeaponBase::ProcessHeal(const ValueList& message)
{
    const FriendsShot said(*this, Caller());
    const auto healer = NetworkIdentity::Find(GetOwnerViewID());
    const float overHeal = healer && healer->Get<PlayerController>() ? PrivilegeOf(healer->Owner(), PerkStat::OverHeal) : 0;
    ForEachTarget(message, [&](Health& health, float amount) {
        if (said.CanHit(health))
            HealAndRepair(health, GetOwnerViewID(), said.Believed(amount), HealthHealType::HealingWeapon, overHeal);
    });
}

/// Only the master makes projectiles; what they are worth the shooter's machine has worked out.
void WeaponBase::LaunchProjectile(const Shot& shot, Vec2 from, Vec2 direction)
{
    const auto special = shot.IsCritical ? SpecialDamageType::Critical : SpecialDamageType::Generic;
    Send("LaunchProjectileInternal", To::Master, from, direction, GetDamage() * m_DamageMultiplier, GetStoppingPower(), GetRange(),
         GetPenetrationCount(), GetPenetrationDamageFallOff(), GetPenetrationDamageBonus(), special, GetBurningDamage());
}

void WeaponBase::LaunchProjectileInternal(Vec2 from, Vec2 direction, float damage, int stoppingPower, float range, int penetrationCount,
                                          float fallOff, float bonus, SpecialDamageType special, float burningDamage)
{
    const FriendsShot said(*this, Caller());
    Quota* launched = said.InTheAir();
    if (launched && (!IsInReach(Caller(), from) || launched->IsFull() || !said.TakeTime(FriendsShot::News::Launch)))
        return;
    const auto* owner = OwnerController();
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    ProjectileData data;
    data.AttackerViewID = GetOwnerViewID();
    data.SourceWeapon = *this;
    data.OwnerTeam = IsOwnerAlly() ? UnitTeam::Ally : UnitTeam::Enemy;
    data.OwnedByPlayer = IsOwnedByLocalPlayer();
    data.Damage = said.Believed(damage);
    data.DamageType = IsAttached(Kind::AmmoFlame) ? DamageType::Flame : m_DamageType;
    data.SpecialDamageType = special;
    data.StoppingPower = stoppingPower;
    data.Range = range;
    data.PenetrationCount = penetrationCount;
    data.PenetrationDamageFallOff = std::clamp(fallOff, -1.0f, 1.0f);
    data.PenetrationDamageBonus = std::clamp(bonus, -1.0f, MostPenetrationBonus);
    data.HitMask = ShootingMask();
    data.ExplosionRadius = GetExplosionRadius();
    data.BurningDamage = std::clamp(burningDamage, 0.0f, DamageGiver::WorstBurning);
    if (m_WeaponType == WeaponType::FlameWeapon)
        data.FlameRadius = FlameProjectile::WeaponFlameRadius;

    const auto name = static_cast<size_t>(m_ProjectileType);
    if (name >= std::size(ProjectileNames))
        throw Error("Invalid ProjectileType: " + EnumName(m_ProjectileType));
    auto& object = NetworkObjects::Create(ProjectileNames[name], from, Turn{direction.x < 0 ? 180.0f : 0});
    if (launched)
        launched->Add(object.Get<NetworkIdentity>()->Id());
    object.SetLayer(heals ? WeaponMask::GetHealingProjectileLayerByTeam(data.OwnerTeam)
                          : WeaponMask::GetProjectileLayerByTeam(data.OwnerTeam));
    if (heals && owner) {
        for (const auto& collider : const_cast<BaseCharacterController*>(owner)->Colliders())
            collider->SetCollision(*object.Get<Collider>(), false);
    }
    object.Get<Projectile>()->Launch(data, direction.Normalized() * m_ProjectileLaunchPower);
}

/// On the machine of whoever fired it, though he may have dropped it since. `counts`: it can be a player's best shot.
void WeaponBase::HearOfHit(Vec2 place, float damage, bool counts)
{
    if (counts)
        InGameManager::UpdateBestDamage(*this, FriendsShot(*this, Caller()).Believed(damage));
    m_OnHitOnce.Raise(*this, place);
}

/// Everybody sees it, and on the master the guards hear it.
void WeaponBase::HandleShot()
{
    if (!m_IntegratedSuppressor && !IsAttached(Kind::Silencer))
        Resound();
    m_Effects->ShowShot();
}

void WeaponBase::Resound() const
{
    if (IsMaster() && Owner())
        InGameEnvironmentManager::Instance().OnGunShotResonated().Raise(*Owner());
}

void WeaponBase::CreateExplosiveAmmoExplosion(Vec2 position)
{
    const FriendsShot said(*this, Caller());
    if (!FiresExplosives(*this) || !said.Reaches(position) || !said.TakeTime(FriendsShot::News::Blast))
        return;
    Resound();
    VFXGenerator::Instance().CreateExplosion(position);
}
}
