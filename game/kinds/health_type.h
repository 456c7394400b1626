#pragma once

#include <cstdint>

namespace Korvane {
enum class HealthType : int { Organic = 0, Obstacle = 1, Vehicle = 2 };
/// The particles that fly off when something is hit.
enum class BloodType : int { Blood = 0, Spark = 1 };

/// What has healed a character.
enum class HealthHealType : uint8_t {
    ItemPickup = 0,
    HealingWeapon,
    Medkit,    // a healing item that the player carries
    DeployableMedkit,
    MedicBag,
    Regeneration = 10,
    SkillAdrenaline = 100,
    SkillMedicalVest,
    SkillVampire,
    SkillEnergyAbsorption,
    SkillAdrenalineShot,
    PrivilegePartnersInWar = 200,
    PrivilegeAdvancedResupplyPackage,
    PrivilegeHardToKill,
    Unknown = 255
};
}
