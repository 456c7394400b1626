#pragma once

#include "game/modes/framework/game_mode_base.h"

class Label;

namespace Korvane {
struct WavePlan {
    int CounterSeconds;                              // length of the countdown before each wave
    int Phases;                                      // number of phases; each is harder than the one before
    int WavesPerPhase[7] = {1, 1, 2, 3, 4, 4, 4};    // one number for each difficulty, from `Easy` to `HellsHighway`
};

/// Base class of modes in which the players defend a place against waves of enemies. A wave begins after a countdown and ends when all its
/// enemies are dead; then the players have time to prepare for the next one. The match is won after the last wave. The master runs the
/// waves and sends a message to the other machines when each part begins. The derived modes spawn the enemies.
class WaveModeBase : public GameModeBase {
public:
    Ref<Label> m_WaveText;    // set by the scene

    int Wave() const { return m_Wave; }    // counts from 1
    int GetWavesLeft() const;              // includes the current wave until it is won

protected:
    WaveModeBase(Korvane::GameMode mode, const WavePlan& plan) : GameModeBase(mode), m_Plan(plan) {}
    void OnAwake() override;
    void OnGameStart() override;

    int PhaseIndex() const;    // counts from 0; a match without end stays in the last phase
    /// Whether enemies of the current wave are left. Only valid on the master.
    bool IsFighting() const { return m_IsFighting; }

    // Only the master calls these functions.

    /// Called before the countdown to each wave.
    virtual void OnBeforeWave() {}
    /// Starts to spawn the enemies of the current wave.
    virtual void SpawnWave() = 0;
    /// How the enemies of one kind are spawned: `CountPerInterval` at each interval, unless `MaxAlive` or more of them are alive.
    struct SpawnPlan {
        int Count;    // in the whole wave
        int MaxAlive;
        float Interval;    // seconds
        int CountPerInterval = 1;
    };
    /// Spawns enemies of the current wave over time. `spawn` creates one enemy.
    void SpawnOverTime(const SpawnPlan& plan, std::function<BaseCharacterController&()> spawn);
    /// From now on the match is lost if the headquarters is destroyed. `warn` is called when it is hit, at most once in `WarningSeconds`.
    void WatchHeadquarters(BaseCharacterController& headquarters, std::function<void()> warn);

    // Called on all machines.
    virtual void OnFight() {}           // called when the enemies of the wave begin to appear
    virtual void OnWaveComplete() {}    // called when all enemies of the wave are dead, except after the last wave
    virtual void OnPreparation() {}     // called at the start of the pause before the next wave

    static constexpr float WarningSeconds = 5;    // how long a warning is shown

    int m_EnemiesLeft = 0;    // of the current wave, including those who aren't spawned yet; only on the master

private:
    bool IsEndless() const;
    Routine CoRunWaves();
    Routine CoSpawnOverTime(SpawnPlan plan, std::function<BaseCharacterController&()> spawn);
    void SetWave(int wave);
    void ShowWavesLeft() const;
    void SyncWaveStartCounter(int wave);
    void SyncWaveComplete(int wave);
    Routine CoWaveStartCounter();
    Routine CoWaveComplete();

    const WavePlan m_Plan;
    int m_Wave = 0;    // if this machine loads slowly, a message of the master may set it before `OnGameStart`
    int m_SurvivedWaves = 0;
    bool m_IsFighting = false;
    double m_NextWarningAt = 0;    // game seconds
};
}
