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

// The fuse, and the kind.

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

void ThrowingGrenade::SetGrenadeTypeInternal(int16_t grenade)
{
    const auto* item = FindItem(static_cast<Equipment>(grenade));
    if (!item || item->Kind != ItemKind::Grenade)
        throw Error("Invalid Grenade Type: " + EnumName(static_cast<Equipment>(grenade)));
    m_GrenadeType = item->Value;
    const std::string picture = InHandDrawingName(*item);
    Get<Sprite>()->SetPicture(Drawing::Exists(picture) ? Drawing(picture) : Drawing());    // nobody throws a blast
    OnGrenadeType();
}

// A blast.

void ThrowingExplosiveGrenade::OnGrenadeType()
{
    m_WeaponType = m_GrenadeType == Equipment::Grenade_ReactiveArmor ? WeaponType::ReactiveArmor
                   : m_GrenadeType == Equipment::Grenade_Offensive   ? WeaponType::OffensiveGrenade
                                                                     : WeaponType::HandGrenade;
}

void ThrowingExplosiveGrenade::Burst(Vec2 center)
{
    const bool throwsOffBalance = m_WeaponType == WeaponType::OffensiveGrenade && IsThrowerPrivileged(PerkType::Grenadier);
    Blast blast = m_Blast;
    blast.ObstacleBonus = BunkerBusterBonus(blast.AttackerViewID);
    KillReport report;
    for (const auto& target : blast.Hurt(center)) {
        report.AddIfDead(*target);
        const auto stumbler = throwsOffBalance && target->Alive() ? target->GetRootHealth().Get<IStumbler>() : nullptr;
        if (stumbler)
            stumbler->Stumble();
    }
    report.Raise(m_Blast.AttackerViewID, 0, m_WeaponType);
}

void ThrowingExplosiveGrenade::ExplodeVFX(Vec2 position)
{
    Resound(position);
    VFXGenerator::Instance().CreateExplosion(position);
}

// Fire.

namespace {
struct FlameKind {
    Equipment Grenade;
    float Fuse;    // seconds
    bool DetonatesOnImpact;
    float GroundedFireDamage, GroundedFireRadius;    // of each flame; 0: the ground doesn't burn
    const char* Effect;
    const char* Sounds;
};
constexpr float UntilImpact = 1000, GroundedFireSeconds = 8, FlameEffectSeconds = 13;
constexpr FlameKind FlameKinds[] = {
    {Equipment::Grenade_MolotovCocktail, UntilImpact, true, GrenadeMolotovCocktailGroundedFireDamage,
     GrenadeMolotovCocktailGroundedFireRadius, "FlameExplosion", "GlassBreakSound"},
    {Equipment::Grenade_Incendiary, 1, false, GrenadeIncendiaryGroundedFireDamage, GrenadeIncendiaryGroundedFireRadius, "FlameExplosion",
     "ExplosionSounds"},
    {Equipment::Grenade_InfernoExplosion, UntilImpact, false, 0, 0, "InfernoExplosion", "ExplosionSounds"},
};

const FlameKind& FlameKindOf(Equipment grenade)
{
    const auto* kind = std::find_if(std::begin(FlameKinds), std::end(FlameKinds), [&](const auto& row) { return row.Grenade == grenade; });
    if (kind == std::end(FlameKinds))
        throw Error("Invalid Grenade Type: " + EnumName(grenade));
    return *kind;
}
}

/// The fuse that was lit when it was made is that of any kind.
void ThrowingFlameGrenade::OnGrenadeType()
{
    m_AutoDestroy = FlameKindOf(m_GrenadeType).Fuse;
    ActivateExplosive();
}

void ThrowingFlameGrenade::OnCollisionEnter(const Contact&)
{
    if (m_GrenadeType != Equipment::None && FlameKindOf(m_GrenadeType).DetonatesOnImpact)
        Explode();
}

void ThrowingFlameGrenade::Burst(Vec2 center)
{
    Blast blast = m_Blast;
    blast.DamageType = DamageType::Flame;
    KillReport report;
    for (const auto& target : blast.Hurt(center)) {
        report.AddIfDead(*target);
        if (const auto burning = target->Alive() ? target->Burning() : nullptr) {
            CharacterCondition::BurningOption option;
            option.AttackerViewID = m_Blast.AttackerViewID;
            option.OwnedByPlayer = m_Blast.AttackerViewID != 0;
            option.Damage = m_BurningDamage;
            burning->Activate(option);
        }
    }
    report.Raise(m_Blast.AttackerViewID, 0, WeaponType::HandGrenade);
    if (FlameKindOf(m_GrenadeType).GroundedFireDamage > 0)
        LightGround(center);
}

void ThrowingFlameGrenade::LightGround(Vec2 center) const
{
    const auto& kind = FlameKindOf(m_GrenadeType);
    auto& pool = InGamePoolManager::Instance();
    auto& fire = *pool.Get("GroundedFire", center).Get<GroundedFire>();
    fire.m_Flame.AttackerViewID = m_Blast.AttackerViewID;
    fire.m_Flame.OwnedByPlayer = m_Blast.AttackerViewID != 0;
    fire.m_Flame.Damage = kind.GroundedFireDamage;
    fire.m_Flame.BurningDamage = m_BurningDamage;
    fire.m_Flame.FlameRadius = kind.GroundedFireRadius;
    fire.m_Flame.HitMask = m_Blast.HitMask;
    pool.Return(fire.Object(), GroundedFireSeconds);
}

void ThrowingFlameGrenade::ExplodeVFX(Vec2 position)
{
    const auto& kind = FlameKindOf(m_GrenadeType);
    Shake(position);
    ShowEffect(kind.Effect, position, FlameEffectSeconds, PickSound(kind.Sounds));
}

// A flash.

namespace {
constexpr float ShortestStun = 0.5f;                                // at the rim, seconds
constexpr float BlindingDistance = 12;                              // units from the camera
constexpr float LongestBlindness = 3, ShortestBlindness = 0.25f;    // seconds
constexpr double BetweenFlashes = 20;                               // seconds, in a room
}

void ThrowingStunGrenade::Burst(Vec2 center)
{
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_Blast.Radius, m_Blast.HitMask, false)) {
        const auto stunnable = target->m_HealthType == HealthType::Organic ? target->Get<AI::IStunnable>() : nullptr;
        if (stunnable)
            stunnable->Stun(Utils::Remap(Distance(target->Object().Position(), center), 0, m_Blast.Radius, m_StunTime, ShortestStun));
    }
}

void ShowFlash(Vec2 position)
{
    constexpr float EffectSeconds = 2;
    Explosive::ShowEffect("FlashbangExplosion", position, EffectSeconds, PickSound("StunExplosionSounds"));
}

void ThrowingStunGrenade::ExplodeVFX(Vec2 position)
{
    ShowFlash(position);
    const float distance = Distance(PlayerCameraController::Instance().Object().Position(), position);
    if (distance > BlindingDistance || !InGameUIManager::HasInstance())
        return;
    static RateLimiter flashes;    // or one friend could blind all others for a whole match
    if (!Multiplayer::MultiplayerManager::IsMultiplayer() || flashes.TryAcquire(BetweenFlashes))
        InGameUIManager::Instance().Effects().PlayStunEffect(
            Utils::Remap(distance, 0, BlindingDistance, LongestBlindness, ShortestBlindness));
}

// A cure.

void ThrowingHealingGrenade::Burst(Vec2 center)
{
    const auto thrower = NetworkIdentity::Find(m_Blast.AttackerViewID);
    const float overHeal = thrower ? PrivilegeOf(thrower->Owner(), PerkStat::OverHeal) : 0;
    for (const auto& target : HitDetector::GetExplosionTargets(center, m_Blast.Radius, m_Blast.HitMask, false))
        HealAndRepair(*target, m_Blast.AttackerViewID, m_Blast.Damage, HealthHealType::HealingWeapon, overHeal);
}

void ThrowingHealingGrenade::ExplodeVFX(Vec2 position)
{
    constexpr float EffectSeconds = 2;
    ShowEffect("HealExplosion", position, EffectSeconds, PickSound("GasBlastSound"));
}
}
