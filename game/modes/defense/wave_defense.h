#pragma once

#include "game/modes/defense/wave_defense_mode_base.h"

namespace Korvane {
/// Against soldiers, with armed cars among them.
class WaveDefense : public WaveDefenseModeBase {
public:
    WaveDefense();

private:
    BaseCharacterController& SpawnEnemyConcrete(Vec2 place, const GameDifficultyPhase& phase, float waveBonus) override;
    BaseCharacterController& SpawnEnemyBossConcrete(Vec2 place, float waveBonus) override;
};

/// Against the dead, with giants among them.
class WaveDefenseZ : public WaveDefenseModeBase {
public:
    WaveDefenseZ();

private:
    BaseCharacterController& SpawnEnemyConcrete(Vec2 place, const GameDifficultyPhase& phase, float waveBonus) override;
    BaseCharacterController& SpawnEnemyBossConcrete(Vec2 place, float waveBonus) override;
};
}
