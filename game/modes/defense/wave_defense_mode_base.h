#pragma once

#include "game/battle/display_texts.h"
#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/framework/design_records.h"

#include <map>

namespace Korvane {
/// Wave after wave comes for a small place, from both sides. What the players earn with each they spend at the stalls that
/// stand there. Against whom they fight is the matter of the two modes.
class WaveDefenseModeBase : public WaveModeBase {
public:
    /// What each mode has of its own.
    struct Setup {
        const char *PrepareMusic, *BattleMusic;
        GotScoreType KilledBossMessage;
        float SentryGunHealth, SentryGunDamage, SentryGunUpgradeHealth, SentryGunUpgradeDamage;
        float BarricadeHealth, BarricadeUpgradeHealth;
        std::vector<GameDifficultyPhase> Phases;
    };

    static WaveDefenseModeBase& Instance() { return static_cast<WaveDefenseModeBase&>(*GameModeBase::Instance()); }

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

protected:
    WaveDefenseModeBase(Korvane::GameMode mode, Setup setup);
    void OnAwake() override;
    void OnGameStart() override;

    /// `waveBonus` counts the waves before this one.
    virtual BaseCharacterController& SpawnEnemyConcrete(Vec2 place, const GameDifficultyPhase& phase, float waveBonus) = 0;
    virtual BaseCharacterController& SpawnEnemyBossConcrete(Vec2 place, float waveBonus) = 0;

private:
    // The waves, on the master.
    Routine CoStartGame();
    Routine CoWave(size_t phase);
    Routine CoSpawnWave(size_t phase, int count);
    void SpawnEnemy(int side, size_t phase);
    void SpawnEnemyBoss(int side);
    void GivePoints(int reward, int least);

    int GetWavesLeft() const override { return m_TotalWavesToClear - Wave(); }
    bool IsEndless() const override { return m_InfiniteMode; }
    void OnFight() override;
    void OnWaveComplete() override;
    void SetDefensePoints(int points);
    void GiveDP(int amount);
    void SyncMaxConstructionLevel(int level) { m_MaxConstructionLevel = level; }

    const Setup m_Setup;
    bool m_InfiniteMode = false;
    int m_TotalWavesToClear = 0;    // of a match that ends
    int m_DefensePoints = 0, m_MaxConstructionLevel = 3;
    int m_EarnedPoints = 0;                 // by each player, since the match began
    std::map<int, int> m_ChargedPoints;     // to the master's friends, by their numbers
    size_t m_Phase = 0;
    int m_RemainKillForClear = 0, m_CurrentSpawned = 0;    // bosses take nobody's place
};
}
