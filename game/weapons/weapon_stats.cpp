// The part of `WeaponBase` that works out the values which count in battle. Each getter takes the raw value of the weapon and applies the
// bonuses to it in a fixed order. The bonuses of attachments are in `gadget_table.cpp`, those of perks in `perk_table.cpp`.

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
#include "game/player/player_controller.h"
#include "game/player/room_kits.h"
#include "game/weapons/weapon_base.h"

#include <algorithm>
#include <cmath>

namespace Korvane::Weapon {
using namespace GameSettings;
using Kind = WeaponAttachmentType;

namespace {
bool IsLocalPlayerCrouchingMotionless()
{
    const auto player = PlayerController::Instance();
    return player && player->IsCrouchingWithoutMoving();
}

bool IsLocalPlayerStill()
{
    const auto player = PlayerController::Instance();
    return player && player->Movement() == 0;
}

/// Calls `apply` with each change that the mounted attachments make to this value. A bipod always makes the reload longer, but only
/// improves the shots while the local player crouches without moving. Only call this for damage and spread if that player holds the weapon.
template <class Apply>
void ForEachAttachmentChange(const WeaponBase& weapon, WeaponStat stat, Apply apply)
{
    constexpr Kind bipods[] = {Kind::BipodLMG, Kind::BipodSniperRifle, Kind::BipodDMR};
    for (const auto& attachment : GadgetTable()) {
        if (!weapon.IsAttached(attachment.Kind))
            continue;
        const bool isBipod = std::ranges::count(bipods, attachment.Kind) > 0;
        const bool alwaysCounts = !isBipod || stat == WeaponStat::ReloadTime;
        const bool isInEffect = alwaysCounts || IsLocalPlayerCrouchingMotionless();
        for (const auto& effect : attachment.Effects) {
            if (effect.Stat == stat && isInEffect)
                apply(effect.Change);
        }
    }
}

/// Returns the value with the changes that the mounted attachments make to it, each a share of the value so far.
float WithAttachments(const WeaponBase& weapon, WeaponStat stat, float value)
{
    ForEachAttachmentChange(weapon, stat, [&](float change) { value += value * change; });
    return value;
}

/// Returns the sum of what the mounted attachments add to a value that they all change by whole numbers.
int WholeAttachmentChange(const WeaponBase& weapon, WeaponStat stat) { return static_cast<int>(weapon.GetAttachmentChange(stat)); }

/// Whether a computer-controlled character holds the weapon. Only call it where the weapon is fired: the weapons of other players are fired
/// on their own machines.
bool IsFiredByComputer(const WeaponBase& weapon) { return !weapon.IsOwnedByLocalPlayer(); }

/// Whether the weapon is weaker on low difficulties (see `DifficultyFactor`). This is true for all computer-controlled characters except
/// some that fight for the players, such as escorts and sentry guns.
bool IsWeakerOnLowDifficulties(const WeaponBase& weapon)
{
    const auto* owner = weapon.OwnerController();
    return !owner || owner->m_AdjustWeaponHandlingByDifficulty;
}

/// Returns what the upgrade adds to a value of a weapon that another player holds. `rawValue`: the value without upgrades.
float RemoteUpgradeBonus(const WeaponBase& weapon, WeaponUpgradeType type, float rawValue)
{
    const auto player = RoomClient::Main().FindPlayer(weapon.OwnerController()->OwnerNumber());
    const bool doUpgradesCount = PlayerKit::OfLocalPlayer().AreProfileBonusesCounted();    // the same for all players of the match
    if (!player || !doUpgradesCount)
        return 0;
    for (const char* slot : {"PrimaryWeapon", "SecondaryWeapon"}) {    // players publish the upgrades of these two weapons
        if (Multiplayer::ReadProperty<Equipment>(player->Properties, slot) != weapon.m_EquipmentType)
            continue;
        for (const auto& [upgrade, level] : Multiplayer::WeaponUpgradesOf(*player, slot)) {
            if (upgrade != type)
                continue;
            const int validLevel = std::clamp(level, 0, MaxWeaponUpgradeLevel);    // the other machine may have sent any number
            const float share = GetUpgradeRatio(type) * static_cast<float>(validLevel);
            return rawValue * share;
        }
    }
    return 0;
}

struct DifficultyFactors {
    float Easy, Normal;
};

/// Returns the factor for the difficulty of the match. On higher difficulties than `Normal`, it is 1.
float DifficultyFactor(DifficultyFactors factors)
{
    switch (GlobalData::Difficulty) {
    case Difficulty::Easy: return factors.Easy;
    case Difficulty::Normal: return factors.Normal;
    default: return 1;
    }
}

/// Returns the factor for the time between two shots of a computer-controlled character. On `Easy` and `Normal`, some weapons fire more
/// slowly.
float ShotIntervalFactor(WeaponType type)
{
    switch (type) {
    case WeaponType::Pistol: return DifficultyFactor({.Easy = 2, .Normal = 1.5f});
    case WeaponType::Revolver:
    case WeaponType::Shotgun:
    case WeaponType::DMR: return DifficultyFactor({.Easy = 2.5f, .Normal = 1.75f});
    default: return 1;
    }
}

/// Returns the factor for the damage of a computer-controlled character. On `Easy` and `Normal`, most weapons do less damage.
float DamageFactor(WeaponType type)
{
    switch (type) {
    case WeaponType::Pistol:
    case WeaponType::MachinePistol:
    case WeaponType::SMG:
    case WeaponType::AssaultRifle:
    case WeaponType::LMG: return DifficultyFactor({.Easy = 0.75f, .Normal = 0.75f});
    case WeaponType::Revolver:
    case WeaponType::Shotgun:
    case WeaponType::DMR:
    case WeaponType::SniperRifle:
    case WeaponType::GrenadeLauncher:
    case WeaponType::RocketLauncher: return DifficultyFactor({.Easy = 0.25f, .Normal = 0.5f});
    default: return 1;
    }
}

/// Returns the share that the perk adds to the damage at this distance. It falls with the distance, to 0 at the perk's maximum range.
float BonusFallingWithDistance(const PlayerKit& kit, float distance)
{
    const float maxBonus = kit.LevelBonus(PerkStat::CloseDamage);
    if (maxBonus <= 0)
        return 0;
    const float lostBonus = Utils::Remap(distance, 0, kit.LevelBonus(PerkStat::MaxWeaponRange), 0, maxBonus);
    return std::max(maxBonus - lostBonus, 0.0f);
}
}

float WeaponBase::GetAttachmentChange(WeaponStat stat) const
{
    float sum = 0;
    ForEachAttachmentChange(*this, stat, [&](float change) { sum += change; });
    return sum;
}

/// In a match: whether the weapon bonuses of the local player's perk apply to this weapon.
bool WeaponBase::IsPerkWeapon() const
{
    // Not of `Kit()`, which is empty once the player has dropped the weapon: a projectile may still kill somebody after that.
    const auto perk = PlayerKit::OfLocalPlayer().Perk.perkType;
    const auto perkWeaponTypes = View::EquipmentRules::GetPerkWeaponTypes(perk);
    if (std::ranges::count(perkWeaponTypes, m_WeaponType) > 0)
        return true;
    // Some perks also apply to weapons of other types, if they have certain properties.
    const bool hasFlameAmmo = IsAttached(Kind::AmmoFlame);
    const bool hasExplosiveAmmo = IsAttached(Kind::AmmoExplosive) || IsAttached(Kind::AmmoRifleExplosive);
    switch (perk) {
    case PerkType::Specialist:
    case PerkType::Corpsman: return true;    // all weapons
    case PerkType::Pyromaniac: return hasFlameAmmo;
    case PerkType::Demolition: return hasExplosiveAmmo && !hasFlameAmmo;    // weapons with flame ammo belong to the pyromaniac
    case PerkType::Infiltrator: return m_IntegratedSuppressor || IsAttached(Kind::Silencer);
    case PerkType::CQCSpecialist: return m_WeaponHitDetectionType != WeaponHitDetectionType::Projectile;    // guns and melee weapons
    default: return false;
    }
}

/// Returns the damage of one pellet, or the hit points that a healing weapon restores. `DamageToTarget` adds what depends on the target.
float WeaponBase::GetDamage() const
{
    const bool heals = m_WeaponType == WeaponType::HealingWeapon;
    const auto* owner = OwnerController();
    float damage = m_Damage;
    if (owner)
        damage += damage * owner->GetBoost(BoostType::Damage);

    if (IsFiredByComputer(*this))
        return IsWeakerOnLowDifficulties(*this) ? damage * DamageFactor(m_WeaponType) : damage;

    const auto& kit = Kit();
    damage = kit.WithGearBonus(GearStat::Damage, damage + UpgradeBonus(WeaponUpgradeType::Damage));
    damage = WithAttachments(*this, WeaponStat::Damage, damage);
    damage = WithPerkDamageBonuses(damage);
    if (kit.AreProfileBonusesCounted()) {                // for the bonuses of its own perk, `kit` checks this itself
        for (const auto& perk : PlayerPerk::OfTeam())    // includes the local player's perk
            damage = WithPerk(perk, PerkStat::TeamDamage, damage);
    }
    if (!heals) {
        damage += damage * kit.Bonus(Skill::HardBullet);
        if (PlayerController::Instance()->Health().IsNearDeath())
            damage += damage * kit.Bonus(Skill::Frenzy);
    }
    return damage;
}

/// Returns the damage, or the healed hit points, with the bonuses of the local player's perk. It can have three: for its level (`Bonus`),
/// for its tier, and the privilege.
float WeaponBase::WithPerkDamageBonuses(float damage) const
{
    const auto& kit = Kit();
    if (IsPerkWeapon()) {
        // A perk's bonus for damage also makes weapons heal more, unless the perk has a bonus for healing.
        const bool heals = m_WeaponType == WeaponType::HealingWeapon;
        const bool hasHealingBonus = heals && kit.LevelBonus(PerkStat::Healing) > 0;
        damage += damage * kit.LevelBonus(hasHealingBonus ? PerkStat::Healing : PerkStat::Damage);
        if (!heals)
            damage += damage * kit.TierBonus(PerkStat::Damage);    // the only one of these bonuses that doesn't improve healing
        return damage + damage * kit.PrivilegeBonus(PerkStat::Damage);
    }
    // These perks have no weapon types of their own, so the bonus of the tier applies to all weapons. A technician has none, either, but
    // the bonus applies to the sentry gun instead.
    if (kit.Has(PerkType::Tactician) || kit.Has(PerkType::Support))
        damage += damage * kit.TierBonus(PerkStat::Damage);
    return damage;
}

/// Returns the damage of a hit on this target: bullets do less to obstacles and vehicles, and some perks do more to certain targets.
/// `distance`: units between the weapon and the target.
float WeaponBase::DamageToTarget(const Health& target, float damage, float distance) const
{
    if (target.m_HealthType == HealthType::Obstacle)
        damage -= damage * BulletObstacleDamageLoss;
    else if (target.m_HealthType == HealthType::Vehicle)
        damage -= damage * BulletVehicleDamageLoss;
    if (!IsPerkWeapon())
        return damage;    // without the bonuses below, which all belong to perks
    const auto& kit = Kit();
    damage += damage * BonusFallingWithDistance(kit, distance);
    // The `MarkedDamage` privilege: a hit with a marksman's rifle marks the target, and later hits do more damage.
    const bool isMarked = target.CharacterController() && target.CharacterController()->BleedingEdgeHit();
    if (isMarked)
        damage += damage * kit.PrivilegeBonus(PerkStat::MarkedDamage);
    constexpr float pointBlankDistance = 7.5f;    // units
    if (distance <= pointBlankDistance)
        damage += damage * kit.PrivilegeBonus(PerkStat::PointBlankDamage);
    const bool isLiving = target.m_HealthType == HealthType::Organic;
    if (!isLiving)
        damage += damage * kit.PrivilegeBonus(PerkStat::ObjectDamage);
    return damage;
}

/// Returns the seconds between two shots. The bonuses of perks and attachments are negative: they make this time shorter.
float WeaponBase::GetFireRate() const
{
    float secondsBetweenShots = m_FireRate;
    if (IsFiredByComputer(*this))
        return IsWeakerOnLowDifficulties(*this) ? secondsBetweenShots * ShotIntervalFactor(m_WeaponType) : secondsBetweenShots;
    if (IsPerkWeapon()) {
        const bool getsPerkBonus = m_WeaponType != WeaponType::MachinePistol;    // machine pistols only get the bonus of the privilege
        if (getsPerkBonus)
            secondsBetweenShots += secondsBetweenShots * Kit().LevelBonus(PerkStat::FireRate);
        secondsBetweenShots += secondsBetweenShots * Kit().PrivilegeBonus(PerkStat::FireRate);
    }
    return WithAttachments(*this, WeaponStat::FireRate, secondsBetweenShots);
}

/// Returns how many targets a bullet goes through before it stops in the next one. For explosions and flames: how many they hit.
int WeaponBase::GetPenetrationCount() const
{
    const auto* owner = OwnerController();
    int count = m_PenetrationCount;
    if (owner)
        count += static_cast<int>(owner->GetBoost(BoostType::Penetration));

    if (IsFiredByComputer(*this)) {
        const bool explodesOrBurns = m_WeaponHitDetectionType == WeaponHitDetectionType::Projectile;
        const bool mayPenetrate = m_WeaponType == WeaponType::SniperRifle || (owner && owner->m_AllowAIAttackPenetration);
        return explodesOrBurns || mayPenetrate ? count : 0;
    }
    const auto& kit = Kit();
    count += static_cast<int>(UpgradeBonus(WeaponUpgradeType::PenetrationPower));
    if (IsPerkWeapon())
        count += static_cast<int>(kit.LevelBonus(PerkStat::Penetration)) + static_cast<int>(kit.PrivilegeBonus(PerkStat::Penetration));
    count += WholeAttachmentChange(*this, WeaponStat::Penetration);
    const int timesMore = WholeAttachmentChange(*this, WeaponStat::PenetrationTimes);    // 1 doubles the number
    count += count * timesMore;
    return std::max(count, 0);
}

float WeaponBase::GetPenetrationDamageFallOff() const
{
    if (IsOwnedByLocalPlayer())
        return m_PenetrationDamageFalloff - UpgradeBonus(WeaponUpgradeType::PenetrationDamageFallOff);
    if (!IsWeakerOnLowDifficulties(*this))
        return m_PenetrationDamageFalloff;
    return m_PenetrationDamageFalloff * DifficultyFactor({.Easy = 2, .Normal = 1.5f});
}

float WeaponBase::GetPenetrationDamageBonus() const
{
    if (IsFiredByComputer(*this))
        return 0;
    const float perkBonus =
        IsPerkWeapon() ? Kit().LevelBonus(PerkStat::PenetrationDamage) + Kit().PrivilegeBonus(PerkStat::PenetrationDamage) : 0;
    return perkBonus + GetAttachmentChange(WeaponStat::PenetrationDamage);
}

/// Returns the radius of the weapon's explosions in units. If a player holds the weapon, it includes the upgrades and attachments.
float WeaponBase::GetExplosionRadius() const
{
    if (!IsOwnedByPlayer())
        return m_ExplosionRadius;
    const auto type = WeaponUpgradeType::ExplosionRadius;
    const float upgrade = IsOwnedByLocalPlayer() ? UpgradeBonus(type) : RemoteUpgradeBonus(*this, type, m_ExplosionRadius);
    return WithAttachments(*this, WeaponStat::ExplosionRadius, m_ExplosionRadius + upgrade);
}

/// Returns the spread of the shots: 0 is perfectly accurate, higher is worse.
float WeaponBase::GetAccuracy() const
{
    const float rawSpread = m_Accuracy;
    if (IsFiredByComputer(*this)) {
        if (!IsWeakerOnLowDifficulties(*this))
            return rawSpread;
        return std::clamp(rawSpread * DifficultyFactor({.Easy = 1.2f, .Normal = 1.1f}), MinimumAccuracy, MaximumAccuracy);
    }
    const auto& kit = Kit();
    float spread = rawSpread - UpgradeBonus(WeaponUpgradeType::Accuracy);
    spread = kit.WithGearBonus(GearStat::Spread, spread);
    // An attachment adds a share of the spread so far, of the weapon's own spread, or of the result of both.
    spread = WithAttachments(*this, WeaponStat::Spread, spread);
    spread += rawSpread * GetAttachmentChange(WeaponStat::RawSpread);
    spread = WithAttachments(*this, WeaponStat::TotalSpread, spread);
    if (IsPerkWeapon())
        spread += spread * kit.LevelBonus(PerkStat::Spread);    // a negative share
    spread -= spread * kit.Bonus(Skill::HawkEye);
    if (IsLocalPlayerStill())
        spread -= spread * kit.Bonus(Skill::Marksmanship);
    return std::clamp(spread, MinimumAccuracy, MaximumAccuracy);
}

/// Returns the range in units. It is at most `MaxRange` for computer-controlled characters. For the local player, only some perks limit it.
float WeaponBase::GetRange() const
{
    if (IsFiredByComputer(*this))
        return std::clamp(m_Range, 0.0f, MaxRange);
    float range = WithAttachments(*this, WeaponStat::Range, m_Range + UpgradeBonus(WeaponUpgradeType::Range));
    const auto& kit = Kit();
    if (IsPerkWeapon())
        range = kit.WithPerkBonus(PerkStat::Range, range);
    range += range * kit.Bonus(Skill::TargetingPractice);
    const float perkLimit = kit.LevelBonus(PerkStat::MaxWeaponRange);    // 0: no limit
    return perkLimit > 0 ? std::clamp(range, 0.0f, perkLimit) : range;
}

/// Returns the chance, in percent, that a hit makes the target stumble.
int WeaponBase::GetStoppingPower() const
{
    if (IsFiredByComputer(*this))
        return m_StoppingPower;
    const auto& kit = Kit();
    int power = m_StoppingPower + kit.GearBonusPoints(GearStat::StoppingPower);
    power += WholeAttachmentChange(*this, WeaponStat::StoppingPower);
    const int timesMore = WholeAttachmentChange(*this, WeaponStat::StoppingPowerTimes);    // 1 doubles the chance
    power += power * timesMore;
    if (IsPerkWeapon())
        power += static_cast<int>(std::lround(kit.LevelBonus(PerkStat::StoppingPower)));
    return std::clamp(power, 0, 100);
}

Weapon::DamageType WeaponBase::GetDamageType() const
{
    const bool hasExplosiveAmmo = IsAttached(Kind::AmmoExplosive) || IsAttached(Kind::AmmoRifleExplosive);
    return hasExplosiveAmmo ? DamageType::Explosive : m_DamageType;
}

float WeaponBase::GetBurningDamage() const { return Kit().FireDamage(m_BurningDamage + UpgradeBonus(WeaponUpgradeType::BurningDamage)); }

/// Returns the reload time with the bonuses of the local player's perk. They are negative shares: they make it shorter.
float WeaponBase::WithPerkReloadBonuses(float seconds) const
{
    const auto& kit = Kit();
    if (IsPerkWeapon()) {
        seconds += seconds * kit.LevelBonus(PerkStat::ReloadTime);
        seconds += seconds * kit.TierBonus(PerkStat::ReloadTime);
        seconds += seconds * kit.PrivilegeBonus(PerkStat::ReloadTime);
        return seconds;
    }
    const bool hasNoPerkWeapons = kit.Has(PerkType::Tactician) || kit.Has(PerkType::Support) || kit.Has(PerkType::Technician);
    if (hasNoPerkWeapons)    // for these perks, the bonus of the tier applies to all weapons
        seconds += seconds * kit.TierBonus(PerkStat::ReloadTime);
    return seconds;
}

/// Returns how many seconds it takes to change the magazine, or to insert one round if the weapon is loaded round by round.
float WeaponBase::GetReloadTime() const
{
    static constexpr float minSeconds = 0.1f;
    if (IsFiredByComputer(*this))
        return std::max(m_ReloadTime, minSeconds);
    const auto& kit = Kit();
    float seconds = WithPerkReloadBonuses(m_ReloadTime - UpgradeBonus(WeaponUpgradeType::ReloadSpeed));
    seconds += kit.TeamBonus(PerkStat::TeamReloadSeconds);    // a negative number
    seconds -= seconds * kit.Bonus(Skill::FastReload);
    if (IsLocalPlayerStill())
        seconds -= seconds * kit.Bonus(Skill::TacticalReload);
    seconds = WithAttachments(*this, WeaponStat::ReloadTime, seconds);
    seconds = kit.WithGearBonus(GearStat::ReloadTime, seconds);
    return std::max(seconds, minSeconds);
}

int WeaponBase::RollPelletCount() const
{
    const int doubleChance = static_cast<int>(Kit().PrivilegeBonus(PerkStat::DoublePelletsChance));
    const bool isDoubled = doubleChance > 0 && IsPerkWeapon() && Random::Percent(doubleChance);
    return isDoubled ? m_Pellets * 2 : m_Pellets;
}

int WeaponBase::GetClipSize() const { return m_ClipSize + ShareOfRounds(m_ClipSize, GetAttachmentChange(WeaponStat::ClipSize)); }

/// Returns the maximum of the reserve ammo, with the bonuses of the player who holds the weapon. If no player holds it, the bonuses of the
/// local player count, even while a computer-controlled soldier has it.
int WeaponBase::GetMaxAmmo() const
{
    const bool isHeldByOtherPlayer = IsOwnedByPlayer() && !IsOwnedByLocalPlayer();
    const auto kit = isHeldByOtherPlayer ? KitOf(OwnerController()->OwnerNumber()) : PlayerKit::OfLocalPlayer();
    const auto type = WeaponUpgradeType::MaxAmmo;
    const float upgrade = isHeldByOtherPlayer ? RemoteUpgradeBonus(*this, type, static_cast<float>(m_MaxAmmo)) : UpgradeBonus(type);
    const int upgradedAmmo = m_MaxAmmo + static_cast<int>(upgrade);

    int bonusAmmo = 0;
    for (const auto stat : {GearStat::VestAmmo, GearStat::MaxAmmo}) {    // `MaxAmmo` also raises the ammo at the start of a life
        for (const float share : kit.GearBonuses(stat))
            bonusAmmo += ShareOfRounds(upgradedAmmo, share);
    }
    bonusAmmo += ShareOfRounds(upgradedAmmo, kit.LevelBonus(PerkStat::MaxAmmo));
    bonusAmmo += ShareOfRounds(upgradedAmmo, GetAttachmentChange(WeaponStat::MaxAmmo));
    const float changeOfBonus = GetAttachmentChange(WeaponStat::BonusAmmo);    // some kinds of ammo make only the bonus smaller
    bonusAmmo += ShareOfRounds(bonusAmmo, changeOfBonus);
    return upgradedAmmo + bonusAmmo;
}

/// Works out how much the upgrades that the local player has bought for this weapon improve its values.
void WeaponBase::ReadUpgrades()
{
    using Type = WeaponUpgradeType;
    const float rangeFactor = IsLauncher(m_WeaponType) ? 2 : 1;    // range upgrades count twice for launchers
    const std::pair<Type, float> rawValues[] = {
        {Type::Accuracy, m_Accuracy},
        {Type::Damage, m_Damage},
        {Type::Range, m_Range * rangeFactor},
        {Type::PenetrationPower, static_cast<float>(m_PenetrationCount)},
        {Type::PenetrationDamageFallOff, m_PenetrationDamageFalloff},
        {Type::ReloadSpeed, m_ReloadTime},
        {Type::MaxAmmo, static_cast<float>(m_MaxAmmo)},
        {Type::ExplosionRadius, m_ExplosionRadius},
        {Type::BurningDamage, m_BurningDamage},
    };
    for (const auto& [type, rawValue] : rawValues) {
        const int level = PlayerDataManager::SavedData().GetWeaponUpgradeLevel(m_EquipmentType, type);
        m_UpgradeBonuses[type] = rawValue * static_cast<float>(level) * GetUpgradeRatio(type);
    }
}

/// Returns how much the upgrade changes the weapon's value, or 0 in modes in which upgrades don't count.
float WeaponBase::UpgradeBonus(WeaponUpgradeType type) const
{
    const auto bonus = m_UpgradeBonuses.find(type);
    const bool isInEffect = bonus != m_UpgradeBonuses.end() && PlayerKit::OfLocalPlayer().AreProfileBonusesCounted();
    return isInEffect ? bonus->second : 0;
}
}
