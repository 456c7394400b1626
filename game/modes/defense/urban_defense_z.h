#pragma once

#include "game/modes/defense/wave_mode_base.h"

class Animator;
namespace Korvane {
class Health;

/// The dead come down both streets of a crossing. Gunners hold its middle, and helicopters bring new ones between the waves.
class UrbanDefenseZ : public WaveModeBase {
public:
    UrbanDefenseZ();

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_AllyMachineGunnersSpawnPoints;
    std::vector<Ref<Animator>> m_MachineGunnerDeployHelicopters;    // one for each post
    Ref<SceneObject> m_LeftEnemySpawnPoint, m_RightEnemySpawnPoint;

private:
    enum Kind : size_t { Ordinary, Giant, Boss, KindCount };

    void OnAwake() override;
    void OnGameStart() override;
    void OnPreparation() override;

    // The waves, on the master.
    void SendWave() override;
    BaseCharacterController& SpawnZombie(Kind kind, Vec2 place);
    float GetHealth(Kind kind) const;

    // The gunners.
    void SpawnAllyMachineGunner(size_t post);
    void SpawnReinforcementHelo(int post, float seconds);
    Routine CoSpawnReinforcementHelo(size_t post, float seconds);

    std::vector<Ref<Health>> m_AllyMachineGunners;    // the living, by their posts; on the master
};
}
