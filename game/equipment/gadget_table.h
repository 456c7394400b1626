#pragma once

#include "game/kinds/weapon_attachment_type.h"

#include <span>
#include <string_view>

namespace Korvane {
// clang-format off
/// The values of a weapon that a mounted gadget can change.
enum class WeaponStat {
    None,

    // Gadgets change these values by a share: -0.1 makes them a tenth lower.
    Damage,
    FireRate,       // the time between two shots
    Range, PenetrationDamage, ExplosionRadius, ReloadTime, ClipSize, MaxAmmo, PickupAmmo,
    SlugDamage,     // damage of a slug: one projectile with the damage of all pellets
    BonusAmmo,      // the part of the maximum reserve ammo that comes from bonuses
    // These three all change the spread:
    Spread,         // by a share of the spread that includes the weapon's upgrades and the player's gear
    RawSpread,      // by a share of the weapon's own spread, without any bonuses
    TotalSpread,    // by a share of the spread after the changes by `Spread` and `RawSpread`

    // Gadgets add a number to these values.
    Penetration, StoppingPower,

    // Gadgets add a multiple of the value to it: 5 makes it six times as high.
    PenetrationTimes, StoppingPowerTimes,
};
// clang-format on

struct GadgetEffect {
    WeaponStat Stat = WeaponStat::None;
    float Change = 0;
    /// The number in the gadget's description: the change without its sign. A share is converted to percent.
    float DisplayValue() const;
};

/// The effects of a gadget that is mounted on a weapon. Its description shows them in the same order.
struct GadgetEntry {
    std::string_view Text;    // key of the gadget's name, as in `items.inc`
    Weapon::WeaponAttachmentType Kind;
    GadgetEffect Effects[5];
};
std::span<const GadgetEntry> GadgetTable();
}
