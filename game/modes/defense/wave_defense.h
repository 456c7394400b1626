#pragma once

#include "game/battle/display_texts.h"
#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/framework/design_records.h"

#include <map>

namespace Korvane {
/// Wave after wave comes for a small place, from both sides. What the players earn with each they spend at the stalls that
/// stand there.
class WaveDefense : public WaveModeBase {
public:
    /// What differs between soldiers and the dead.
    struct Setup {
        Korvane::GameMode Mode;
        const char *PrepareMusic, *BattleMusic;
        GotScoreType KilledBossMessage;
        float SentryGunHealth, SentryGunDamage, SentryGunUpgradeHealth, SentryGunUpgradeDamage;
        float BarricadeHealth, BarricadeUpgradeHealth;
        std::vector<GameDifficultyPhase> Phases;
        /// `waveBonus` counts the waves before this one.
        BaseCharacterController& (*SpawnEnemy)(Vec2 place, const GameDifficultyPhase& phase, float waveBonus);
        BaseCharacterController& (*SpawnBoss)(Vec2 place, float waveBonus);
    };
    static const Setup Soldiers, Dead;    // wave_defense_designs.cpp

    explicit WaveDefense(const Setup& setup);
    static WaveDefense& Instance() { return *GameModeBase::Instance()->As<WaveDefense>(); }

    // Set by the scene.
    Ref<Label> m_DefensePointsText;

    const Setup& GetSetup() const { return m_Setup; }
    int DefensePoints() const { return m_DefensePoints; }    // of the player at this machine
    void SpendDefensePoints(int points) { SetDefensePoints(m_DefensePoints - points); }
    /// Takes points from a player, if he can have so many. On the master.
    bool Charge(int player, int points);
    /// No building gets beyond it. The master raises it, for everybody.
    int MaxConstructionLevel() const { return m_MaxConstructionLevel; }
    void RaiseMaxConstructionLevel();
    /// For good, it is in his hand; what he held is gone.
    void CreateAndReplaceWeapon(Equipment equipment) const;

    PlayerKit DescribePlayer() const override;

private:
    void OnAwake() override;
    void OnGameStart() override;

    // The waves, on the master.
    void OnWaveNear() override;
    void SendWave() override;
    Routine CoSpawnWave(const GameDifficultyPhase& design, int count);
    void SpawnEnemy(int side, const GameDifficultyPhase& design);
    void SpawnEnemyBoss(int side);
    void GivePoints(int reward, int least);

    void OnFight() override;
    void OnWaveComplete() override;
    void SetDefensePoints(int points);
    void GiveDP(int amount);
    void SyncMaxConstructionLevel(int level) { m_MaxConstructionLevel = level; }

    const Setup& m_Setup;
    int m_DefensePoints = 0, m_MaxConstructionLevel = 3;
    int m_EarnedPoints = 0;                // by each player, since the match began
    std::map<int, int> m_ChargedPoints;    // to the master's friends, by their numbers
    int m_CurrentSpawned = 0;              // bosses take nobody's place
};
}
