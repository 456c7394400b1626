#pragma once

#include "game/kinds/weapon_attachment_type.h"

#include <span>
#include <string_view>

namespace Korvane {
// clang-format off
/// What a gadget can change of its weapon.
enum class WeaponStat {
    None, Damage, FireRate, Range, Spread, PenetrationDamage, ExplosionRadius, ReloadTime, ClipSize, MaxAmmo, PickupAmmo,
    ShotDamage,    // of all pellets in one
    OwnSpread,     // by a share of the weapon's own, not of what is left of it
    WholeSpread,   // with what the rounds have added
    ExtraAmmo,     // beyond what the weapon itself can take
    Penetration, StoppingPower,              // by whole points
    PenetrationTimes, StoppingPowerTimes,    // by so many times what there is
};
// clang-format on

struct GadgetEffect {
    WeaponStat Stat = WeaponStat::None;
    float Change = 0;    // a share, -0.1 is a tenth less, where the stat says nothing else
    /// As its description says it.
    float Promised() const;
};

/// What sits on a weapon, and what it does there, in the order in which its description tells it.
struct GadgetEntry {
    std::string_view Text;    // of `items.inc`
    Weapon::WeaponAttachmentType Kind;
    GadgetEffect Effects[5];
};
std::span<const GadgetEntry> GadgetTable();
}
