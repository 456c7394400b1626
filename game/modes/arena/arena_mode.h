#pragma once

#include "game/modes/arena/arena_tables.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
/// How the rules of a mode differ from those of other `ArenaMode`s. The phases and the special units of a mode are in tables instead.
struct ArenaRules {
    static constexpr std::string_view ZombiePool = "EnemyZombie";

    std::string_view EnemyPool = "Enemy";         // name of the pool that the enemies come from
    bool WaitsForLastDeath = false;               // a phase begins only when all enemies of the previous phase are dead
    bool OnlySpecialUnits = false;                // there are no ordinary enemies
    bool EnemiesDropWeapons = true;               // in single play, ordinary soldiers drop their weapons when they die
    bool SpecialUnitsCountAsOrdinary = false;     // special units may drop their weapons, too, and possessed ones gain health and armor
    bool RespawnTimeIgnoresSpawnSpeed = false;    // false: the spawn speed that the player has chosen changes the respawn time
    int AmmoBoxFactor = 1;                        // multiplies `ArenaPhase::AmmoDrops`
};

/// Base class of the modes in which units come out of the doors of an arena. The tables of the mode (`arena_tables.h`) describe the units.
/// The master spawns them and counts the kills.
class ArenaMode : public GameModeBase {
public:
    const std::vector<ArenaPhase>& Phases() const { return m_Phases; }
    /// Chooses at random which unit is spawned next in this phase. Returns null for an ordinary unit.
    virtual const PhaseSpecialUnitDesign* ChooseSpecialUnit(int phase) const;

protected:
    explicit ArenaMode(Korvane::GameMode mode, ArenaRules rules = {}) : GameModeBase(mode), m_Rules(rules) {}

    void OnAwake() override;
    void OnGameStart() override;
    /// Spawns the units of the whole match. Runs only on the master.
    virtual Routine CoRunMatch() = 0;

    /// Returns the team of the units that come out of the doors.
    virtual UnitTeam SpawnedTeam() const { return UnitTeam::Enemy; }
    /// Spawns one unit at each door, after a warning. Calls `tryReservePlace` before each unit: it returns whether one more unit may spawn
    /// and, if so, counts it. The first refusal ends the routine.
    Routine CoSpawnAtEachDoor(int phase, std::function<bool()> tryReservePlace);
    /// Spawns `count` units: one at each door, then again after each `respawnTime`. Spawns none while `maxAlive` or more units of their
    /// team are alive.
    Routine CoSpawnUnits(int phase, int count, int maxAlive, float respawnTime);
    /// Spawns all units of the phase. Their number and the respawn time are adapted to the match.
    Routine CoSpawnPhase(int phase);
    /// Returns the health or armor of an ordinary unit in this match. `basicValue` is the one in the table.
    virtual float GetToughness(float basicValue) const { return Scaled::TeamToughness(basicValue); }
    /// Called on the master when a unit has been spawned with its weapon and gear.
    virtual void OnUnitSpawned(HumanoidCharacterController& unit) {}
    /// Called on the master when a unit has died. Gives all players the bounty for it.
    virtual void HandleUnitDead(bool isSpecial);

    /// Returns the special units that may appear in this phase.
    std::vector<const PhaseSpecialUnitDesign*> GetEligibleUnits(int phase) const;

    ArenaRules m_Rules;
    std::vector<ArenaPhase> m_Phases;
    std::vector<PhaseSpecialUnitDesign> m_SpecialUnits;
    int m_Spawned = 0;    // units that `CoSpawnUnits` has spawned in this match

private:
    // Defined in arena_spawning.cpp. `special` is null for an ordinary unit.
    Routine CoSpawnUnit(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special);
    UnitSpawnData DescribeUnit(Vec2 position, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special) const;
    UnitSpawnData DescribeSoldier(Vec2 position, bool isSpecial) const;
    void SetOrdinaryStrength(UnitSpawnData& unit, const ArenaPhase& phase) const;
    void ShowSpawnDoorGlow(int spawnIndex);
};
}
