#pragma once

#include "game/modes/framework/game_mode_base.h"

class Label;

namespace Korvane {
/// Something is held against one wave after the other. The master leads; everybody hears the countdown, the start, the end,
/// and how long he may breathe. What a wave is made of is the matter of the modes.
class WaveModeBase : public GameModeBase {
public:
    Ref<Label> m_WaveText;    // set by the scene

    int Wave() const { return m_Wave; }

protected:
    /// So many seconds from the announcement to the fight.
    WaveModeBase(Korvane::GameMode mode, int counterSeconds) : GameModeBase(mode), m_CounterSeconds(counterSeconds) {}
    void OnAwake() override;
    void OnGameStart() override;

    // For the master: each waits until it is over.
    Routine CoAnnounceWave();
    Routine CoFinishWave();

    void SetWave(int wave);
    virtual int GetWavesLeft() const = 0;
    virtual bool IsEndless() const { return false; }
    /// Or, in a match without end, what there is to do.
    void ShowWavesLeft() const;

    // Moments of a wave, for everybody.
    virtual void OnFight() {}
    virtual void OnWaveComplete() {}
    virtual void OnPreparation() {}

private:
    void SyncWaveStartCounter(int wave);
    void SyncWaveComplete() { Start(CoWaveComplete()); }
    Routine CoWaveStartCounter();
    Routine CoWaveComplete();

    const int m_CounterSeconds;
    int m_Wave = 0;
};
}
