#pragma once

#include "game/modes/framework/game_mode_base.h"

class Label;

namespace Korvane {
struct WavePlan {
    int CounterSeconds;                              // from the announcement to the fight
    int Phases;                                      // each is harder than the one before
    int WavesPerPhase[7] = {1, 1, 2, 3, 4, 4, 4};    // from `Easy` to `HellsHighway`
};

/// Something is held against one wave after the other. Each is announced, comes, is fought until nobody is left of it, and
/// leaves some time to breathe; with the last one the match is won. The master leads, everybody hears of it. What a wave is
/// made of is the matter of the modes.
class WaveModeBase : public GameModeBase {
public:
    Ref<Label> m_WaveText;    // set by the scene

    int Wave() const { return m_Wave; }    // the first is 1
    int GetWavesLeft() const;              // with the one that is being fought

protected:
    WaveModeBase(Korvane::GameMode mode, const WavePlan& plan) : GameModeBase(mode), m_Plan(plan) {}
    void OnAwake() override;
    void OnGameStart() override;

    int Phase() const;    // from 0. A match without end stays in the last one.
    bool IsFighting() const { return m_IsFighting; }

    // For the master.
    virtual void OnWaveNear() {}    // it will be announced now
    virtual void SendWave() = 0;
    /// Some of one kind. They come whenever fewer than `MostAlive` of them live.
    struct Column {
        int Count, MostAlive;
        float Pause;    // seconds
        int Abreast = 1;
    };
    /// The wave lasts until all of them are dead.
    void SendColumn(const Column& column, std::function<BaseCharacterController&()> spawn);
    /// With this house the match is lost. `warn` is called when it is shot at, once every few seconds.
    void Defend(BaseCharacterController& headquarters, std::function<void()> warn);

    // For everybody.
    virtual void OnFight() {}
    virtual void OnWaveComplete() {}
    virtual void OnPreparation() {}

    static constexpr float WarningSeconds = 5;    // that each is read, and between two

    int m_Left = 0;    // of this wave, those too who have yet to come; on the master

private:
    bool IsEndless() const;
    Routine CoRunWaves();
    Routine CoSendColumn(Column column, std::function<BaseCharacterController&()> spawn);
    void SetWave(int wave);
    void ShowWavesLeft() const;
    void SyncWaveStartCounter(int wave);
    void SyncWaveComplete(int wave);
    Routine CoWaveStartCounter();
    Routine CoWaveComplete();

    const WavePlan m_Plan;
    int m_Wave = 0, m_Survived = 0;    // a slow machine may hear of waves before its match begins
    bool m_IsFighting = false;
    double m_NextWarning = 0;    // game seconds
};
}
