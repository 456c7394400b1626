#pragma once

#include "game/weapons/weapon_table.h"

#include <span>
#include <string>
#include <vector>

using namespace Korvane;

/// What weapons are good for, and whether that is worth their price.
namespace Balance {
/// Something that one weapon has more of than another.
struct Quality {
    const char* Name;
    float (*Measure)(const Korvane::Weapon::WeaponData&);
    bool IsLessBetter = false;
};
std::span<const Quality> Qualities();

struct PricedWeapon {
    const Korvane::Weapon::WeaponData* Row;
    int Price = 0;    // cash
};
/// What the equipment screen sells in one category, the cheapest first.
std::vector<PricedWeapon> SoldWeapons(const Korvane::Weapon::WeaponTable& table, Korvane::Weapon::WeaponType category);

/// A line for each weapon of one category that nobody would buy, or after which nobody would buy another.
std::vector<std::string> FindFaults(std::span<const PricedWeapon> category);
}
