#pragma once

#include "game/battle/display_texts.h"
#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/framework/design_records.h"

#include <map>

namespace Korvane {
/// The players defend a small place against waves of enemies from both sides. Kills and completed waves bring defense points, which the
/// players spend at the shops in the level.
class WaveDefense : public WaveModeBase {
public:
    /// Everything in which a match against soldiers differs from one against zombies.
    struct Setup {
        Korvane::GameMode Mode;
        const char *PrepareMusic, *BattleMusic;
        GotScoreType KilledBossMessage;
        float SentryGunHealth, SentryGunDamage, SentryGunUpgradeHealth, SentryGunUpgradeDamage;
        float BarricadeHealth, BarricadeUpgradeHealth;
        std::vector<GameDifficultyPhase> Phases;
        BaseCharacterController& (*SpawnEnemy)(Vec2 position, const GameDifficultyPhase& phase, float earlierWaves);
        BaseCharacterController& (*SpawnBoss)(Vec2 position, float earlierWaves);
    };
    static const Setup Soldiers, Zombies;    // wave_defense_designs.cpp

    explicit WaveDefense(const Setup& setup);
    static WaveDefense& Instance() { return *GameModeBase::Instance()->As<WaveDefense>(); }

    // Set by the scene.
    Ref<Label> m_DefensePointsText;

    const Setup& GetSetup() const { return m_Setup; }
    /// Returns the points of the local player. All players earn the same, but each spends them alone.
    int DefensePoints() const { return m_DefensePoints; }
    void SpendDefensePoints(int points) { SetDefensePoints(m_DefensePoints - points); }
    /// Takes defense points from the player with this number in the room. Returns false, and takes none, if the player has fewer. The
    /// master doesn't know exactly how many points another player has left, so it compares with the most that are possible. Only the
    /// master calls it.
    bool TryCharge(int player, int points);
    /// Returns the level up to which the players can upgrade buildings.
    int MaxConstructionLevel() const { return m_MaxConstructionLevel; }
    /// Raises the level on all machines. Does nothing on machines other than the master.
    void RaiseMaxConstructionLevel();
    /// Replaces the weapon in the local player's hand by a new one.
    void CreateAndReplaceWeapon(Equipment equipment) const;

    PlayerKit DescribePlayer() const override;

private:
    void OnAwake() override;
    void OnGameStart() override;

    // The waves. Only the master calls these functions.
    void OnBeforeWave() override;
    void SpawnWave() override;
    Routine CoSpawnWave(const GameDifficultyPhase& design, int count);
    void SpawnEnemy(int side, const GameDifficultyPhase& design);
    void SpawnEnemyBoss(int side);
    void ShareDefensePoints(int points, int minForEachPlayer = 0);
    bool TryChargeRemotePlayer(int player, int points);

    // Called on all machines.
    void OnFight() override;
    void OnWaveComplete() override;
    void SetDefensePoints(int points);
    void GiveDP(int amount);
    void SyncMaxConstructionLevel(int level) { m_MaxConstructionLevel = level; }

    const Setup& m_Setup;
    int m_DefensePoints = 0, m_MaxConstructionLevel = 3;
    int m_EarnedPoints = 0;                         // defense points given to every player since the match began; all get the same
    std::map<int, int> m_PointsSpentOnBuildings;    // what `TryCharge` took from other players; the keys are their numbers in the room
    int m_CurrentSpawned = 0;                       // living enemies, without bosses
};
}
