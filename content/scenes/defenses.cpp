// The scenes of the modes in which the players defend a place against waves of enemies.

#include "content/scenes/aircraft.h"
#include "content/scenes/battle.h"
#include "content/screens/defense_display.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/defense/urban_defense_z.h"
#include "game/modes/defense/wave_defense.h"

namespace Korvane {
namespace {
/// Builds what the wave defenses against soldiers and against zombies have in common.
Battle BuildWaveDefense(SceneBuilder& scene, const char* level, const WaveDefense::Setup& setup)
{
    Battle battle(scene, level);
    const auto mode = battle.Managers.Add<WaveDefense>(setup);
    battle.AddMatch(scene, *mode);
    const auto spawnPoints = scene.AllFromLeft("EnemySpawnPoint");    // from left to right, because the mode refers to them by their index
    battle.Managers.Get<InGameUnitManager>()->m_SpawnPoints = spawnPoints;
    for (const char* name : {"ShopBarricade", "ShopSentry", "ShopExpand", "AllyBarricade"})
        battle.AddPool(name, 6);
    battle.AddPool("ShopConstructionLevel", 1);
    battle.AddPool("AllySentryGun", 5);
    AddDefenseDisplay(scene, *mode);
    return battle;
}

/// Adds the helicopter that brings a machine gunner to a post. `index` is the index of the post: neighboring helicopters
/// fly at different heights.
Ref<Animator> AddDeployHelicopter(SceneBuilder& scene, const SceneObject& post, size_t index)
{
    const float height = 1.9f + 0.9f * static_cast<float>(index % 3);
    const Vec2 position = post.LocalPosition() + Vec2{0, height};
    const auto helicopter = AddAircraft(scene, "DeployHelicopter", position, {.Size = 0.45f, .DrawLevel = 8});
    helicopter->Object().SetActive(false);    // until it brings the gunner
    return helicopter;
}

void BuildUrbanDefenseZ(SceneBuilder& scene)
{
    Battle battle(scene, "urban_defense_z");
    const auto mode = battle.Managers.Add<UrbanDefenseZ>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("EnemyZombie", 24);
    battle.AddPool("AllyStationary", 10);
    const auto enemySpawnPoints = scene.AllFromLeft("EnemySpawnPoint");
    mode->m_LeftEnemySpawnPoint = enemySpawnPoints.front();
    mode->m_RightEnemySpawnPoint = enemySpawnPoints.back();
    mode->m_AllyMachineGunnersSpawnPoints = scene.All("MachineGunnerPost");
    for (size_t i = 0; i < mode->m_AllyMachineGunnersSpawnPoints.size(); ++i) {
        const auto& post = *mode->m_AllyMachineGunnersSpawnPoints[i];
        mode->m_MachineGunnerDeployHelicopters.push_back(AddDeployHelicopter(scene, post, i));
    }
    mode->m_WaveText = AddWaveCounter(scene);
}

const SceneContent Defenses[] = {
    {"UrbanDefenseZ", BuildUrbanDefenseZ},
    {"WaveDefense",
     [](SceneBuilder& scene) {
         auto battle = BuildWaveDefense(scene, "wave_defense", WaveDefense::Soldiers);
         battle.AddVehicles("EnemyTechnical", 4);
     }},
    {"WaveDefenseZ",
     [](SceneBuilder& scene) {
         auto battle = BuildWaveDefense(scene, "wave_defense_z", WaveDefense::Zombies);
         battle.AddPool("EnemyZombie", 24);
     }},
};
}
}
