#include "tools/armoury/balance.h"

#include "game/equipment/item_table.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using namespace Korvane;
using Weapon::WeaponData;

namespace {
constexpr float SoldierHealth = 100;
constexpr float FullArmor = 100;
constexpr float ArmorShare = 0.5f;             // share of the damage that armor absorbs until it is used up
constexpr float SecondsBeforeReload = 0.5f;    // after the last shot of a magazine
constexpr float MaxSecondsToKill = 60;

float ShotDamage(const WeaponData& weapon) { return weapon.m_Damage * static_cast<float>(weapon.m_Pellets); }
float ClipDamage(const WeaponData& weapon) { return ShotDamage(weapon) * static_cast<float>(weapon.m_ClipSize); }
float ReserveDamage(const WeaponData& weapon) { return ShotDamage(weapon) * static_cast<float>(weapon.m_MaxAmmo); }

float ReloadSeconds(const WeaponData& weapon)
{
    if (weapon.m_WeaponReloadType != Weapon::WeaponReloadType::Insert)
        return weapon.m_ReloadTime;
    // Rounds are inserted one by one. The movements before and after take about as long as one more round.
    return weapon.m_ReloadTime * static_cast<float>(weapon.m_ClipSize + 1);
}

/// Returns the time between a shot and the next one while the trigger is held. `shot` counts from 1. The fire rates of weapons are
/// seconds between shots.
float SecondsAfterShot(const WeaponData& weapon, int shot)
{
    const bool isMagazineEmpty = shot % weapon.m_ClipSize == 0;
    if (isMagazineEmpty)
        return SecondsBeforeReload + ReloadSeconds(weapon);
    const bool isInBurst = weapon.m_WeaponFireType == Weapon::WeaponFireType::Burst && shot % weapon.m_BurstFireCount != 0;
    return isInBurst ? weapon.m_BurstFireRate : weapon.m_FireRate;
}

/// Returns the time in which a full magazine is fired and replaced.
float ClipSeconds(const WeaponData& weapon)
{
    float seconds = 0;
    for (int shot = 1; shot <= weapon.m_ClipSize; ++shot)
        seconds += SecondsAfterShot(weapon, shot);
    return seconds;
}

/// Returns the damage that a burning target takes each second, or 0 if the weapon doesn't set targets on fire.
float BurningDamage(const WeaponData& weapon) { return weapon.m_DamageType == Weapon::DamageType::Flame ? weapon.m_BurningDamage : 0; }

float DamagePerSecondWithReloads(const WeaponData& weapon) { return ClipDamage(weapon) / ClipSeconds(weapon) + BurningDamage(weapon); }

/// Returns the damage per second while a magazine is fired. The time for reloads only counts if the weapon reloads after each shot.
float DamagePerSecond(const WeaponData& weapon)
{
    const bool reloadsAfterEachShot = weapon.m_ClipSize <= 1;
    if (reloadsAfterEachShot)
        return DamagePerSecondWithReloads(weapon);
    const float reloadSeconds = SecondsAfterShot(weapon, weapon.m_ClipSize);
    // The time from the first shot to the last has one pause fewer than there are shots. So the first shot doesn't count.
    const float firingSeconds = ClipSeconds(weapon) - reloadSeconds;
    const int shotsAfterFirst = weapon.m_ClipSize - 1;
    return ShotDamage(weapon) * static_cast<float>(shotsAfterFirst) / firingSeconds + BurningDamage(weapon);
}

/// Returns the time from the first hit until a soldier is dead, if all shots hit.
float SecondsToKill(const WeaponData& weapon, float armor)
{
    float health = SoldierHealth;
    float seconds = 0;
    for (int shot = 1; seconds < MaxSecondsToKill; ++shot) {
        const float absorbed = std::min(ShotDamage(weapon) * ArmorShare, armor);
        armor -= absorbed;
        health -= ShotDamage(weapon) - absorbed;
        const float burned = BurningDamage(weapon) * std::floor(seconds);    // fire deals its damage once a second
        if (health - burned <= 0)
            return seconds;
        seconds += SecondsAfterShot(weapon, shot);
    }
    return MaxSecondsToKill;
}

float SecondsToKillWithoutArmor(const WeaponData& weapon) { return SecondsToKill(weapon, 0); }
float SecondsToKillWithArmor(const WeaponData& weapon) { return SecondsToKill(weapon, FullArmor); }

/// Returns the distance at which about half of the shots still hit a soldier. `m_Accuracy` is the spread for each unit of distance.
float EffectiveRange(const WeaponData& weapon)
{
    constexpr float soldierHeight = 2;    // units
    return std::min(weapon.m_Range, soldierHeight / std::max(weapon.m_Accuracy, 0.001f));
}

float BlastRadius(const WeaponData& weapon)
{
    const bool explodes = weapon.m_WeaponHitDetectionType == Weapon::WeaponHitDetectionType::Projectile &&
                          weapon.m_ProjectileType != Weapon::ProjectileType::Flame;
    return explodes ? weapon.m_ExplosionRadius : 0;
}

bool IsBetter(const Balance::Quality& quality, const WeaponData& weapon, const WeaponData& other)
{
    const float difference = quality.Measure(weapon) - quality.Measure(other);
    const float advantage = quality.IsLowerBetter ? -difference : difference;
    return advantage > 0.001f;
}

bool IsBetterInSomething(const WeaponData& weapon, const WeaponData& other)
{
    return std::ranges::any_of(Balance::Qualities(), [&](const auto& quality) { return IsBetter(quality, weapon, other); });
}

std::string Label(const Balance::PricedWeapon& weapon)
{
    return EnumName(weapon.Row->m_EquipmentType) + " (" + std::to_string(weapon.Price) + ")";
}

/// Whether `weapon` is worse than `other` in some qualities, and better in none.
bool HasOnlyDisadvantages(const WeaponData& weapon, const WeaponData& other)
{
    return IsBetterInSomething(other, weapon) && !IsBetterInSomething(weapon, other);
}

/// Adds a message for each two weapons of which one has only disadvantages. The message names the more expensive weapon first.
void FindNeedlessWeapons(std::span<const Balance::PricedWeapon> category, std::vector<std::string>& faults)
{
    for (const auto& weapon : category) {
        for (const auto& other : category) {
            if (weapon.Price < other.Price)
                continue;
            if (HasOnlyDisadvantages(*weapon.Row, *other.Row))
                faults.push_back(Label(weapon) + " is in nothing better than " + Label(other));
            if (weapon.Price > other.Price && HasOnlyDisadvantages(*other.Row, *weapon.Row))
                faults.push_back(Label(weapon) + " is in nothing worse than " + Label(other));
        }
    }
}

/// Adds a message for each weapon that deals far less damage than the others.
void FindWeakWeapons(std::span<const Balance::PricedWeapon> category, std::vector<std::string>& faults)
{
    if (category.empty())
        return;
    std::vector<float> damages;
    for (const auto& weapon : category)
        damages.push_back(DamagePerSecondWithReloads(*weapon.Row));
    std::ranges::sort(damages);
    const float median = damages[damages.size() / 2];
    for (const auto& weapon : category) {
        if (DamagePerSecondWithReloads(*weapon.Row) < median / 2)
            faults.push_back(Label(weapon) + " deals less than half of its category's median damage");
    }
}
}

/// Returns the values by which weapons are compared, with the headings that they have in the printed table.
std::span<const Balance::Quality> Balance::Qualities()
{
    static constexpr Quality all[] = {
        {.Name = "damage/s", .Measure = DamagePerSecond},
        {.Name = "kill s", .Measure = SecondsToKillWithoutArmor, .IsLowerBetter = true},
        {.Name = "armoured", .Measure = SecondsToKillWithArmor, .IsLowerBetter = true},
        {.Name = "clip", .Measure = ClipDamage},
        {.Name = "spare", .Measure = ReserveDamage},
        {.Name = "reach", .Measure = EffectiveRange},
        {.Name = "reload s", .Measure = ReloadSeconds, .IsLowerBetter = true},
        {.Name = "targets", .Measure = [](const WeaponData& weapon) { return static_cast<float>(weapon.m_PenetrationCount); }},
        {.Name = "stops %", .Measure = [](const WeaponData& weapon) { return static_cast<float>(weapon.m_StoppingPower); }},
        {.Name = "blast", .Measure = BlastRadius},
    };
    return all;
}

std::vector<Balance::PricedWeapon> Balance::SoldWeapons(const Weapon::WeaponTable& table, Weapon::WeaponType category)
{
    std::vector<PricedWeapon> sold;
    for (const WeaponData& row : table.Rows()) {
        const ItemEntry* item = FindItem(row.m_EquipmentType);
        if (item && item->IsSold && item->Type == category)
            sold.push_back({&row, item->Price.Cash});
    }
    std::ranges::stable_sort(sold, {}, &PricedWeapon::Price);
    return sold;
}

std::vector<std::string> Balance::FindFaults(std::span<const PricedWeapon> category)
{
    std::vector<std::string> faults;
    FindNeedlessWeapons(category, faults);
    FindWeakWeapons(category, faults);
    return faults;
}
