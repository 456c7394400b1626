// Small places that are held against waves.

#include "content/scenes/aircraft.h"
#include "content/scenes/battle.h"
#include "content/screens/defense_display.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/defense/urban_defense_z.h"
#include "game/modes/defense/wave_defense.h"

namespace Korvane {
namespace {
Battle BuildDefense(SceneBuilder& scene, const char* level, const WaveDefense::Setup& setup)
{
    Battle battle(scene, level);
    const auto mode = battle.Managers.Add<WaveDefense>(setup);
    battle.AddMatch(scene, *mode);
    battle.Managers.Get<InGameUnitManager>()->m_SpawnPoints = scene.AllFromLeft("EnemySpawnPoint");    // the gates know them by number
    for (const char* shop : {"ShopBarricade", "ShopSentry", "ShopExpand", "AllyBarricade"})
        battle.AddUnits(shop, 6);
    battle.AddUnits("ShopConstructionLevel", 1);
    battle.AddVehicles("AllySentryGun", 5);
    AddDefenseDisplay(scene, *mode);
    return battle;
}

/// They come low over the roofs behind the crossing, each on its own way.
Ref<Animator> AddDeployHelicopter(SceneBuilder& scene, const SceneObject& post, size_t number)
{
    const Vec2 place = post.LocalPosition() + Vec2{0, 1.9f + 0.9f * static_cast<float>(number % 3)};
    const auto helicopter = AddAircraft(scene, "DeployHelicopter", place, {.Size = 0.45f, .Level = 8});
    helicopter->Object().SetActive(false);
    return helicopter;
}

void BuildCrossing(SceneBuilder& scene)
{
    Battle battle(scene, "urban_defense_z");
    const auto mode = battle.Managers.Add<UrbanDefenseZ>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("EnemyZombie", 24);
    battle.AddUnits("AllyStationary", 10);
    const auto ends = scene.AllFromLeft("EnemySpawnPoint");
    mode->m_LeftEnemySpawnPoint = ends.front();
    mode->m_RightEnemySpawnPoint = ends.back();
    mode->m_AllyMachineGunnersSpawnPoints = scene.All("MachineGunnerPost");
    for (const auto& post : mode->m_AllyMachineGunnersSpawnPoints)
        mode->m_MachineGunnerDeployHelicopters.push_back(AddDeployHelicopter(scene, *post, mode->m_MachineGunnerDeployHelicopters.size()));
    mode->m_WaveText = AddWaveCounter(scene);
}

const SceneContent Defenses[] = {
    {"UrbanDefenseZ", BuildCrossing},
    {"WaveDefense",
     [](SceneBuilder& scene) { BuildDefense(scene, "wave_defense", WaveDefense::Soldiers).AddVehicles("EnemyTechnical", 4); }},
    {"WaveDefenseZ", [](SceneBuilder& scene) { BuildDefense(scene, "wave_defense_z", WaveDefense::Dead).AddUnits("EnemyZombie", 24); }},
};
}
}
