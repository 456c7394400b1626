#pragma once

#include "engine/core/enum_name.h"

#include <cstdint>

namespace Korvane {
// clang-format off
/// A skill that the player upgrades in the shop. Profiles store the number.
enum class Skill : int32_t {
    None = -1, ToughSkin, Sprint, DuckAndCover, Adrenaline,
    HardBullet = 10, HawkEye, TargetingPractice, FastReload,
    Preparation = 20, AdvancedArmor, AmmoVest, MedicalVest,
    CriticalHit = 30, Vampire, LoadsOfMoney, Richman,
    BunnyHop = 40, EvasiveManeuver, Ghost, Refuge,
    ReinforcedObstacle = 50, Munitionist, BackupAmmo, MilitarySchool,
    TacticalReload = 60, QuickDraw, Marksmanship, Endurance,
    AdvancedCharge = 70, MoreFrags, EnergyAbsorption, BunkerBuster,
    ArmorSteal = 80, Fugitive, DodgeArtist, Scavenger,
    MoreArmor = 90, SlopedArmor, ArmorPlate, ArmorCollector,
    Frenzy = 100, SurvivalInstinct, LastDitch, Durability,
    AdrenalineShot = 200, BloodPowder, NanoRepair, EmergencyMedicalDrop,
    Adaptation = 210, Morphine, QuickFix, AutoRepair,
};
// clang-format on
}

template <>
struct EnumRange<Korvane::Skill> {
    static constexpr int Min = -1;
    static constexpr int Max = 255;
};
