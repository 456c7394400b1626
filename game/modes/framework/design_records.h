#pragma once

#include "engine/core/math.h"
#include "game/characters/base_character_controller.h"

#include <string>
#include <vector>

// How modes describe what they send into the field. Health, armour, speeds and counts are those of the design; the match's
// difficulty makes of them what is really met.

namespace Korvane {
/// One stretch of a mode that grows harder.
struct GameDifficultyPhase {
    std::vector<Equipment> weapons{};    // each ordinary enemy draws one
    int spawnCount = 0;
    float enemyHP = 0, enemyAP = 0;
    int armorChance = 0;    // percent of the ordinary enemies
    float enemySpeed = 0;
    float respawnTime = 0;     // seconds between two groups
    int maxSpawn = 0;          // alive at once
    float initialDelay = 0;    // seconds
};

/// An enemy with a name: more of everything, and a colour of his own.
struct UnitDesign {
    std::string Name;
    float HP = 0, AP = 0, MoveSpeed = 0;
    std::vector<Equipment> Weapons;    // each unit draws one; none: those of its phase
    Color UnitColor;
    Equipment HeadGear{}, BackGear{};
    float UnitScale = 1;    // of a zombie

    bool HasOwnWeapons() const { return !Weapons.empty(); }
};

enum class BossRank : uint8_t { None, Micro, Mini };

struct PhaseSpecialUnitDesign : UnitDesign {
    BossRank Boss = BossRank::None;
    int SpawnPhase = 0;    // the first in which he may come, from 0
};

/// What chance mounts on a soldier's weapon.
enum class GadgetChoice : uint8_t { None, Random, RandomUnseen };    // unseen: the other machines don't hear of it

/// All that it takes to put one unit somewhere.
struct UnitSpawnData {
    Korvane::UnitTeam UnitTeam = Korvane::UnitTeam::Enemy;
    std::string UnitName;    // its pool; none: that of its side's soldiers
    Vec2 Position;
    float Health = 0, Armor = 0;
    float MaxArmor = 0;    // if it is more than what he comes with
    float MoveSpeed = 0;
    float AttackDistance = 0;          // units
    float PredelayTimeToAttack = 0;    // seconds
    int StumbleResistance = 0;         // percent
    Color UnitColor;
    float UnitScale = 0;    // 0: as he was made
    Equipment Weapon{}, CosmeticHat{}, CosmeticBack{}, CosmeticChest{};
    bool DressesByDifficulty = false;    // as all soldiers of the match do
    float Damage = 0;                    // of his weapon; 0: as it was made
    GadgetChoice Gadgets = GadgetChoice::Random;
    std::vector<Equipment> Attachments;    // sure to be mounted
    bool LeavesWeapon = false;
    bool HurriesFromAfar = false;                     // until the fight is near
    bool ShootsThrough = false;                       // his bullets go on behind whom they hit
    bool BringsGifts = true, WearsSantaHat = true;    // at Christmas
    bool IsPossessed = false;

    // Of somebody who stays with another.
    Ref<BaseCharacterController> FollowTarget;    // none: he waits where he is
    float PositionOffset = 0;                     // units to the right of whom he follows

    /// This, and not what all soldiers of the match wear.
    void Wear(Equipment hat, Equipment pack, Equipment chest = {})
    {
        DressesByDifficulty = false;
        CosmeticHat = hat;
        CosmeticBack = pack;
        CosmeticChest = chest;
    }
};
}
