#pragma once

#include "game/frame/player_records.h"

#include <span>

namespace Korvane {
// clang-format off
/// What a player's own gear can change, of him and of what he holds.
enum class GearStat {
    None,
    // By a share: -0.1 is a tenth less.
    Damage, Spread, ReloadTime, MaxAmmo, PickupAmmo, MoveSpeed, LeapSpeed, MaxStamina, StaminaRecovery, Meds, DetectTime, RespawnTime, EXP,
    BlastHurts, FlameHurts, BurningHurts, PassedShotHurts, HurtsReloading, HurtsLeaping, AnythingHurts,
    VestAmmo,                  // beyond what the weapon takes; `MaxAmmo` also brings rounds along
    Absorption,                // what his armour takes of a hit
    Shield, ShieldedFlame,     // what his shield takes, and what it leaves of a flame
    // By whole points.
    Health, Armor, Grenades, Dodge, CriticalHit, StoppingPower, HealthRegeneration, ArmorRegeneration, ArmorIgnores,
    MedHeals, MedCount,
    ShieldRests,    // seconds
};
// clang-format on

struct GearEffect {
    GearStat Stat = GearStat::None;
    float Change = 0;
    /// As its description says it.
    float Promised() const;
};

/// What he wears, and what it does there, in the order in which its description tells it.
struct GearEntry {
    Equipment Item;    // of a gadget, the first of its four levels; all do the same
    GearEffect Effects[4];
};
/// Null for what only looks good.
const GearEntry* FindGear(Equipment item);

/// 0 if the item doesn't change this.
float GearChange(Equipment item, GearStat stat);
/// One for each thing in the loadout that changes this. Each place takes its own level of a gadget.
std::vector<float> GearChanges(const PerkEquipment& loadout, GearStat stat);
}
