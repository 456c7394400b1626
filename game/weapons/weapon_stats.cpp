// What a weapon is worth at the moment: its raw values, and in a fixed order all that changes them. What its gadgets do stands
// in `gadget_table.cpp`, what a perk does in `perk_table.cpp`.

#include "engine/core/random.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/player_perk.h"
#include "game/equipment/equipment_rules.h"
#include "game/equipment/gadget_table.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"
#include "game/online/player_properties.h"
#include "game/online/properties.h"
#include "game/player/friends_kit.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

#include <algorithm>
#include <cmath>

namespace Korvane::Weapon {
using namespace GameSettings;
using Kind = WeaponAttachmentType;

namespace {
bool IsCrouchingStill()
{
    const auto player = PlayerController::Instance();
    return player && player->IsCrouchingStill();
}

bool IsStill()
{
    const auto player = PlayerController::Instance();
    return player && player->Movement() == 0;
}

/// What sits on the weapon changes this of it. A bipod helps only who crouches still, and is always in the way.
template <class Use>
void ForEachChange(const WeaponBase& weapon, WeaponStat stat, Use use)
{
    constexpr Kind bipods[] = {Kind::BipodLMG, Kind::BipodSniperRifle, Kind::BipodDMR};
    for (const auto& gadget : GadgetTable()) {
        if (!weapon.IsAttached(gadget.Kind))
            continue;
        const bool stands = stat == WeaponStat::ReloadTime || std::ranges::count(bipods, gadget.Kind) == 0 || IsCrouchingStill();
        for (const auto& effect : gadget.Effects) {
            if (effect.Stat == stat && stands)
                use(effect.Change);
        }
    }
}

float WithGadgets(const WeaponBase& weapon, WeaponStat stat, float value)
{
    ForEachChange(weapon, stat, [&](float change) { value += value * change; });
    return value;
}

/// Computer-controlled holders shoot as the difficulty lets them, unless they belong to the player.
bool IsByDifficulty(const WeaponBase& weapon)
{
    const auto* owner = weapon.OwnerController();
    return !owner || owner->m_AdjustWeaponHandlingByDifficulty;
}

/// What a friend has had done to his weapon, as a share of its own value. He has published it for those that he has chosen.
float FriendsUpgrade(const WeaponBase& weapon, WeaponUpgradeType type)
{
    const auto friends = RoomClient::Main().FindPlayer(weapon.OwnerController()->OwnerNumber());
    if (!friends || !PlayerKit::Own().HasMerits())
        return 0;
    for (const char* place : {"PrimaryWeapon", "SecondaryWeapon"}) {
        if (Multiplayer::ReadProperty<Equipment>(friends->Properties, place) != weapon.m_EquipmentType)
            continue;
        for (const auto& [upgrade, level] : Multiplayer::WeaponUpgradesOf(*friends, place)) {
            if (upgrade == type)
                return GetUpgradeRatio(type) * static_cast<float>(std::clamp(level, 0, MaxWeaponUpgradeLevel));
        }
    }
    return 0;
}

/// What becomes of their values where the match is easy or normal.
float Handicap(float easy, float normal)
{
    switch (GlobalData::Difficulty) {
    case Difficulty::Easy: return easy;
    case Difficulty::Normal: return normal;
    default: return 1;
    }
}
}

float WeaponBase::GetGadgetChange(WeaponStat stat) const
{
    float sum = 0;
    ForEachChange(*this, stat, [&](float change) { sum += change; });
    return sum;
}

/// Of the types that the shop lists for his perk, or made one by what sits on it.
bool WeaponBase::IsPerkWeapon() const
{
    const auto perk = PlayerKit::Own().Perk.perkType;
    const bool flame = IsAttached(Kind::AmmoFlame);
    const bool fits =
        perk == PerkType::Specialist || perk == PerkType::Corpsman || (perk == PerkType::Pyromaniac && flame) ||
        (perk == PerkType::Demolition && !flame && (IsAttached(Kind::AmmoExplosive) || IsAttached(Kind::AmmoRifleExplosive))) ||
        (perk == PerkType::Infiltrator && (m_IntegratedSuppressor || IsAttached(Kind::Silencer))) ||
        (perk == PerkType::CQCSpecialist && m_WeaponHitDetectionType != WeaponHitDetectionType::Projectile);
    return fits || std::ranges::count(View::EquipmentRules::GetPerkWeaponTypes(perk), m_WeaponType) > 0;
}

float WeaponBase::GetDamage() const
{
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    const auto* owner = OwnerController();
    float damage = m_Damage;
    if (owner)
        damage += damage * owner->GetBoost(BoostType::Damage);

    if (!IsOwnedByLocalPlayer()) {
        if (!IsByDifficulty(*this))
            return damage;
        switch (m_WeaponType) {
        case WeaponType::Pistol:
        case WeaponType::MachinePistol:
        case WeaponType::SMG:
        case WeaponType::AssaultRifle:
        case WeaponType::LMG: return damage * Handicap(0.75f, 0.75f);
        case WeaponType::Revolver:
        case WeaponType::Shotgun:
        case WeaponType::DMR:
        case WeaponType::SniperRifle:
        case WeaponType::GrenadeLauncher:
        case WeaponType::RocketLauncher: return damage * Handicap(0.25f, 0.5f);
        default: return damage;
        }
    }

    const auto& kit = Kit();
    damage = kit.WithGear(GearStat::Damage, damage + Upgrade(WeaponUpgradeType::Damage));
    damage = WithGadgets(*this, WeaponStat::Damage, damage);
    if (IsPerkWeapon()) {
        const float healing = heals ? kit.Of(PerkStat::Healing) : 0;
        damage += damage * (healing > 0 ? healing : kit.Of(PerkStat::Damage));
        if (!heals)
            damage += damage * kit.OfTiers(PerkStat::Damage);
        damage += damage * kit.OfPrivilege(PerkStat::Damage);
    } else if (kit.Has(PerkType::Tactician) || kit.Has(PerkType::Support)) {    // no weapons are their own
        damage += damage * kit.OfTiers(PerkStat::Damage);
    }
    if (kit.HasMerits()) {
        for (const auto& perk : PlayerPerk::OfTeam())
            damage = WithPerk(perk, PerkStat::TeamDamage, damage);
    }
    if (!heals) {
        damage += damage * kit.Of(Skill::HardBullet);
        const auto& health = PlayerController::Instance()->Health();
        if (health.Value() <= 0.25f * health.MaxValue())
            damage += damage * kit.Of(Skill::Frenzy);
    }
    return damage;
}

/// What the shooter's skill makes of a hit on this kind of target.
float WeaponBase::DamageTo(const Health& health, float damage, float distance) const
{
    if (health.m_HealthType == HealthType::Obstacle)
        damage -= damage * BulletObstacleDamageLoss;
    else if (health.m_HealthType == HealthType::Vehicle)
        damage -= damage * BulletVehicleDamageLoss;
    const auto& kit = Kit();
    if (!IsPerkWeapon())
        return damage;
    if (const float most = kit.Of(PerkStat::CloseDamage); most > 0)
        damage += damage * std::max(most - Utils::Remap(distance, 0, kit.Of(PerkStat::LongestRange), 0, most), 0.0f);
    if (health.CharacterController() && health.CharacterController()->BleedingEdgeHit())
        damage += damage * kit.OfPrivilege(PerkStat::MarkedDamage);
    constexpr float PointBlank = 7.5f;    // units
    if (distance <= PointBlank)
        damage += damage * kit.OfPrivilege(PerkStat::PointBlankDamage);
    if (health.m_HealthType != HealthType::Organic)
        damage += damage * kit.OfPrivilege(PerkStat::ThingsDamage);
    return damage;
}

float WeaponBase::GetFireRate() const
{
    float rate = m_FireRate;
    if (!IsOwnedByLocalPlayer()) {
        if (!IsByDifficulty(*this))
            return rate;
        if (m_WeaponType == WeaponType::Pistol)
            return rate * Handicap(2, 1.5f);
        const bool isHard = m_WeaponType == WeaponType::Revolver || m_WeaponType == WeaponType::Shotgun || m_WeaponType == WeaponType::DMR;
        return isHard ? rate * Handicap(2.5f, 1.75f) : rate;
    }
    if (IsPerkWeapon()) {
        if (m_WeaponType != WeaponType::MachinePistol)    // quick enough by itself
            rate += rate * Kit().Of(PerkStat::FireRate);
        rate += rate * Kit().OfPrivilege(PerkStat::FireRate);
    }
    return WithGadgets(*this, WeaponStat::FireRate, rate);
}

int WeaponBase::GetPenetrationCount() const
{
    const auto* owner = OwnerController();
    int count = m_PenetrationCount;
    if (owner)
        count += static_cast<int>(owner->GetBoost(BoostType::Penetration));

    if (!IsOwnedByLocalPlayer()) {
        if (m_WeaponHitDetectionType == WeaponHitDetectionType::Projectile || m_WeaponType == WeaponType::SniperRifle)
            return count;
        return owner && owner->m_AllowAIAttackPenetration ? count : 0;
    }
    const auto& kit = Kit();
    count += static_cast<int>(Upgrade(WeaponUpgradeType::PenetrationPower));
    if (IsPerkWeapon())
        count += static_cast<int>(kit.Of(PerkStat::Penetration)) + static_cast<int>(kit.OfPrivilege(PerkStat::Penetration));
    count += static_cast<int>(GetGadgetChange(WeaponStat::Penetration));
    count += count * static_cast<int>(GetGadgetChange(WeaponStat::PenetrationTimes));
    return std::max(count, 0);
}

float WeaponBase::GetPenetrationDamageFallOff() const
{
    if (IsOwnedByLocalPlayer())
        return m_PenetrationDamageFalloff - Upgrade(WeaponUpgradeType::PenetrationDamageFallOff);
    if (!IsByDifficulty(*this))
        return m_PenetrationDamageFalloff;
    return m_PenetrationDamageFalloff * Handicap(2, 1.5f);
}

float WeaponBase::GetPenetrationDamageBonus() const
{
    if (!IsOwnedByLocalPlayer())
        return 0;
    const float bonus = IsPerkWeapon() ? Kit().Of(PerkStat::PenetrationDamage) + Kit().OfPrivilege(PerkStat::PenetrationDamage) : 0;
    return bonus + GetGadgetChange(WeaponStat::PenetrationDamage);
}

/// The master asks for that of all players: what they launch bursts at his.
float WeaponBase::GetExplosionRadius() const
{
    if (!IsOwnedByPlayer())
        return m_ExplosionRadius;
    const auto type = WeaponUpgradeType::ExplosionRadius;
    const float upgrade = IsOwnedByLocalPlayer() ? Upgrade(type) : m_ExplosionRadius * FriendsUpgrade(*this, type);
    return WithGadgets(*this, WeaponStat::ExplosionRadius, m_ExplosionRadius + upgrade);
}

float WeaponBase::GetAccuracy() const
{
    if (!IsOwnedByLocalPlayer()) {
        if (!IsByDifficulty(*this))
            return m_Accuracy;
        return std::clamp(m_Accuracy * Handicap(1.2f, 1.1f), MinimumAccuracy, MaximumAccuracy);
    }
    const auto& kit = Kit();
    float spread = kit.WithGear(GearStat::Spread, m_Accuracy - Upgrade(WeaponUpgradeType::Accuracy));
    spread = WithGadgets(*this, WeaponStat::Spread, spread) + m_Accuracy * GetGadgetChange(WeaponStat::OwnSpread);
    spread = WithGadgets(*this, WeaponStat::WholeSpread, spread);
    if (IsPerkWeapon())
        spread += spread * kit.Of(PerkStat::Spread);
    spread -= spread * kit.Of(Skill::HawkEye);
    if (IsStill())
        spread -= spread * kit.Of(Skill::Marksmanship);
    return std::clamp(spread, MinimumAccuracy, MaximumAccuracy);
}

float WeaponBase::GetRange() const
{
    if (!IsOwnedByLocalPlayer())
        return std::clamp(m_Range, 0.0f, MaxRange);
    float range = WithGadgets(*this, WeaponStat::Range, m_Range + Upgrade(WeaponUpgradeType::Range) * (IsLauncher(m_WeaponType) ? 2 : 1));
    const auto& kit = Kit();
    if (IsPerkWeapon())
        range = kit.WithPerk(PerkStat::Range, range);
    range += range * kit.Of(Skill::TargetingPractice);
    const float longest = kit.Of(PerkStat::LongestRange);
    return longest > 0 ? std::clamp(range, 0.0f, longest) : range;
}

int WeaponBase::GetStoppingPower() const
{
    if (!IsOwnedByLocalPlayer())
        return m_StoppingPower;
    const auto& kit = Kit();
    int power = m_StoppingPower + kit.GearPoints(GearStat::StoppingPower);
    power += static_cast<int>(GetGadgetChange(WeaponStat::StoppingPower));
    power += power * static_cast<int>(GetGadgetChange(WeaponStat::StoppingPowerTimes));
    if (IsPerkWeapon())
        power += static_cast<int>(std::lround(kit.Of(PerkStat::StoppingPower)));
    return std::clamp(power, 0, 100);
}

Weapon::DamageType WeaponBase::GetDamageType() const
{
    return IsAttached(Kind::AmmoExplosive) || IsAttached(Kind::AmmoRifleExplosive) ? DamageType::Explosive : m_DamageType;
}

float WeaponBase::GetBurningDamage() const { return Kit().Burning(m_BurningDamage + Upgrade(WeaponUpgradeType::BurningDamage)); }

float WeaponBase::GetReloadTime() const
{
    static constexpr float Shortest = 0.1f;    // seconds
    float time = m_ReloadTime;
    if (!IsOwnedByLocalPlayer())
        return std::max(time, Shortest);
    const auto& kit = Kit();
    time -= Upgrade(WeaponUpgradeType::ReloadSpeed);
    if (IsPerkWeapon()) {
        time += time * kit.Of(PerkStat::ReloadTime);
        time += time * kit.OfTiers(PerkStat::ReloadTime);
        time += time * kit.OfPrivilege(PerkStat::ReloadTime);
    } else if (kit.Has(PerkType::Tactician) || kit.Has(PerkType::Support) || kit.Has(PerkType::Technician)) {    // no weapons are their own
        time += time * kit.OfTiers(PerkStat::ReloadTime);
    }
    time += kit.OfTeam(PerkStat::TeamReloadSeconds);
    time -= time * kit.Of(Skill::FastReload);
    if (IsStill())
        time -= time * kit.Of(Skill::TacticalReload);
    time = kit.WithGear(GearStat::ReloadTime, WithGadgets(*this, WeaponStat::ReloadTime, time));
    return std::max(time, Shortest);
}

int WeaponBase::RollPellets() const
{
    const int chance = static_cast<int>(Kit().OfPrivilege(PerkStat::DoubleShots));
    return chance > 0 && IsPerkWeapon() && Random::Percent(chance) ? m_Pellets * 2 : m_Pellets;
}

int WeaponBase::GetClipSize() const
{
    return m_ClipSize + static_cast<int>(static_cast<float>(m_ClipSize) * GetGadgetChange(WeaponStat::ClipSize));
}

/// By what the player at this machine wears, unless a friend holds it: the master asks whether he needs more.
int WeaponBase::GetMaxAmmo() const
{
    const bool isFriends = IsOwnedByPlayer() && !IsOwnedByLocalPlayer();
    const auto kit = isFriends ? KitOf(OwnerController()->OwnerNumber()) : PlayerKit::Own();
    const auto type = WeaponUpgradeType::MaxAmmo;
    const int most = m_MaxAmmo + static_cast<int>(isFriends ? static_cast<float>(m_MaxAmmo) * FriendsUpgrade(*this, type) : Upgrade(type));
    const auto share = [](int of, float part) { return static_cast<int>(static_cast<float>(of) * part); };
    int extra = 0;
    for (const auto stat : {GearStat::VestAmmo, GearStat::MaxAmmo}) {
        for (const float part : kit.Gear(stat))
            extra += share(most, part);
    }
    extra += share(most, kit.Of(PerkStat::MaxAmmo));
    extra += share(most, GetGadgetChange(WeaponStat::MaxAmmo));
    return most + extra + share(extra, GetGadgetChange(WeaponStat::ExtraAmmo));
}

// What the player has had done to his weapons.

void WeaponBase::ReadUpgrades()
{
    using Type = WeaponUpgradeType;
    const std::pair<Type, float> bases[] = {
        {Type::Accuracy, m_Accuracy},
        {Type::Damage, m_Damage},
        {Type::Range, m_Range},
        {Type::PenetrationPower, static_cast<float>(m_PenetrationCount)},
        {Type::PenetrationDamageFallOff, m_PenetrationDamageFalloff},
        {Type::ReloadSpeed, m_ReloadTime},
        {Type::MaxAmmo, static_cast<float>(m_MaxAmmo)},
        {Type::ExplosionRadius, m_ExplosionRadius},
        {Type::BurningDamage, m_BurningDamage},
    };
    for (const auto& [type, base] : bases) {
        const int level = PlayerDataManager::SavedData().GetWeaponUpgradeLevel(m_EquipmentType, type);
        m_Upgrades[type] = base * static_cast<float>(level) * GetUpgradeRatio(type);
    }
}

float WeaponBase::Upgrade(WeaponUpgradeType type) const
{
    const auto upgrade = m_Upgrades.find(type);
    return upgrade != m_Upgrades.end() && PlayerKit::Own().HasMerits() ? upgrade->second : 0;
}
}
