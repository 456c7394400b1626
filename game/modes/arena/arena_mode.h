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
    const PhaseSpecialUnitDesign* ChooseSpecialUnit(int phase) const;

protected:
    void OnAwake() override;
    void OnGameStart() override;
    /// The match, on the master.
    virtual Routine CoFight() = 0;

    /// Out of this door, after its warning.
    Routine CoSpawnEnemy(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special);
    virtual void HandleEnemyDead(bool isSpecial);

    ArenaRules m_Rules;
    std::vector<ArenaPhase> m_Phases;
    int m_Killed = 0;

private:
    // arena_mode.cpp
    void ListenToPlayers();
    void CheckGameOver();
    int GetExtra(float reward) const;

    // arena_spawning.cpp: one enemy
    void MakeTough(HumanoidCharacterController& enemy, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special, bool isPossessed) const;
    void Arm(HumanoidCharacterController& enemy, const std::vector<Equipment>& weapons, bool leavesWeapon);
    void Dress(HumanoidCharacterController& enemy, const PhaseSpecialUnitDesign* special, bool isPossessed);
    void ShowSpawnDoorGlow(int spawnIndex) { Start(CoShowSpawnDoorGlow(spawnIndex)); }
    Routine CoShowSpawnDoorGlow(int spawnIndex);

    const Korvane::GameMode m_Mode;
    std::string GameTexts::*const m_Mission;
    std::vector<PhaseSpecialUnitDesign> m_SpecialUnits;
    int m_SpecialUnitKilled = 0;
    int m_PlayerAlives = 0;    // in a room
};
}
