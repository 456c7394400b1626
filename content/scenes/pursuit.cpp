#include "game/modes/pursuit/pursuit.h"

#include "content/scenes/battle.h"

using namespace Korvane;

namespace {
const SceneContent Chase("Pursuit", [](SceneBuilder& scene) {
    Battle battle(scene, "pursuit");
    const auto mode = battle.Managers.Add<Pursuit>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("EnemyFugitive", 4);
    mode->m_EnemySpawnPoints = scene.All("FugitiveSpawnPoint");
    mode->m_EnemyPassingTriggers = scene.AllFromLeft("PoliceLine");
    mode->m_AllySpawnPoints = scene.All("PolicePost");
    mode->m_EnemyExitTrigger = scene.The("EscapePoint");
});
}
