/*
 * Converts weapon animation types to text and back through one table, so both directions agree on
 * every name. A value without a row comes out as its decimal number, which the reverse conversion
 * doesn't accept.
 */
#include "game/weapons/weapon_kinds.h"

using Korvane::Weapon::WeaponAnimationType;

namespace {
struct Entry {
    WeaponAnimationType Type;
    std::string_view Name;
};
constexpr Entry AnimationTypes[] = {
    {WeaponAnimationType::Pistol, "Pistol"},   {WeaponAnimationType::Rifle, "Rifle"},
    {WeaponAnimationType::Shotgun, "Shotgun"}, {WeaponAnimationType::RocketLauncher, "RocketLauncher"},
    {WeaponAnimationType::Minigun, "Minigun"}, {WeaponAnimationType::Revolver, "Revolver"},
    {WeaponAnimationType::Zombie, "Zombie"},   {WeaponAnimationType::Vehicle, "Vehicle"},
};
}

template <>
std::string EnumName(WeaponAnimationType type)
{
    for (const Entry& entry : AnimationTypes) {
        if (entry.Type == type)
            return std::string(entry.Name);
    }
    return std::to_string(static_cast<int>(type));
}

template <>
std::optional<WeaponAnimationType> EnumValue(std::string_view name)
{
    for (const Entry& entry : AnimationTypes) {
        // The whole name must match, including case: "Rifle" is found, "rifle" isn't.
        if (entry.Name == name)
            return entry.Type;
    }
    return std::nullopt;
}
