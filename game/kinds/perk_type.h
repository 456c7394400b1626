#pragma once

#include <cstdint>

namespace Korvane {
/// The class of a player's soldier, with its own bonuses, weapons and special gear. Profiles store the number.
enum class PerkType : int32_t {
    Gunslinger = 0,
    Juggernaut = 1,
    Rifleman = 2,
    Shotgunner = 3,
    AssaultRecon = 4,
    MachineGunner = 5,
    Specialist = 6,
    Demolition = 7,
    Marksman = 8,
    CombatSniper = 9,
    Pyromaniac = 10,
    Technician = 11,
    Infiltrator = 12,
    FieldMedic = 13,
    Support = 14,
    CQCSpecialist = 15,
    Shield = 16,
    Corpsman = 17,
    FieldOfficer = 18,
    Grenadier = 19,
    Tactician = 20,
    HeavyWeapon = 21,
};
}
