#pragma once

#include "game/weapons/weapon_table.h"

#include <span>
#include <string>
#include <vector>

/// Compares the weapons in the shop and finds those that are too weak or have a wrong price.
namespace Balance {
/// A value by which weapons are compared, for example the damage per second.
struct Quality {
    const char* Name;
    float (*Measure)(const Korvane::Weapon::WeaponData&);
    bool IsLowerBetter = false;
};
std::span<const Quality> Qualities();

struct PricedWeapon {
    const Korvane::Weapon::WeaponData* Row;
    int Price = 0;    // cash
};
/// Returns the weapons of one category that the shop sells, the cheapest first.
std::vector<PricedWeapon> SoldWeapons(const Korvane::Weapon::WeaponTable& table, Korvane::Weapon::WeaponType category);

/// Returns a message for each fault in a category: a weapon that is worse than a cheaper one in every way, a weapon that is better than a
/// cheaper one in every way, so that nobody needs the cheaper one, and a weapon that deals far less damage than the others.
std::vector<std::string> FindFaults(std::span<const PricedWeapon> category);
}
