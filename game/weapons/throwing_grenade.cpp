#include "game/weapons/throwing_grenade.h"

#include "engine/core/enum_name.h"
#include "engine/drawing/sprite.h"
#include "engine/sound/sound_set.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/burning.h"
#include "game/characters/healing.h"
#include "game/characters/hit_detector.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_interfaces.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/rate_limiter.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_kit.h"
#include "game/scenery/grounded_fire.h"
#include "game/weapons/damage_giver.h"

namespace Korvane::Weapon {
using namespace GameSettings;

namespace {
constexpr int NoWeapon = 0;    // in reports of kills, in place of a weapon's view id
}

void ThrowingGrenade::OnCreate()
{
    Explosive::OnCreate();
    Receive("SetGrenadeTypeInternal", &ThrowingGrenade::SetGrenadeTypeInternal, From::Master);
}

void ThrowingGrenade::OnEnable()
{
    Explosive::OnEnable();
    ActivateExplosive();
}

void ThrowingGrenade::ActivateExplosive()
{
    m_CoActivateExplosive.Stop();
    if (IsMaster())
        m_CoActivateExplosive = Start(CoBurnFuse());
}

Routine ThrowingGrenade::CoBurnFuse()
{
    co_await Seconds(m_AutoDestroy);
    Explode();
}

/// Runs on all machines: sets the kind of the grenade and its picture. Throws an `Error` if the item isn't a grenade.
void ThrowingGrenade::SetGrenadeTypeInternal(int16_t grenade)
{
    const auto type = static_cast<Equipment>(grenade);    // sent as a number
    const auto* item = FindItem(type);
    if (!item || item->Kind != ItemKind::Grenade)
        throw Error("Invalid Grenade Type: " + EnumName(type));
    m_GrenadeType = type;
    const std::string picture = InHandDrawingName(*item);
    const bool hasPicture = Drawing::Exists(picture);    // false for a "grenade" that explodes as soon as it is created
    Get<Sprite>()->SetPicture(hasPicture ? Drawing(picture) : Drawing());
    OnGrenadeTypeSet();
}

void ThrowingExplosiveGrenade::OnGrenadeTypeSet()
{
    switch (m_GrenadeType) {
    case Equipment::Grenade_ReactiveArmor: m_WeaponType = WeaponType::ReactiveArmor; break;
    case Equipment::Grenade_Offensive: m_WeaponType = WeaponType::OffensiveGrenade; break;
    default: m_WeaponType = WeaponType::HandGrenade; break;
    }
}

/// Damages all targets in the radius. If the thrower has the grenadier's privilege, offensive grenades also make the survivors stumble.
void ThrowingExplosiveGrenade::AffectTargets(Vec2 center)
{
    const bool makesTargetsStumble = m_WeaponType == WeaponType::OffensiveGrenade && IsThrowerPrivileged(PerkType::Grenadier);
    Blast blast = m_Blast;
    blast.ObstacleBonus = BunkerBusterBonus(blast.AttackerViewID);
    const auto damagedTargets = blast.DamageTargets(center);
    KillReport report;
    for (const auto& target : damagedTargets) {
        report.AddIfDead(*target);
        if (!makesTargetsStumble || target->Dead())
            continue;
        if (const auto stumbler = target->GetRootHealth().Get<IStumbler>())
            stumbler->Stumble();
    }
    report.Raise(m_Blast.AttackerViewID, NoWeapon, m_WeaponType);
}

void ThrowingExplosiveGrenade::ExplodeVFX(Vec2 position)
{
    ShakeAndAlertGuards(position);
    VFXGenerator::Instance().CreateExplosion(position);
}

namespace {
constexpr float NoFuse = 1000;    // seconds; the grenade explodes long before, on impact or as soon as it is created
constexpr float GroundedFireSeconds = 8;
constexpr float FlameEffectSeconds = 13;

/// What distinguishes the kinds of flame grenades.
struct FlameKind {
    Equipment Grenade;
    const char* Effect;    // name of the effect's pool
    const char* Sounds;    // name of the sound set
    float Fuse = NoFuse;
    bool DetonatesOnImpact = false;
    float GroundedFireDamage = 0;    // of the fire on the ground; 0: the ground doesn't burn
    float GroundedFireRadius = 0;    // units
};
constexpr FlameKind FlameKinds[] = {
    {.Grenade = Equipment::Grenade_MolotovCocktail,
     .Effect = "FlameExplosion",
     .Sounds = "GlassBreakSound",
     .DetonatesOnImpact = true,
     .GroundedFireDamage = GrenadeMolotovCocktailGroundedFireDamage,
     .GroundedFireRadius = GrenadeMolotovCocktailGroundedFireRadius},
    {.Grenade = Equipment::Grenade_Incendiary,
     .Effect = "FlameExplosion",
     .Sounds = "ExplosionSounds",
     .Fuse = 1,
     .GroundedFireDamage = GrenadeIncendiaryGroundedFireDamage,
     .GroundedFireRadius = GrenadeIncendiaryGroundedFireRadius},
    {.Grenade = Equipment::Grenade_InfernoExplosion, .Effect = "InfernoExplosion", .Sounds = "ExplosionSounds"},
};

const FlameKind& FlameKindOf(Equipment grenade)
{
    const auto* kind = std::ranges::find(FlameKinds, grenade, &FlameKind::Grenade);
    if (kind == std::end(FlameKinds))
        throw Error("Invalid Grenade Type: " + EnumName(grenade));
    return *kind;
}
}

void ThrowingFlameGrenade::OnGrenadeTypeSet()
{
    m_AutoDestroy = FlameKindOf(m_GrenadeType).Fuse;
    ActivateExplosive();    // replaces the fuse that `OnEnable` has started
}

void ThrowingFlameGrenade::OnCollisionEnter(const Contact&)
{
    if (m_GrenadeType != Equipment::None && FlameKindOf(m_GrenadeType).DetonatesOnImpact)
        Explode();
}

/// Damages all targets in the radius and sets the survivors on fire. Some kinds of grenades also set the ground on fire.
void ThrowingFlameGrenade::AffectTargets(Vec2 center)
{
    m_Blast.DamageType = DamageType::Flame;
    const auto damagedTargets = m_Blast.DamageTargets(center);
    KillReport report;
    for (const auto& target : damagedTargets) {
        report.AddIfDead(*target);
        const auto burning = target->Burning();    // null on objects that can't burn
        if (!burning || target->Dead())
            continue;
        CharacterCondition::BurningOption option;
        option.AttackerViewID = m_Blast.AttackerViewID;
        option.OwnedByPlayer = IsThrownByPlayer();
        option.Damage = m_BurningDamage;    // for each second
        burning->Activate(option);
    }
    report.Raise(m_Blast.AttackerViewID, NoWeapon, WeaponType::HandGrenade);    // there is no weapon type for flame grenades
    if (FlameKindOf(m_GrenadeType).GroundedFireDamage > 0)
        SetGroundOnFire(center);
}

/// Runs on the master. The `GroundedFire` is invisible and only exists there, but the flames that it creates appear on all machines.
void ThrowingFlameGrenade::SetGroundOnFire(Vec2 center) const
{
    const auto& kind = FlameKindOf(m_GrenadeType);
    auto& pool = InGamePoolManager::Instance();
    auto& fire = *pool.Get("GroundedFire", center).Get<GroundedFire>();
    fire.m_Flame.AttackerViewID = m_Blast.AttackerViewID;
    fire.m_Flame.OwnerTeam = UnitTeam::Ally;    // enemies have no flame grenades
    fire.m_Flame.OwnedByPlayer = IsThrownByPlayer();
    fire.m_Flame.Damage = kind.GroundedFireDamage;    // when a flame touches the target
    fire.m_Flame.BurningDamage = m_BurningDamage;     // for each second that the target then burns
    fire.m_Flame.FlameRadius = kind.GroundedFireRadius;
    fire.m_Flame.HitMask = m_Blast.HitMask;
    pool.Return(fire.Object(), GroundedFireSeconds);    // removes the fire after this time
}

void ThrowingFlameGrenade::ExplodeVFX(Vec2 position)
{
    const auto& kind = FlameKindOf(m_GrenadeType);
    ShakeCamera(position);
    ShowEffect(kind.Effect, position, FlameEffectSeconds, PickSound(kind.Sounds));
}

namespace {
constexpr float MinStunSeconds = 0.5f;    // at the edge of the explosion
constexpr float BlindingDistance = 12;    // units; a flash farther from the camera doesn't blind the local player
constexpr float MaxBlindSeconds = 3;      // for the local player, at the center of the explosion
constexpr float MinBlindSeconds = 0.25f;
constexpr double MinFlashInterval = 20;    // seconds between two flashes that blind the local player, in rooms with other players
}

/// Stuns soldiers: for `m_StunTime` at the center, for a shorter time farther away.
void ThrowingStunGrenade::AffectTargets(Vec2 center)
{
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_Blast.Radius, m_Blast.HitMask, HitDetector::Order::Any)) {
        const auto stunnable = target->m_HealthType == HealthType::Organic ? target->Get<AI::IStunnable>() : nullptr;
        if (!stunnable)
            continue;
        const float distance = Distance(target->Object().Position(), center);
        stunnable->Stun(Utils::Remap(distance, 0, m_Blast.Radius, m_StunTime, MinStunSeconds));
    }
}

void ShowFlash(Vec2 position)
{
    constexpr float effectSeconds = 2;
    Explosive::ShowEffect("FlashbangExplosion", position, effectSeconds, PickSound("StunExplosionSounds"));
}

/// Shows the flash, and blinds the local player if the camera is near.
void ThrowingStunGrenade::ExplodeVFX(Vec2 position)
{
    ShowFlash(position);
    const float distance = Distance(PlayerCameraController::Instance().Object().Position(), position);
    if (distance > BlindingDistance || !InGameUIManager::HasInstance())
        return;
    // Without a limit, another player could blind everybody for a whole match.
    static RateLimiter flashLimiter;
    const bool isBlinding = !Multiplayer::MultiplayerManager::IsMultiplayer() || flashLimiter.TryAcquire(MinFlashInterval);
    if (!isBlinding)
        return;
    const float seconds = Utils::Remap(distance, 0, BlindingDistance, MaxBlindSeconds, MinBlindSeconds);
    InGameUIManager::Instance().Effects().PlayStunEffect(seconds);
}

void ThrowingHealingGrenade::AffectTargets(Vec2 center)
{
    const auto thrower = NetworkIdentity::Find(m_Blast.AttackerViewID);
    const float maxOverHealShare = thrower ? PrivilegeBonusOf(thrower->Owner(), PerkStat::OverHeal) : 0;
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_Blast.Radius, m_Blast.HitMask, HitDetector::Order::Any))
        HealAndRepair(*target, m_Blast.AttackerViewID, m_Blast.Damage, HealthHealType::HealingWeapon, maxOverHealShare);
}

void ThrowingHealingGrenade::ExplodeVFX(Vec2 position)
{
    constexpr float effectSeconds = 2;
    ShowEffect("HealExplosion", position, effectSeconds, PickSound("GasBlastSound"));
}
}
