#pragma once

#include "game/modes/arena/arena_tables.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
/// How an arena differs from the others, beyond its phases and special units.
struct ArenaRules {
    static constexpr std::string_view Zombie = "EnemyZombie";

    std::string_view Enemy = "Enemy";    // the pool of those who fight for him
    bool WaitsForLastDeath = false;      // the next phase comes, announced, when the last one is beaten
    bool OnlySpecialUnits = false;
    bool EnemiesLeaveWeapons = true;         // to a player who is alone
    bool SpecialUnitsAreSoldiers = false;    // they leave theirs, too, and grow as tough as others when they are possessed
    bool KeepsItsPace = false;               // its passes are as long at every spawn speed
    int AmmoBoxFactor = 1;
};

/// Enemies come out of the doors of an arena, as its tables say, and the match is lost when nobody stands against them any
/// more. The master sends and counts; the others see what he tells.
class ArenaMode : public GameModeBase {
public:
    const std::vector<ArenaPhase>& Phases() const { return m_Phases; }
    /// Who comes next in this phase; none is an ordinary enemy.
    virtual const PhaseSpecialUnitDesign* ChooseSpecialUnit(int phase) const;

protected:
    explicit ArenaMode(Korvane::GameMode mode, ArenaRules rules = {}) : GameModeBase(mode), m_Rules(rules) {}

    void OnAwake() override;
    void OnGameStart() override;
    /// The match, on the master.
    virtual Routine CoFight() = 0;

    /// The side that comes out of the doors.
    virtual UnitTeam Newcomers() const { return UnitTeam::Enemy; }
    /// One out of each door, after its warning. `takePlace` says whether one more may come, and counts him.
    Routine CoSpawnPass(int phase, std::function<bool()> takePlace);
    /// So many, one pass after another, while fewer than `maxSpawn` of their side stand.
    Routine CoSpawnCount(int phase, int count, int maxSpawn, float respawnTime);
    /// All of a phase, on this match's difficulty and at its pace.
    Routine CoSpawnPhase(int phase);
    /// What the health or armour of an ordinary newcomer becomes in this match.
    virtual float GetToughness(float value) const { return Scaled::Toughness(value); }
    /// He stands there, armed and dressed.
    virtual void OnNewcomer(HumanoidCharacterController& unit) {}
    /// A special one brings twice as much again as all kills do.
    virtual void HandleNewcomerDead(bool isSpecial);
    /// As all weapons of an arena are: with what chance has mounted on them.
    static void FitOut(Weapon::WeaponBase& weapon);

    /// Who may come in this phase.
    std::vector<const PhaseSpecialUnitDesign*> GetEligibleUnits(int phase) const;

    ArenaRules m_Rules;
    std::vector<ArenaPhase> m_Phases;
    std::vector<PhaseSpecialUnitDesign> m_SpecialUnits;
    int m_Spawned = 0;    // by `CoSpawnCount`

private:
    // arena_spawning.cpp: one of them
    Routine CoSpawn(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special);
    UnitSpawnData Describe(Vec2 place, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special) const;
    void ShowSpawnDoorGlow(int spawnIndex);
};
}
