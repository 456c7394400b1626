#pragma once

#include "game/modes/defense/wave_mode_base.h"

class Animator;
namespace Korvane {
class Health;

/// The players defend a crossing against waves of zombies from the left and the right. Allied gunners help them; between the waves
/// helicopters bring replacements for those who died.
class UrbanDefenseZ : public WaveModeBase {
public:
    UrbanDefenseZ();

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_AllyMachineGunnersSpawnPoints;
    std::vector<Ref<Animator>> m_MachineGunnerDeployHelicopters;    // one for each spawn point of gunners
    Ref<SceneObject> m_LeftEnemySpawnPoint, m_RightEnemySpawnPoint;

private:
    enum Kind : size_t { Ordinary, Giant, Boss, KindCount };

    void OnAwake() override;
    void OnGameStart() override;
    void OnPreparation() override;

    // The waves. Only the master calls these functions.
    void SpawnWave() override;
    int GetSpawnCount(Kind kind) const;
    BaseCharacterController& SpawnZombie(Kind kind, Vec2 position);
    float GetHealth(Kind kind) const;

    // The gunners.
    void SpawnAllyMachineGunner(size_t post);
    void SpawnReinforcementHelo(int post, float delay);
    Routine CoSpawnReinforcementHelo(size_t post, float delay);

    std::vector<Ref<Health>> m_AllyMachineGunners;    // one for each spawn point; empty on machines other than the master
};
}
