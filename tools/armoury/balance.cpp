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
constexpr float ArmorShare = 0.5f;    // of each hit, while it lasts
constexpr float EmptyClick = 0.5f;    // seconds from the empty clip to the reload
constexpr float Forever = 60;         // seconds; who needs longer kills nobody
constexpr float PoorShare = 0.5f;     // of what its category usually deals: less is useless

float ShotDamage(const WeaponData& weapon) { return weapon.m_Damage * static_cast<float>(weapon.m_Pellets); }
float ClipDamage(const WeaponData& weapon) { return ShotDamage(weapon) * static_cast<float>(weapon.m_ClipSize); }

float ReloadSeconds(const WeaponData& weapon)
{
    const bool isInserted = weapon.m_WeaponReloadType == Weapon::WeaponReloadType::Insert;
    return weapon.m_ReloadTime * (isInserted ? static_cast<float>(weapon.m_ClipSize + 1) : 1);
}

/// From one shot to the next, while the trigger is held.
float SecondsAfterShot(const WeaponData& weapon, int shot)
{
    if (shot % weapon.m_ClipSize == 0)
        return EmptyClick + ReloadSeconds(weapon);
    const bool isInBurst = weapon.m_WeaponFireType == Weapon::WeaponFireType::Burst && shot % weapon.m_BurstFireCount != 0;
    return isInBurst ? weapon.m_BurstFireRate : weapon.m_FireRate;
}

float ClipSeconds(const WeaponData& weapon)
{
    float seconds = 0;
    for (int shot = 1; shot <= weapon.m_ClipSize; ++shot)
        seconds += SecondsAfterShot(weapon, shot);
    return seconds;
}

float BurningDamage(const WeaponData& weapon) { return weapon.m_DamageType == Weapon::DamageType::Flame ? weapon.m_BurningDamage : 0; }

/// What it deals while it fires. Whoever reloads after each shot always reloads.
float DamagePerSecond(const WeaponData& weapon)
{
    const float seconds = ClipSeconds(weapon) - (weapon.m_ClipSize > 1 ? SecondsAfterShot(weapon, weapon.m_ClipSize) : 0);
    const int shots = std::max(weapon.m_ClipSize - 1, 1);
    return ShotDamage(weapon) * static_cast<float>(shots) / seconds + BurningDamage(weapon);
}

float LastingDamagePerSecond(const WeaponData& weapon) { return ClipDamage(weapon) / ClipSeconds(weapon) + BurningDamage(weapon); }

/// From the first hit, if all hit.
float SecondsToKill(const WeaponData& weapon, float armor)
{
    float health = SoldierHealth;
    float seconds = 0;
    for (int shot = 1; seconds < Forever; ++shot) {
        const float kept = std::min(ShotDamage(weapon) * ArmorShare, armor);
        armor -= kept;
        health -= ShotDamage(weapon) - kept;
        if (health - BurningDamage(weapon) * std::floor(seconds) <= 0)
            return seconds;
        seconds += SecondsAfterShot(weapon, shot);
    }
    return Forever;
}

/// Where half of the shots still hit a soldier, who is 2 units tall.
float Reach(const WeaponData& weapon) { return std::min(weapon.m_Range, 2 / std::max(weapon.m_Accuracy, 0.001f)); }

float BlastRadius(const WeaponData& weapon)
{
    const bool explodes = weapon.m_WeaponHitDetectionType == Weapon::WeaponHitDetectionType::Projectile &&
                          weapon.m_ProjectileType != Weapon::ProjectileType::Flame;
    return explodes ? weapon.m_ExplosionRadius : 0;
}

bool IsBetter(const Balance::Quality& quality, const WeaponData& one, const WeaponData& other)
{
    const float difference = quality.Measure(one) - quality.Measure(other);
    return (quality.IsLessBetter ? -difference : difference) > 0.001f;
}

std::string Label(const Balance::PricedWeapon& weapon)
{
    return EnumName(weapon.Row->m_EquipmentType) + " (" + std::to_string(weapon.Price) + ")";
}
}

std::span<const Balance::Quality> Balance::Qualities()
{
    static constexpr Quality all[] = {
        {"damage/s", DamagePerSecond},
        {"kill s", [](const WeaponData& weapon) { return SecondsToKill(weapon, 0); }, true},
        {"armoured", [](const WeaponData& weapon) { return SecondsToKill(weapon, FullArmor); }, true},
        {"clip", ClipDamage},
        {"spare", [](const WeaponData& weapon) { return ShotDamage(weapon) * static_cast<float>(weapon.m_MaxAmmo); }},
        {"reach", Reach},
        {"reload s", ReloadSeconds, true},
        {"targets", [](const WeaponData& weapon) { return static_cast<float>(weapon.m_PenetrationCount); }},
        {"stops %", [](const WeaponData& weapon) { return static_cast<float>(weapon.m_StoppingPower); }},
        {"blast", BlastRadius},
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
    for (const PricedWeapon& dear : category) {
        for (const PricedWeapon& cheap : category) {
            if (&dear == &cheap || dear.Price < cheap.Price)
                continue;
            const auto gains =
                std::ranges::count_if(Qualities(), [&](const Quality& quality) { return IsBetter(quality, *dear.Row, *cheap.Row); });
            const auto losses =
                std::ranges::count_if(Qualities(), [&](const Quality& quality) { return IsBetter(quality, *cheap.Row, *dear.Row); });
            if (gains == 0 && losses > 0)
                faults.push_back(Label(dear) + " is in nothing better than " + Label(cheap));
            if (losses == 0 && gains > 0 && dear.Price > cheap.Price)
                faults.push_back(Label(dear) + " is in nothing worse than " + Label(cheap));
        }
    }

    std::vector<float> usual;
    for (const PricedWeapon& weapon : category)
        usual.push_back(LastingDamagePerSecond(*weapon.Row));
    std::ranges::sort(usual);
    for (const PricedWeapon& weapon : category) {
        if (LastingDamagePerSecond(*weapon.Row) < usual[usual.size() / 2] * PoorShare)
            faults.push_back(Label(weapon) + " deals less than half of what its category does");
    }
    return faults;
}
