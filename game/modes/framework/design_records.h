#pragma once

#include "engine/core/math.h"
#include "game/characters/base_character_controller.h"
#include "game/kinds/equipment.h"

#include <string>
#include <vector>

// Descriptions of the units that modes spawn. `GameDifficultyPhase` and `UnitDesign` hold basic values, which the functions of
// `Scaled` (`difficulty_factors.h`) adapt to the difficulty of the match. `UnitSpawnData` holds the adapted values.

namespace Korvane {
/// The enemies in one phase of a match. Most modes have several phases, each harder than the one before.
struct GameDifficultyPhase {
    std::vector<Equipment> weapons{};    // each ordinary enemy gets one of these at random
    int spawnCount = 0;                  // enemies in the phase; wave modes add some with each wave
    float enemyHP = 0, enemyAP = 0;
    int armorChance = 0;       // percent of the ordinary enemies that wear armor
    float enemySpeed = 0;      // 1 is 10 units a second
    float respawnTime = 0;     // seconds between two enemies, or groups of them
    int maxSpawn = 0;          // maximum number of these enemies alive at once
    float initialDelay = 0;    // seconds before the first enemies of the phase
};

/// A special enemy, with values and a color of its own.
struct UnitDesign {
    std::string Name;
    float HP = 0, AP = 0;
    float MoveSpeed = 0;               // 1 is 10 units a second
    std::vector<Equipment> Weapons;    // each unit gets one of these at random; if empty, one of its phase's weapons
    Color UnitColor;
    Equipment HeadGear{}, BackGear{};
    float UnitScale = 1;    // size factor of zombies; other units ignore it

    bool HasOwnWeapons() const { return !Weapons.empty(); }
};

enum class BossRank : uint8_t { None, Micro, Mini };

struct PhaseSpecialUnitDesign : UnitDesign {
    BossRank Rank = BossRank::None;
    int SpawnPhase = 0;    // index of the first phase in which this unit may appear
};

/// Which random attachments a soldier's weapon gets. Those of `RandomButUnsent` are only on the master, and other machines don't show them.
enum class AttachmentChoice : uint8_t { None, Random, RandomButUnsent };

/// Everything that the functions of `Units` (`unit_spawning.h`) need to spawn one unit.
struct UnitSpawnData {
    Korvane::UnitTeam UnitTeam = Korvane::UnitTeam::Enemy;
    std::string UnitName;    // name of the unit's pool; if empty, the pool of its team's soldiers
    Vec2 Position;
    float Health = 0, Armor = 0;
    float MaxArmor = 0;                // ignored if it is less than `Armor`
    float MoveSpeed = 0;               // 1 is 10 units a second
    float AttackDistance = 0;          // units
    float PredelayTimeToAttack = 0;    // seconds with a target in range until the first attack
    int StumbleResistance = 0;         // chance, in percent, that a hard hit doesn't make the unit stumble
    Color UnitColor;
    float UnitScale = 0;    // size factor; 0: as set by the template
    Equipment Weapon{}, CosmeticHat{}, CosmeticBack{}, CosmeticChest{};
    bool WearsDefaultGear = false;    // wears `GetSoldierHat()` and `GetSoldierPack()` instead of `CosmeticHat` and `CosmeticBack`
    float Damage = 0;                 // of the weapon; 0: as set by the weapon
    AttachmentChoice RandomAttachments = AttachmentChoice::Random;
    std::vector<Equipment> Attachments;    // always mounted, besides the random ones
    bool DropsWeapon = false;              // on death, drops the weapon for the players; otherwise the weapon disappears
    bool RunsToFarTargets = false;         // runs as long as its target is far away
    bool BulletsPierce = false;            // its bullets can pierce a target and hit the next one
    bool DropsPresentsAtChristmas = true;
    bool WearsHatAtChristmas = true;    // a Santa hat, instead of its own hat
    bool IsPossessed = false;           // a faster and usually tougher enemy at Halloween; set by `Units::MaybePossessAtHalloween`

    // Only for units that follow a character.
    Ref<BaseCharacterController> FollowTarget;    // if null, the unit stays where it is
    float PositionOffset = 0;                     // units to the right of `FollowTarget`

    /// Sets the gear that the unit wears, instead of the default gear.
    void SetGear(Equipment hat, Equipment pack, Equipment chest = {})
    {
        WearsDefaultGear = false;
        CosmeticHat = hat;
        CosmeticBack = pack;
        CosmeticChest = chest;
    }
};
}
