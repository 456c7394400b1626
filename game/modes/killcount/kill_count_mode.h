#pragma once

#include "game/frame/language_scheme.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/killcount/kill_count_tables.h"

namespace Korvane {
/// Enemies come out of the doors of an arena, phase after phase, until as many have died as all phases send. The modes of
/// this kind differ in their tables. The master sends and counts; the others see what he tells.
class KillCountMode : public GameModeBase {
public:
    using Base = GameModeBase;
    using GameTexts = decltype(I18N::LanguageScheme::game);

    KillCountMode(Korvane::GameMode mode, std::string GameTexts::*mission) : m_Mode(mode), m_Mission(mission) {}

    Korvane::GameMode GameMode() const override { return m_Mode; }
    int ClearCashReward() const override { return m_Rules.ClearCash; }
    int ClearEXPReward() const override { return m_Rules.ClearEXP; }
    float KillCashReward() const override { return m_Rules.KillCash; }
    float KillEXPReward() const override { return m_Rules.KillEXP; }
    int Kills() const override { return m_Killed; }
    int ExtraCashReward() const override { return GetExtra(KillCashReward()); }
    int ExtraEXPReward() const override { return GetExtra(KillEXPReward()); }

    const std::vector<KillCountPhase>& Phases() const { return m_Phases; }
    int TotalKillToClear() const { return m_TotalKillToClear; }
    /// Who comes next in this phase; none is an ordinary enemy.
    const PhaseSpecialUnitDesign* ChooseSpecialUnit(int phase) const;

protected:
    void OnAwake() override;
    void OnGameStart() override;
    /// On the master, before its first enemy.
    virtual void OnPhaseStart(const KillCountPhase& phase) {}

    std::vector<KillCountPhase> m_Phases;

private:
    // kill_count_mode.cpp: the phases
    Routine CoStartGame();
    Routine CoPlayPhase(int index);
    void DropSupplies(const KillCountPhase& phase);
    void SyncNextPhase();
    void ListenToPlayers();
    void CheckGameOver();
    int GetExtra(float reward) const;

    // kill_count_spawning.cpp: one enemy
    Routine CoSpawnEnemy(int spawnIndex, const KillCountPhase& phase, const PhaseSpecialUnitDesign* special);
    void MakeTough(HumanoidCharacterController& enemy, const KillCountPhase& phase, const PhaseSpecialUnitDesign* special,
                   bool isPossessed) const;
    void Arm(HumanoidCharacterController& enemy, const std::vector<Equipment>& weapons, bool leavesWeapon);
    void Dress(HumanoidCharacterController& enemy, const PhaseSpecialUnitDesign* special, bool isPossessed);
    void HandleEnemyDead(bool isSpecial);
    void ShowSpawnDoorGlow(int spawnIndex) { Start(CoShowSpawnDoorGlow(spawnIndex)); }
    Routine CoShowSpawnDoorGlow(int spawnIndex);

    const Korvane::GameMode m_Mode;
    std::string GameTexts::*const m_Mission;
    KillCountRules m_Rules;
    std::vector<PhaseSpecialUnitDesign> m_SpecialUnits;
    int m_Spawned = 0, m_Killed = 0, m_SpecialUnitKilled = 0;    // in the match
    int m_TotalKillToClear = 0;
    int m_PlayerAlives = 0;    // in a room
};
}
