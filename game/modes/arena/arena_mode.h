#pragma once

#include "game/frame/language_scheme.h"
#include "game/modes/arena/arena_tables.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
/// Enemies come out of the doors of an arena, as its tables say, and the match is lost when nobody stands against them any
/// more. The master sends and counts; the others see what he tells.
class ArenaMode : public GameModeBase {
public:
    using Base = GameModeBase;
    using GameTexts = decltype(I18N::LanguageScheme::game);

    ArenaMode(Korvane::GameMode mode, std::string GameTexts::*mission) : m_Mode(mode), m_Mission(mission) {}

    Korvane::GameMode GameMode() const override { return m_Mode; }
    int ClearCashReward() const override { return m_Rules.ClearCash; }
    int ClearEXPReward() const override { return m_Rules.ClearEXP; }
    float KillCashReward() const override { return m_Rules.KillCash; }
    float KillEXPReward() const override { return m_Rules.KillEXP; }
    int Kills() const override { return m_Killed; }
    int ExtraCashReward() const override { return GetExtra(KillCashReward()); }
    int ExtraEXPReward() const override { return GetExtra(KillEXPReward()); }

    const std::vector<ArenaPhase>& Phases() const { return m_Phases; }
    /// Who comes next in this phase; none is an ordinary enemy.
    virtual const PhaseSpecialUnitDesign* ChooseSpecialUnit(int phase) const;

protected:
    void OnAwake() override;
    void OnGameStart() override;
    /// The match, on the master.
    virtual Routine CoFight() = 0;

    /// On the master, when the match begins: who has to die for it to be lost.
    virtual void ListenToPlayers() { LoseWithLastPlayer(); }

    /// The side that comes out of the doors.
    virtual UnitTeam Newcomers() const { return UnitTeam::Enemy; }
    /// One out of each door, after its warning. `takePlace` says whether one more may come, and counts him.
    Routine CoSpawnPass(int phase, std::function<bool()> takePlace);
    /// So many, one pass after another, while fewer than `maxSpawn` of their side stand.
    Routine CoSpawnCount(int phase, int count, int maxSpawn, float respawnTime);
    /// All of a phase, on this match's difficulty and at its pace.
    Routine CoSpawnPhase(int phase);
    /// The pool of those who fight for the enemy.
    virtual std::string_view GetEnemyUnit() const { return "Enemy"; }
    bool AreZombies() const { return GetEnemyUnit() == ZombieUnit; }
    static constexpr std::string_view ZombieUnit = "EnemyZombie";
    /// He stands there, armed and dressed.
    virtual void OnNewcomer(HumanoidCharacterController& unit) {}
    virtual void HandleNewcomerDead(bool isSpecial);
    /// As all weapons of an arena are: with what chance has mounted on them.
    static void FitOut(Weapon::WeaponBase& weapon);

    /// Who may come in this phase.
    std::vector<const PhaseSpecialUnitDesign*> GetEligibleUnits(int phase) const;

    ArenaRules m_Rules;
    std::vector<ArenaPhase> m_Phases;
    std::vector<PhaseSpecialUnitDesign> m_SpecialUnits;
    int m_Killed = 0, m_Spawned = 0;    // of those sent by `CoSpawnCount`

private:
    // arena_mode.cpp
    int GetExtra(float reward) const;

    // arena_spawning.cpp: one of them
    Routine CoSpawn(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special);
    UnitSpawnData Describe(Vec2 place, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special) const;
    void ShowSpawnDoorGlow(int spawnIndex);

    const Korvane::GameMode m_Mode;
    std::string GameTexts::*const m_Mission;
    int m_SpecialUnitKilled = 0;
};
}
